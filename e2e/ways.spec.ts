import { Page } from '@playwright/test';
import { type News, NEWS } from '../service/records/notifications';
import { notify } from '../service/serving/notify';
import { AURORA, expect, goHome, idOf, onTop, Person, test } from './kit';

const QUICKLY = { timeout: 5000 };

interface Entry {
  page?: string;
}

/** The pages that the tiles, or what the search has found, are to open; in their order on the screen. */
const pagesBehind = (page: Page, host: 'page-dashboard' | 'global-search'): Promise<(string | undefined)[]> =>
  page.evaluate((host) => {
    const { ng } = window as unknown as {
      ng: { getComponent(element: Element | null): { sections?(): { tiles: Entry[] }[]; features(): Entry[] } };
    };
    const component = ng.getComponent(document.querySelector(host));
    return (component.sections?.().flatMap(({ tiles }) => tiles) ?? component.features()).map(({ page }) => page);
  }, host);

/** Goes to a page from the home page and waits until it has loaded. Returns the calls that the service has refused. */
async function visit(page: Page, name: string, way: () => Promise<void>): Promise<string[]> {
  const refused: string[] = [];
  const note = (answer: { status(): number; url(): string }) => {
    if (answer.status() >= 400) refused.push(`${name}: ${answer.status()} ${answer.url().split('?')[0]}`);
  };
  page.on('response', note);
  // A page that is being left may still lead on to another one.
  await expect(async () => {
    await goHome(page);
    await way();
  }).toPass();
  const opened = onTop(page).first().and(page.locator(':not(page-dashboard)'));
  await expect(opened.locator('ion-title').first(), name).toBeAttached();
  await expect(opened.locator('app-placeholders, app-page-state ion-spinner'), name).toHaveCount(0);
  page.off('response', note);
  return refused;
}

for (const person of ['ana', 'caio', 'davi', 'bruno'] as Person[]) {
  test(`every tile and every found feature opens a page that ${person} may see`, async ({ signIn }) => {
    const page = await signIn(person);
    const search = page.getByPlaceholder('Acesso rápido...');
    const seen = new Set<string | undefined>([undefined]);
    const refused: string[] = [];
    for (const [index, name] of (await pagesBehind(page, 'page-dashboard')).entries()) {
      if (seen.has(name)) continue;
      seen.add(name);
      refused.push(...(await visit(page, name!, () => page.locator('page-dashboard .tiles button').nth(index).click(QUICKLY))));
    }
    if (await search.count()) {
      // An empty word finds everything.
      const findAll = () => search.fill('a ', { ...QUICKLY, force: true });
      await findAll();
      for (const [index, name] of (await pagesBehind(page, 'global-search')).entries()) {
        if (seen.has(name)) continue;
        const way = async () => {
          await findAll();
          await page.locator('global-search .results button').nth(index).click(QUICKLY);
        };
        refused.push(...(await visit(page, name!, way)));
      }
    }
    expect(refused).toEqual([]);
    expect(seen.size).toBeGreaterThan(10);
  });
}

test('every kind of news leads the manager from the bell to a page', async ({ signIn, service }) => {
  // The last is for new members. The chat and the alarm have tests of their own.
  const others: News[] = ['CHAT-NEW-MESSAGE', 'PANIC', 'USER-APPROVED'];
  const [notice] = (await service.as('ana', 'GET', `condos/${AURORA}/occurrences?type=ADVICE`)) as { _id: string }[];
  const ana = await idOf(service, 'ana');
  const page = await signIn('ana');
  const refused: string[] = [];
  for (const type of (Object.keys(NEWS) as News[]).filter((type) => !others.includes(type))) {
    notify(type, AURORA, [ana], { heading: type, message: 'Sobre "101A"', occurrence: notice!._id });
    const way = async () => {
      await page.getByRole('button', { name: /^Notificações/ }).click(QUICKLY);
      await onTop(page).getByRole('heading', { name: type, exact: true }).click(QUICKLY);
    };
    refused.push(...(await visit(page, type, way)));
  }
  expect(refused).toEqual([]);
});
