import { readAsDataUrl } from '@app/util/files';
import { native } from './native';

/** The kinds that are shown. Others are saved, because a page or a drawing with scripts would run as the app. */
const SHOWN = /^(application\/pdf|text\/plain|image\/(?!svg))/;

/** Shows a file that the app holds; call it from the tap itself, or the browser blocks the new window. */
export async function openFile(file: File): Promise<void> {
  const viewer = native('FileViewer');
  if (viewer) {
    const [path] = await copyForShell([file]);
    await viewer['openDocumentFromLocalPath']({ path }).catch(() => offer([path]));
    return;
  }
  // Some browsers block the window all the same.
  if (!SHOWN.test(file.type) || !open(URL.createObjectURL(file), '_blank')) {
    saveFile(file);
  }
}

/** Puts a file where the browser keeps downloads. */
export function saveFile(file: File): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = file.name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

/** Offers the apps of the phone that can take the files; there is no such thing in a browser. Fails when it's closed. */
export async function shareThroughShell(files: File[]): Promise<boolean> {
  const sheet = native('Share');
  await sheet?.['share']({ files: await copyForShell(files) });
  return !!sheet;
}

/** Offers the files to other apps when no program shows them. To close the sheet is no failure. */
async function offer(files: string[]): Promise<void> {
  const sheet = native('Share')!;
  await sheet['share']({ files }).catch((failure: Error) => {
    if (!/cancel/i.test(failure.message)) {
      throw failure;
    }
  });
}

/** The phone shell opens no file addresses of the web view: it gets copies. */
function copyForShell(files: File[]): Promise<string[]> {
  return Promise.all(
    files.map(async (file) => {
      const [, data] = (await readAsDataUrl(file)).split(',');
      const { uri } = (await native('Filesystem')!['writeFile']({ path: file.name, data, directory: 'CACHE' })) as { uri: string };
      return uri;
    }),
  );
}
