/*
 * Checks that forms keep what was saved in them, leave records alone when nothing was touched, and
 * don't bring back what was emptied. Each form goes through these rounds in one run, which sorts
 * the offending lines by fault. What the screen shows is compared between openings, while
 * untouched saves are judged by the service's own records. The tests then hold the faults found
 * against the known ones.
 */
import { Page } from '@playwright/test';
import { allTables, Row } from '../service/engine/store';
import { attachFiles, openForm, save, Way, work } from './form-robot';
import { expect, loseAnswer, onTop, Person, test } from './kit';

/** Every form that changes a record: who opens it, and the way there. */
const FORMS: Record<string, [person: Person, ...Way]> = {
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

/** Lines of the one that the other hasn't. Personal values come back masked. */
function missing(lines: string[], others: string[]): string[] {
  // Spaces, brackets, dots and hyphens are left out, and an asterisk on either side stands for any
  // sign at its place. So "CPF: 529.982.247-25" matches "CPF: ***.982.247-**", but lines of
  // different length never match.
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
const records = () => new Map([...allTables()].flatMap((kind) => [...kind.all()].map((row: Row) => [`${kind.name} ${row._id}`, row])));

function changesSince(before: ReturnType<typeof records>): string[] {
  // The stamps are blanked because saving may renew them without changing anything else. For a
  // record that is new, the other side holds just these blanks, so it counts as changed.
  const plain = (row?: Row) => JSON.stringify({ ...row, updatedAt: '', updatedBy: '' });
  const changed = [...records()].filter(
    ([key, row]) => !/^(notif|mails|guesses|answers)/.test(key) && plain(row) !== plain(before.get(key)),
  );
  return changed.map(([key, row]) => `${key}: ${plain(before.get(key))} → ${plain(row)}`);
}

/** Opens the form a second time where it differs: the phone may not have heard of the change yet. */
async function openAndCompare(page: Page, way: Way, differences: (shown: string[]) => string[]): Promise<string[]> {
  const found = differences(await openForm(page, way));
  // Just the second opening's differences count, so what was merely late is forgiven.
  return found.length ? differences(await openForm(page, way)) : found;
}

async function tryOut(page: Page, way: Way): Promise<Partial<Record<Fault, string[]>>> {
  await openForm(page, way);
  // Pictures are left out, as attaching files next may change them without any typed text being
  // lost.
  const texts = (await work(page, 'choose', 'type')).filter((line) => !line.startsWith('picture'));
  await attachFiles(page);
  let typed = await work(page);
  // Typed lines that attaching files has wiped out, before anything was saved.
  const dropped = missing(texts, typed);
  const change = /\/api\//;
  // Reading goes through, but every write loses its answer, so the form may believe that a save
  // failed which the service has already carried out.
  await page.route(change, (route) => (route.request().method() === 'GET' ? route.fallback() : loseAnswer(route)));
  const isDone = await save(page);
  await page.unroute(change);
  // With the form still open, one field goes back to its old value, and the lines that differ from
  // the typed ones are kept. If "Sala" had become "Sala ção", this holds the line with "Sala". The
  // next save must win over the one that got through unheard.
  const former = isDone ? [] : missing(await work(page, 'take back'), typed);
  if (!isDone) {
    typed = await work(page);
    expect(await save(page)).toBe(true);
  }
  const lost = await openAndCompare(page, way, (shown) => missing(typed, shown));

  // The comparison has left the form open and untouched, so the save that follows should change no
  // record.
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
  // Required fields refuse to be empty. Up to two rounds put former values back where the form
  // complains, and the lines are read again so that the later comparison expects what was really
  // sent.
  for (let more = 2; more && !isSaved; more--) {
    emptied = await work(page, 'complete');
    isSaved = await save(page);
  }
  // Lost lines are split by whether they show the value taken back. The last comparison runs the
  // other way round: it looks for lines on the reopened form that the emptied one didn't have.
  return {
    'forgets what was typed': [...dropped, ...lost.filter((line) => !former.includes(line))],
    'forgets what was taken back': lost.filter((line) => former.includes(line)),
    'changes what nobody touched': touched,
    'keeps what was emptied': await openAndCompare(page, way, (shown) => missing(shown, emptied)),
  };
}

for (const person of new Set(Object.values(FORMS).map(([person]) => person))) {
  const forms = Object.keys(FORMS).filter((name) => FORMS[name]![0] === person);
  // Groups of four share one sign-in, and a shorter last group is fine.
  for (let from = 0; from < forms.length; from += 4) {
    const names = forms.slice(from, from + 4);
    test(`${person} finds again what was saved of ${names.join(', ')}`, async ({ signIn }) => {
      test.slow();
      const page = await signIn(person);
      for (const name of names) {
        const [, ...way] = FORMS[name]!;
        const faults = Object.entries(await tryOut(page, way)).filter(([, lines]) => lines.length);
        // The order counts when the names are compared: faults in KNOWN must follow the order in
        // which tryOut returns them. A mended fault still listed there fails the test too.
        const known = Object.entries(KNOWN).filter(([, forms]) => forms.includes(name));
        // A soft check lets the remaining forms of the group run after one fails.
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
