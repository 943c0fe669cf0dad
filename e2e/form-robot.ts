/*
 * Drives whatever form is on top of the app in a Playwright page: opens it, changes its fields,
 * attaches a picture and saves. The changes happen in one function that runs inside the browser,
 * and each reading comes back as lines of name and value for callers to compare. A field's value
 * from before its first change is kept on the element itself, so it can be taken back only while
 * that form stays open. A form has to be opened first, then worked on, then saved.
 */
import { Page } from '@playwright/test';
import { expect, goHome, onTop, open, press, touch } from './kit';

// It fills in any form of the app without knowing its fields.

/** The page that leads to a form, and what to tap on it. "~" holds the finger on it. The menu's "Editar" follows by itself. */
export type Way = [page: string, ...taps: string[]];

type Work = 'read' | 'choose' | 'type' | 'take back' | 'empty' | 'complete';
interface Field extends HTMLElement {
  label?: string;
  placeholder?: string;
  value: unknown;
  multiple?: boolean;
  checked?: boolean;
}
interface DateField {
  control(): { value: string; setValue(value: string): void; markAsDirty(): void };
  kind(): 'date' | 'month' | 'time' | 'datetime';
  canClear(): boolean;
}

/** Runs in the page: does that work on each field of the form on top, and tells what they show then. */
function goThrough(work: Work): string[] {
  // Playwright sends this function to the browser as text, so its helpers and constants must stay
  // inside it. `ng` is Angular's debugging global, which production builds don't offer.
  const { ng } = window as unknown as { ng: { getComponent(element: Element): DateField } };
  // Matches come in document order, and the last one counts as the one on top. Without a form
  // there, the result is an empty list.
  const form = [...document.querySelectorAll('ion-modal, ion-nav > .ion-page:not(.ion-page-hidden)')].at(-1)?.querySelector('form');
  // The first pattern that matches the name wins, even over the type of the input, so order
  // matters when adding one.
  const TEXTS: [label: RegExp, text: string][] = [
    [/CPF/, '529.982.247-25'],
    [/CNPJ/, '11.222.333/0001-81'],
    [/telefone|contato/i, '(41) 98888-7777'],
    [/e-?mail/i, 'nova@moradix.test'],
    [/CEP/, '80010-000'],
    [/chassi/i, '9BRBLWHEXG0107721'],
    [/placa/i, 'ABC1D23'],
    [/rastreio/, 'QB123456785BR'],
    [/itude/, '-25'],
    [/prazo mínimo/i, '2'],
  ];
  const write = (field: HTMLInputElement, text = '') => {
    // Only the first change stores the value, so "type" followed by "empty" still leads back to
    // the original.
    field.dataset['former'] ??= field.value;
    field.focus();
    field.value = text;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }));
    field.blur();
  };
  const pick = (field: Field, value: unknown) => {
    field.dataset['former'] ??= String(field.value);
    field.value = value;
    field.dispatchEvent(new CustomEvent('ionChange', { bubbles: true, detail: { value } }));
  };
  // Without a known label, digits count up by one: "12" gives "13", and an empty or zero value
  // gives "1001". Other text gets an ending, "Sala" becoming "Sala ção"; a masked value is dropped
  // first, leaving just "ção".
  const another = (name: string, { value, type, inputMode }: HTMLInputElement) =>
    TEXTS.find(([label]) => label.test(name))?.[1] ??
    (type === 'number' || type === 'tel' || inputMode === 'tel'
      ? `${(Number(value.replace(/\D/g, '')) || 1000) + 1}`
      : `${value.includes('*') ? '' : value} ção`.trim());
  // The three functions are called detached from their component, so they must not depend on
  // `this`.
  const shift = ({ control, kind, canClear }: DateField) => {
    const [now, isTime] = [control().value, kind() === 'time'];
    // Reading and writing both in UTC keeps the clock time the same in any time zone.
    // "2027-03-01T08:30" moves back a day to "2027-02-28T08:30"; a time moves on an hour, "23:30"
    // wrapping to "00:30".
    const date = new Date(isTime ? `2027-01-01T${now || '10:00'}Z` : now && !now.includes('*') ? `${now.slice(0, 16)}Z` : Date.now());
    const other = new Date(date.getTime() + (isTime ? 3_600_000 : -86_400_000)).toISOString();
    // Where each kind sits in the ISO text: of "2027-02-28T08:30:00.000Z", a month keeps "2027-02"
    // and a time "08:30".
    const ends = { date: [0, 10], month: [0, 7], time: [11, 16], datetime: [0, 16] }[kind()];
    if (work === 'type' || (work === 'empty' && canClear())) {
      control().setValue(work === 'type' ? other.slice(...ends) : '');
      // A value set from code leaves an Angular control pristine, unlike one a person enters.
      control().markAsDirty();
    }
  };
  const kinds =
    'ion-input, ion-textarea, ion-select, ion-toggle, ion-checkbox, fieldset, app-date-field, app-pick-field, [contenteditable], .tile img, .face img, app-numbered-texts p, app-tags-field > button';
  // The first enabled text field, toggle or checkbox clears this, so "take back" undoes a single
  // field. For a toggle that means a second click, which relies on "choose" having come before.
  let isFirst = true;
  return [...(form?.querySelectorAll<Field>(kinds) ?? [])].flatMap((field) => {
    if (!field.checkVisibility()) return [];
    const text = field.textContent.trim();
    const name = field.label || field.ariaLabel || field.placeholder || text.slice(0, 30);
    // "complete" restores just what the form refuses; fields that may stay empty do.
    const isWrong = work === 'complete' && field.matches('.ng-invalid');
    const isTakenBack = work === 'take back' && isFirst;
    const input = field.querySelector<HTMLInputElement>('input, textarea');
    if (field.matches('ion-input, ion-textarea') && input) {
      if (input.disabled) return `${name}: ${input.value}`;
      isFirst = false;
      if (work === 'type') write(input, another(name, input));
      if (work === 'empty') write(input);
      if (isTakenBack || isWrong) write(input, input.dataset['former']);
      return `${name}: ${input.value}`;
    }
    if (field.matches('ion-select')) {
      const choices = [...field.querySelectorAll<Field>('ion-select-option')].map(({ value }) => value);
      // The first choice that isn't empty or already taken; flat() lets single and multiple
      // selects share the test. With "a" chosen among "", "a" and "b", it's "b".
      const other = choices.find((choice) => choice && ![field.value].flat().includes(choice));
      if (work === 'choose' && other) pick(field, field.multiple ? [other] : other);
      if (work === 'empty' && (field.multiple || choices.includes(''))) pick(field, field.multiple ? [] : '');
      if (isWrong) pick(field, field.dataset['former']);
      return `${name}: ${field.value}`;
    }
    if (field.matches('ion-toggle, ion-checkbox')) {
      if (work === 'choose' || isTakenBack) field.click();
      isFirst = false;
      return `${name}: ${field.checked}`;
    }
    if (field.matches('app-date-field')) shift(ng.getComponent(field));
    if (field.matches('img')) return `picture: ${(field as unknown as HTMLImageElement).src}`;
    return field.matches('app-date-field') ? [] : `${text} ${field.querySelector(':checked')?.parentElement?.textContent ?? ''}`;
  });
}

