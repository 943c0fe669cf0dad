/**
 * Whether the service has a newer build of the app by now. The files of the former one are gone then, so that an open
 * app can't load further pages. Nothing while the service can't be reached.
 */
export async function hasNewerBuild(): Promise<boolean | undefined> {
  const start = document.querySelector('script[type="module"][src]')?.getAttribute('src');
  try {
    const answer = await fetch(document.baseURI, { cache: 'no-store' });
    return answer.ok ? !!start && !(await answer.text()).includes(start) : undefined;
  } catch {
    return undefined;
  }
}
