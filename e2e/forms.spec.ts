import { Page } from '@playwright/test';
import { allCollections, Row } from '../service/engine/store';
import { expect, goHome, loseAnswer, onTop, open, Person, press, test } from './kit';

/**
 * Every form that changes a record: who opens it, the page that leads there, and what they tap on it. "~" holds the
 * finger on it. The menu's "Editar" follows by itself.
 */
const FORMS: Record<string, [person: Person, page: string, ...taps: string[]]> = {
  supplier: ['ana', 'SuppliersPage', 'Seguradora', 'Editar'],
  account: ['ana', 'CheckingAccountsPage', 'Fundo de reserva'],
  transaction: ['ana', 'FinanceTransactionsPage', 'Limpeza'],
  question: ['ana', 'CondoFaqPage', '~Como reservo'],
  'place to rate': ['ana', 'CondoRatingLocalPage', 'Opções de Bicicletário'],
  key: ['ana', 'CondoKeysPage', '~Academia'],
  pet: ['ana', 'CondoPetsPage', '102A'],
  vehicle: ['ana', 'CondoVehiclesPage', '102A'],
  dependent: ['ana', 'CondoDependentsPage', 'Miguel'],
  area: ['ana', 'LocalsListPage', 'Quadra'],
  'rules of booking': ['ana', 'CondoReservationConfigModalPage'],
  notice: ['ana', 'AdvicesPage', 'Novo horário'],
  'maintenance plan': ['ana', 'MaintenancePlanPage', '~Piscina'],
  'maintenance action': ['ana', 'MaintenancePlanPage', 'Elevadores', '~Inspeção'],
  'virtual key': ['ana', 'VirtualKeyListPage', '~Entrada de serviço'],
  'rules of a unit': ['ana', 'CondoResidencesPage', '202B', 'Configuração'],
  'rules of the gate': ['ana', 'GateAccessLiberationConfig'],
  condo: ['ana', 'CondoAdminPage'],
  'words of the condo': ['ana', 'CondoAdminPage', 'Rótulos'],
  'found object': ['caio', 'LostAndFoundsPage', '~Urso de'],
  'notice of the gate': ['caio', 'GateOccurrenceListPage', 'Encomenda na portaria'],
  parcel: ['caio', 'GateDeliveryPage', 'Encomenda na portaria'],
  visitor: ['caio', 'GateVisitorListPage', 'Azevedo'],
  occurrence: ['bruno', 'PrivatesPage', 'Infiltração'],
  'device request': ['bruno', 'RequestDevicesPage', 'Pendente'],
  'maintenance ticket': ['bruno', 'MaintenanceTicketPage', 'Lâmpada'],
  'emergency contact': ['bruno', 'ResidencePage', 'Regina'],
  profile: ['bruno', 'UserPage'],
  ad: ['carla', 'ClassificadosPage', 'Mais opções', 'Meus anúncios', 'Caixa de transporte'],
};