/** Does that on each field of the form on top, one after the other, and tells what they show then. */
export async function work(page: Page, ...steps: Work[]): Promise<string[]> {
  for (const step of steps) {
    await page.evaluate(goThrough, step);
    // What follows from a choice shows by then.
    await page.waitForTimeout(100);
  }
  // Lines gathered during a step may predate its effects, so they are dropped and the form is read
  // anew.
  return page.evaluate(goThrough, 'read' as Work);
}

/** Tells what the fields of the form show once it has filled itself. */
export async function openForm(page: Page, [first, ...taps]: Way): Promise<string[]> {
  await goHome(page);
  await open(page, first, {}, 'ask');
  const top = onTop(page);
  for (const tap of taps) {
    const name = tap.replace('~', '');
    const card = top.locator('ion-card').filter({ hasText: name }).getByRole('button', { name: 'Opções' });
    const named = card.or(top.getByRole('button', { name })).or(top.locator('ion-content').getByText(name));
    const stage = top.and(page.locator(':not(ion-toast)')).first();
    const former = await stage.elementHandle({ timeout: 9000 });
    await touch(named.filter({ visible: true }).first(), { delay: name === tap ? 0 : 600 });
    // What it opens may take a moment, and the page below may have fields of its own.
    const isOther = () => stage.evaluate((present, before) => present !== before, former, { timeout: 1000 }).catch(() => false);
    // Running out of rounds is no failure: the tap may have opened just a menu over the same page.
    for (let more = 20; more && !(await isOther()); more--) await page.waitForTimeout(100);
  }
  const field = top.locator('form').locator('input:enabled, textarea:enabled, ion-toggle').filter({ visible: true }).first();
  const edit = page.locator('ion-action-sheet, ion-popover').getByRole('button', { name: /^Editar/ });
  let shown: string[] = [];
  await expect(async () => {
    const opensAtOnce = field.waitFor({ timeout: 500 }).then(
      () => true,
      () => false,
    );
    // If Editar isn't offered yet, this click opens the menu, the wait below fails, and the next
    // try finds Editar there.
    if (!(await opensAtOnce))
      await edit
        .or(top.getByRole('button', { name: 'Mais opções' }))
        .first()
        .click({ timeout: 1000 });
    await expect(field).toBeVisible({ timeout: 3000 });
    // The form counts as filled once two readings in a row agree; the first is compared with an
    // empty list and so normally fails.
    const before = shown;
    shown = await work(page);
    expect(shown.join()).not.toContain('Carregando');
    expect(shown).toEqual(before);
  }).toPass();
  return shown;
}

