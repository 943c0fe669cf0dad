/**
 * Writes the phone app's project, to be built with Android Studio or Xcode:
 *   node scripts/phone.mjs android https://service.example [push application]
 * The address is that of the REST service, which a phone can't take from the page's own. With the identifier that the
 * push service (OneSignal) gave the app, notifications arrive while it is closed too. Needs Node.js 22 or later.
 */
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { buildApp } from './lib/build.mjs';
import { addAndroidPermissions, addIosPermissions } from './lib/phone-permissions.mjs';
import { bin, install, root, run } from './lib/run.mjs';

const [platform, service, push = ''] = process.argv.slice(2);
if (!['android', 'ios'].includes(platform) || !URL.canParse(service) || parseInt(process.versions.node) < 22) {
  console.error('Usage, with Node.js 22 or later: node scripts/phone.mjs android|ios https://service.example [push application]');
  process.exit(1);
}

const PUSH_PLUGIN = 'onesignal-cordova-plugin';
const read = (path) => readFileSync(join(root, path), 'utf8');
const step = async (command, args) => {
  if ((await run(command, args)).code) {
    process.exit(1);
  }
};

install();
// The shell's packages only matter here, so they are no dependencies of the app.
const { includePlugins, backgroundColor } = JSON.parse(read('capacitor.config.json'));
const OTHER_VERSIONS = { '@capacitor-community/speech-recognition': 7, '@capacitor/file-viewer': 2, [PUSH_PLUGIN]: 5 };
const packages = ['@capacitor/cli', '@capacitor/core', `@capacitor/${platform}`, ...includePlugins]
  // The project goes without a plugin that isn't installed.
  .filter((name) => push || name !== PUSH_PLUGIN)
  .map((name) => `${name}@${OTHER_VERSIONS[name] ?? 8}`);
await step('npm', ['install', '--no-save', '--legacy-peer-deps', ...packages]);
const { origin } = new URL(service);
// In a folder of its own: `npm start` serves an app that asks its own address.
if ((await buildApp(['--output-path=dist/phone', '--define', `API_ORIGIN='${origin}'`, '--define', `PUSH_APPLICATION='${push}'`])).code) {
  process.exit(1);
}
// The way to the service is open by the time the app first asks it.
const page = 'dist/phone/browser/index.html';
writeFileSync(join(root, page), read(page).replace('<head>', `$&<link rel="preconnect" href="${origin}" crossorigin>`));
await step(bin('cap'), [existsSync(join(root, platform)) ? 'sync' : 'add', platform]);

const permissions = JSON.parse(read('phone.permissions.json'));
const [file, add, pictures] =
  platform === 'android'
    ? ['android/app/src/main/AndroidManifest.xml', addAndroidPermissions, 'android/app/src/main/res']
    : ['ios/App/App/Info.plist', addIosPermissions, 'ios/App/App/Assets.xcassets'];
writeFileSync(join(root, file), add(read(file), permissions[platform]));
// Packages of the app are there only by now.
const { drawPictures } = await import('./lib/phone-pictures.mjs');
await drawPictures(join(root, pictures), join(root, 'src/assets/img/icon.svg'), backgroundColor);