type Fault = 'forgets what was typed' | 'forgets what was taken back' | 'changes what nobody touched' | 'keeps what was emptied';
/** Forms that still have a fault. Whoever mends one takes it out here. */
const KNOWN: Partial<Record<Fault, string[]>> = {
  // An action always has an interval and a start, and a visitor's known phone stays.
  'keeps what was emptied': ['maintenance action', 'visitor'],
};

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
  const { ng } = window as unknown as { ng: { getComponent(element: Element): DateField } };
  const form = [...document.querySelectorAll('ion-modal, ion-nav > .ion-page:not(.ion-page-hidden)')].at(-1)?.querySelector('form');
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
  ];
  const write = (field: HTMLInputElement, text = '') => {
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
  const another = (name: string, { value, type, inputMode }: HTMLInputElement) =>
    TEXTS.find(([label]) => label.test(name))?.[1] ??
    (type === 'number' || type === 'tel' || inputMode === 'tel'
      ? `${(Number(value.replace(/\D/g, '')) || 1000) + 1}`
      : `${value.includes('*') ? '' : value} ção`.trim());
  const shift = ({ control, kind, canClear }: DateField) => {
    const [now, isTime] = [control().value, kind() === 'time'];
    const date = new Date(isTime ? `2027-01-01T${now || '10:00'}Z` : now && !now.includes('*') ? `${now.slice(0, 16)}Z` : Date.now());
    const other = new Date(date.getTime() + (isTime ? 3_600_000 : -86_400_000)).toISOString();
    const ends = { date: [0, 10], month: [0, 7], time: [11, 16], datetime: [0, 16] }[kind()];
    if (work === 'type' || (work === 'empty' && canClear())) {
      control().setValue(work === 'type' ? other.slice(...ends) : '');
      control().markAsDirty();
    }
  };
  const kinds =
    'ion-input, ion-textarea, ion-select, ion-toggle, ion-checkbox, fieldset, app-date-field, app-pick-field, [contenteditable], .tile img, .face img, app-numbered-texts p, app-tags-field > button';
  let isFirst = true;
  return [...(form?.querySelectorAll<Field>(kinds) ?? [])].flatMap((field) => {
    if (!field.checkVisibility()) return [];
    const text = field.textContent.trim();
    const name = field.label || field.ariaLabel || field.placeholder || text.slice(0, 30);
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

async function work(page: Page, ...steps: Work[]): Promise<string[]> {
  for (const step of steps) {
    await page.evaluate(goThrough, step);
    // What follows from a choice shows by then.
    await page.waitForTimeout(100);
  }
  return page.evaluate(goThrough, 'read' as Work);
}

/** Lines of the one that the other hasn't. Personal values come back masked. */
function missing(lines: string[], others: string[]): string[] {
  const plain = others.map((line) => line.replace(/[ ().-]/g, ''));
  const isIn = (line: string) => {
    const signs = line.replace(/[ ().-]/g, '');
    return plain.some(
      (other) => other.length === signs.length && [...other].every((sign, at) => sign === signs[at] || sign === '*' || signs[at] === '*'),
    );
  };
  return lines.filter((line) => !isIn(line));
}

/** Every record of the service; it never changes one in place. */
const records = () => new Map([...allCollections()].flatMap((kind) => [...kind.all()].map((row: Row) => [`${kind.name} ${row._id}`, row])));

function changesSince(before: ReturnType<typeof records>): string[] {
  const plain = (row?: Row) => JSON.stringify({ ...row, updatedAt: '', updatedBy: '' });
  const changed = [...records()].filter(([key, row]) => !/^(notif|mails|guesses)/.test(key) && plain(row) !== plain(before.get(key)));
  return changed.map(([key, row]) => `${key}: ${plain(before.get(key))} → ${plain(row)}`);
}

async function openForm(page: Page, [, first, ...taps]: (typeof FORMS)[string]): Promise<string[]> {
  await goHome(page);
  await open(page, first, {}, 'ask');
  const top = onTop(page);
  for (const tap of taps) {
    const name = tap.replace('~', '');
    const card = top.locator('ion-card').filter({ hasText: name }).getByRole('button', { name: 'Opções' });
    const named = card.or(top.getByRole('button', { name })).or(top.locator('ion-content').getByText(name));
    await named
      .filter({ visible: true })
      .first()
      .click({ delay: name === tap ? 0 : 600 });
  }
  const field = top.locator('form').locator('input:enabled, textarea:enabled, ion-toggle').filter({ visible: true }).first();
  const edit = page.locator('ion-action-sheet, ion-popover').getByRole('button', { name: /^Editar/ });
  let shown: string[] = [];
  await expect(async () => {
    const opensAtOnce = field.waitFor({ timeout: 500 }).then(
      () => true,
      () => false,
    );
    if (!(await opensAtOnce))
      await edit
        .or(top.getByRole('button', { name: 'Mais opções' }))
        .first()
        .click({ timeout: 1000 });
    await expect(field).toBeVisible({ timeout: 3000 });
    const before = shown;
    shown = await work(page);
    expect(shown.join()).not.toContain('Carregando');
    expect(shown).toEqual(before);
  }).toPass();
  return shown;
}

/** Whether the form has closed by that. Where it asks, the answer is yes. */
async function save(page: Page): Promise<boolean> {
  const form = (await onTop(page).locator('form').first().elementHandle())!;
  const button = onTop(page).locator('app-header ion-button[end]').last();
  if (await button.evaluate((element) => (element as HTMLIonButtonElement).disabled)) return false;
  await page.evaluate(() => document.querySelectorAll('ion-toast').forEach((toast) => toast.remove()));
  await button.click();
  const alert = page.locator('ion-alert');
  const complaint = alert.or(page.locator('form .ng-invalid, app-errors [role=alert], ion-toast:not(.success)')).first();
  for (;;) {
    await expect.poll(async () => !(await form.isVisible()) || (await complaint.isVisible())).toBe(true);
    if (!(await alert.count())) return !(await form.isVisible());
    const isQuestion = (await alert.getByRole('button').count()) > 1;
    await alert.getByRole('button').last().click();
    await expect(alert).toHaveCount(0);
    if (!isQuestion) return false;
  }
}

async function attachFiles(page: Page): Promise<void> {
  for (const picker of await onTop(page).locator('form file-picker-component').all()) {
    const chooser = page.waitForEvent('filechooser');
    await picker.evaluate((element) =>
      (window as unknown as { ng: { getComponent(element: Element): { pickFile(): void } } }).ng.getComponent(element).pickFile(),
    );
    await press(page, 'Do arquivo');
    await (await chooser).setFiles('src/assets/img/logo.png');
    await expect(page.locator('app-sending')).toHaveCount(0);
  }
}

/** Opens the form a second time where it differs: the phone may not have heard of the change yet. */
async function openAndCompare(page: Page, way: (typeof FORMS)[string], differences: (shown: string[]) => string[]): Promise<string[]> {
  const found = differences(await openForm(page, way));
  return found.length ? differences(await openForm(page, way)) : found;
}

async function tryOut(page: Page, way: (typeof FORMS)[string]): Promise<Partial<Record<Fault, string[]>>> {
  await openForm(page, way);
  const texts = (await work(page, 'choose', 'type')).filter((line) => !line.startsWith('picture'));
  await attachFiles(page);
  let typed = await work(page);
  const dropped = missing(texts, typed);
  const change = /\/api\//;
  await page.route(change, (route) => (route.request().method() === 'GET' ? route.fallback() : loseAnswer(route)));
  const isDone = await save(page);
  await page.unroute(change);
  const former = isDone ? [] : missing(await work(page, 'take back'), typed);
  if (!isDone) {
    typed = await work(page);
    expect(await save(page)).toBe(true);
  }
  const lost = await openAndCompare(page, way, (shown) => missing(typed, shown));

  const before = records();
  expect(await save(page)).toBe(true);
  const touched = changesSince(before);

  await openForm(page, way);
  await work(page, 'empty');
  const remove = onTop(page).locator('form :is(.tile .remove, app-numbered-texts ion-button, app-tags-field > button)');
  // The last one may have gone between the count and the click.
  await expect(async () => {
    while (await remove.count()) await remove.first().click({ timeout: 1000 });
  }).toPass();
  let emptied = await work(page);
  let isSaved = await save(page);
  for (let more = 2; more && !isSaved; more--) {
    emptied = await work(page, 'complete');
    isSaved = await save(page);
  }
  return {
    'forgets what was typed': [...dropped, ...lost.filter((line) => !former.includes(line))],
    'forgets what was taken back': lost.filter((line) => former.includes(line)),
    'changes what nobody touched': touched,
    'keeps what was emptied': await openAndCompare(page, way, (shown) => missing(shown, emptied)),
  };
}

for (const person of new Set(Object.values(FORMS).map(([person]) => person))) {
  const forms = Object.keys(FORMS).filter((name) => FORMS[name]![0] === person);
  for (let from = 0; from < forms.length; from += 4) {
    const names = forms.slice(from, from + 4);
    test(`${person} finds again what was saved of ${names.join(', ')}`, async ({ signIn }) => {
      test.slow();
      const page = await signIn(person);
      for (const name of names) {
        const faults = Object.entries(await tryOut(page, FORMS[name]!)).filter(([, lines]) => lines.length);
        const known = Object.entries(KNOWN).filter(([, forms]) => forms.includes(name));
        expect
          .soft(
            faults.map(([fault]) => fault),
            `${name}: ${JSON.stringify(faults, null, 1)}`,
          )
          .toEqual(known.map(([fault]) => fault));
      }
    });
  }
}
