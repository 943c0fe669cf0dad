import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';

/** How much of a picture the icon takes. Phones cut the newer kind into shapes of their own. */
const SHARES = [
  [/ic_launcher_foreground\.png$/, 0.66],
  [/(ic_launcher(_round)?|AppIcon[\w@-]*)\.png$/, 1],
  [/splash[\w@-]*\.png$/, 0.25],
];

/** Draws the brand's icon over the shell's own pictures, each in its size: on the home screen and while the app starts. */
export async function drawPictures(folder, icon, background) {
  for (const file of readdirSync(folder, { recursive: true })) {
    const path = join(folder, file);
    const [, share] = SHARES.find(([pattern]) => pattern.test(file)) ?? [];
    if (share) {
      const { width, height } = await sharp(path).metadata();
      const size = Math.round(Math.min(width, height) * share);
      const input = await sharp(icon, { density: size }).resize(size).toBuffer();
      const picture = sharp({ create: { width, height, channels: 3, background } }).composite([{ input }]);
      // The App Store takes no icon that could be seen through.
      await picture.removeAlpha().png().toFile(path);
    }
  }
}
