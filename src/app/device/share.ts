import { saveFile, shareThroughShell } from './file-opener';
import { native } from './native';

export interface Shared {
  title?: string;
  text?: string;
  url?: string;
  files?: File[];
}

/** "closed" is a person's choice, no failure. */
type ShareOutcome = 'shared' | 'copied' | 'saved' | 'closed';

/**
 * Opens the system's share sheet. Where there is none, files are saved and texts go to the clipboard, which the caller
 * tells in a toast. Fails when that doesn't work either.
 */
export async function share(shared: Shared): Promise<ShareOutcome> {
  try {
    if (await openSheet(shared)) {
      return 'shared';
    }
  } catch (failure) {
    const { name, message } = failure as Error;
    if (name === 'AbortError' || /cancel/i.test(message)) {
      return 'closed';
    }
  }
  if (shared.files) {
    shared.files.forEach(saveFile);
    return 'saved';
  }
  await navigator.clipboard.writeText([shared.text, shared.url].filter(Boolean).join('\n'));
  return 'copied';
}

async function openSheet(shared: Shared): Promise<boolean> {
  if (navigator.canShare?.(shared)) {
    await navigator.share(shared);
    return true;
  }
  if (shared.files) {
    return shareThroughShell(shared.files);
  }
  return !!(await native('Share')?.['share']({ ...shared }));
}
