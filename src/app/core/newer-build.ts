/**
 * Whether the service has a newer build of the app by now. The files of the former one are gone then, so that an open
 * app can't load further pages.
 */
export async function hasNewerBuild(): Promise<boolean> {
  const start = document.querySelector('script[type="module"][src]')?.getAttribute('src');
  try {
    const answer = await fetch(document.baseURI, { cache: 'no-store' });
    return !!start && answer.ok && !(await answer.text()).includes(start);
  } catch {
    return false;
  }
}