/** Whether the form has closed by that. Where it asks, the answer is yes. */
export async function save(page: Page): Promise<boolean> {
  // A handle stays with this very element, where a locator would move on to a form on the page
  // below.
  const form = (await onTop(page).locator('form').first().elementHandle())!;
  const button = onTop(page).locator('app-header ion-button[end]').last();
  if (await button.evaluate((element) => (element as HTMLIonButtonElement).disabled)) return false;
  // An old toast would pass for a complaint about this save.
  await page.evaluate(() => document.querySelectorAll('ion-toast').forEach((toast) => toast.remove()));
  await button.click();
  const alert = page.locator('ion-alert');
  const complaint = alert.or(page.locator('form .ng-invalid, app-errors [role=alert], ion-toast:not(.success)')).first();
  for (;;) {
    await expect.poll(async () => !(await form.isVisible()) || (await complaint.isVisible())).toBe(true);
    if (!(await alert.count())) return !(await form.isVisible());
    // Several buttons make a question: the last one agrees, and the wait starts over. A single
    // button just reports a refusal.
    const isQuestion = (await alert.getByRole('button').count()) > 1;
    await alert.getByRole('button').last().click();
    await expect(alert).toHaveCount(0);
    if (!isQuestion) return false;
  }
}

/** Adds a picture wherever the form takes files. */
export async function attachFiles(page: Page): Promise<void> {
  for (const picker of await onTop(page).locator('form file-picker-component').all()) {
    // The wait has to begin before the press that opens the chooser, or the event could be missed.
    const chooser = page.waitForEvent('filechooser');
    await picker.evaluate((element) =>
      (window as unknown as { ng: { getComponent(element: Element): { pickFile(): void } } }).ng.getComponent(element).pickFile(),
    );
    await press(page, 'Do arquivo');
    await (await chooser).setFiles('src/assets/img/logo.png');
    await expect(page.locator('app-sending')).toHaveCount(0);
  }
}
