/*
 * Checks how opening and going back get along while a page is still loading, and what a change of
 * page does to the cursor. The navigation stack is a bare element with mocked methods, and the
 * registered pages are empty classes. Calls are deliberately not awaited at once, so that others
 * can overtake them.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { Navigation } from './navigation';
import { OVERLAYS } from './overlays';
import { registerPages } from './page-table';

const page = (name: string) => [name, { segment: '', load: async () => ({ [name]: class {} }) }];
registerPages(Object.fromEntries(['AboutPage', 'LoginPage', 'SettingsPage'].map(page)));

it.each([
  ['the shown page keeps its cursor', 'ion-page', 1],
  ['the page below loses it', 'ion-page ion-page-hidden', 0],
])('after a change of page a field of %s', (_, page, cursors) => {
  document.body.innerHTML = `<ion-nav><div class="${page}"><input value="Obras" /></div></ion-nav>`;
  const nav = document.querySelector('ion-nav')!;
  TestBed.inject(Navigation).attach(nav);
  const field = document.querySelector('input')!;
  field.focus();
  // Gives the document a selection that can be lost; `rangeCount` then tells whether it's still
  // there.
  getSelection()!.collapse(field.parentElement, 0);

  nav.dispatchEvent(new CustomEvent('ionNavDidChange'));
  expect(getSelection()!.rangeCount).toBe(cursors);
});

it('whoever goes back while a page is still coming doesn’t get it any more, unless it takes the place of all others', async () => {
  const nav = Object.assign(document.createElement('ion-nav'), { push: vi.fn(), pop: vi.fn(), setRoot: vi.fn() });
  const navigation = TestBed.inject(Navigation);
  navigation.attach(nav);
  const coming = navigation.push('SettingsPage');
  // This already takes the place of SettingsPage. `pop` then cancels AboutPage, but leaves
  // LoginPage, which opens as a root.
  const fromTile = navigation.pushByName('AboutPage');
  const root = navigation.setRoot('LoginPage');
  await navigation.pop();
  expect(await coming).toBe(false);
  await fromTile;
  expect(nav.push).not.toHaveBeenCalled();
  await root;
  expect(nav.setRoot).toHaveBeenCalled();

  const again = navigation.push('SettingsPage');
  expect(navigation.callOff()).toBe(true);
  // The first call has removed the entry, so nothing is left to cancel.
  expect(navigation.callOff()).toBe(false);
  expect(await again).toBe(false);
});

it('of two pages that were asked for on a slow line, the last one comes', async () => {
  const nav = Object.assign(document.createElement('ion-nav'), { push: vi.fn(() => Promise.resolve(true)) });
  const navigation = TestBed.inject(Navigation);
  navigation.attach(nav);
  expect(await Promise.all([navigation.push('SettingsPage'), navigation.push('AboutPage')])).toEqual([false, true]);
});

it('shows no menu to whoever goes back just before it opens', async () => {
  const menu = Object.assign(document.createElement('ion-popover'), { present: vi.fn() });
  // Goes back after the page has loaded but before the menu is presented, which the second check
  // in `openOver` has to notice.
  const create = async () => {
    navigation.callOff();
    return menu;
  };
  // `Navigation` takes this function when it is constructed, so the spy has to come before
  // `inject`.
  vi.spyOn(OVERLAYS, 'popovers').mockResolvedValue(
    class {
      create = create;
    } as never,
  );
  const navigation = TestBed.inject(Navigation);
  expect(await navigation.openPopover('AboutPage', new Event('click'))).toBeUndefined();
  expect(menu.present).not.toHaveBeenCalled();
});
