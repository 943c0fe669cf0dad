import { chooseFile } from './file-chooser';
import { registerFile } from './file-transfer';

export const PICTURE_SOURCE = { CAMERA: 1, SAVED_PHOTO_ALBUM: 2 } as const;

export interface CameraOptions {
  sourceType?: number;
  /** Whether only pictures can be chosen. Otherwise videos and other files can be, too. */
  onlyPictures?: boolean;
  /** The quality of the JPEG picture, from 0 to 100. */
  quality?: number;
  /** The picture is shrunk to fit in here. */
  targetWidth?: number;
  targetHeight?: number;
}

/** Takes a photo or picks one item from the album; yields nothing when the person closed the chooser. */
export function choosePicture({ sourceType, onlyPictures }: CameraOptions): Promise<File | undefined> {
  const capture = sourceType === PICTURE_SOURCE.CAMERA;
  return chooseFile({ accept: capture || onlyPictures ? 'image/*' : 'image/*,video/*', capture });
}

/** A file that is broken, or of a kind that few phones can show. */
export class UnreadablePicture extends Error {}

/** Prepares a chosen picture for the upload, which takes a second or more on a phone, and returns its address. */
export async function preparePicture(file: File, options: CameraOptions): Promise<string> {
  const picture = await shrink(file, options);
  if (!picture && options.onlyPictures) {
    throw new UnreadablePicture(file.name);
  }
  return picture ? registerFile(picture, `${file.name.replace(/\.[^.]*$/, '')}.jpg`) : registerFile(file, file.name);
}

/** Makes a picture smaller. Returns nothing for what the browser can't draw, such as a video. */
async function shrink(file: File, options: CameraOptions): Promise<Blob | null> {
  // Papers are photographed upright, and their small print must stay readable.
  const [width, height] = options.sourceType === PICTURE_SOURCE.CAMERA ? [1600, 1600] : [1200, 900];
  const { quality = 75, targetWidth = width, targetHeight = height } = options;
  const bitmap = file.type.startsWith('video') ? undefined : await createImageBitmap(file).catch(() => undefined);
  if (!bitmap) {
    return null;
  }
  const scale = Math.min(1, targetWidth / bitmap.width, targetHeight / bitmap.height);
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(bitmap.width * scale);
  canvas.height = Math.round(bitmap.height * scale);
  const context = canvas.getContext('2d')!;
  // A JPEG turns what was transparent into black.
  context.fillStyle = '#fff';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(bitmap, 0, 0, canvas.width, canvas.height);
  bitmap.close();
  return new Promise((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality / 100));
}
