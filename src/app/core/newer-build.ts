/**
 * Says whether the service has been given another build of the app meanwhile. The files of the former one are gone then:
 * whoever still has it open can't load further pages.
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
