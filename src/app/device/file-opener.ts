import { readAsDataUrl } from '@app/util/common-helpers';
import { native } from './native';

/** Other kinds are saved: a page or a drawing with scripts would run as the app. */
const SHOWN = /^(application\/pdf|text\/plain|image\/(?!svg))/;

/** Shows a file that the app holds; call it from the tap itself, or the browser blocks the new window. */
export async function openFile(file: File): Promise<void> {
  if (await shareThroughShell([file])) {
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

/** The phone shell opens no file addresses of the web view: it gets a copy, and offers the apps that can take it. */
export async function shareThroughShell(files: File[]): Promise<boolean> {
  const [store, sheet] = [native('Filesystem'), native('Share')];
  if (!store || !sheet) {
    return false;
  }
  const copies = await Promise.all(
    files.map(async (file) => {
      const [, data] = (await readAsDataUrl(file)).split(',');
      return (await store['writeFile']({ path: file.name, data, directory: 'CACHE' })) as { uri: string };
    }),
  );
  await sheet['share']({ files: copies.map(({ uri }) => uri) });
  return true;
}
