/*
 * Builds the demo condo's accounts, supplier contacts and a run of transactions around today. Two
 * tables describe what recurs; recordMonth turns them into dated entries for one month, and record
 * stores each entry with its account, contact and paid state. Suppliers and accounts are inserted
 * first, because the transactions refer to their ids. Nothing is random: amounts vary by a
 * formula, so the same month offset gives the same value.
 */
import { localNow } from '../engine/days';
import { type Contact, contacts } from '../records/contacts';
import { checkingAccounts, customParams, type FinanceTransaction, financeTransactions } from '../records/finance';
import { scene } from './pictures';
import type { Cast } from './posts';

const SUPPLIERS: Partial<Contact>[] = [
  {
    firstName: 'Sônia',
    lastName: 'Kaminski',
    company: 'Administradora Horizonte',
    service: 'Administração de condomínios',
    phones: ['4130225566', '41992345678', '08007001234'],
    emails: ['sonia@horizonte.test', 'boletos@horizonte.test'],
  },
  {
    firstName: 'Luz',
    lastName: 'do Sul',
    company: 'Luz do Sul Distribuição de Energia Elétrica',
    phones: ['08005100116'],
    emails: ['faturas@luzdosul.test'],
  },
  {
    firstName: 'Saneamento',
    lastName: 'do Planalto',
    company: 'Saneamento do Planalto',
    phones: ['08002000115', '4133307000'],
  },
  { firstName: 'Marcelo', lastName: 'Antunes', company: 'Brilho Total Limpeza', phones: ['41988776655', '4132109988'] },
  { firstName: 'Seguradora', lastName: 'Araucária', company: 'Seguradora Araucária', emails: ['sinistros@araucaria.test'] },
];

type Account = 'main' | 'reserve' | 'cash';
/**
 * A transaction as the tables write it, with account and from as short names that record swaps for
 * ids.
 */
interface Entry extends Partial<FinanceTransaction> {
  value: number;
  account?: Account;
  /** The first name of the contact. */
  from?: string;
}
/**
 * The day stays at 28 or below in both tables, so that it exists in February too.
 */
interface Monthly extends Entry {
  day: number;
  /** How many months lie between two of them. */
  every?: number;
}

const INCOMES: Monthly[] = [
  { day: 1, value: 1200, category: 'Aluguéis', description: 'Aluguel do espaço da antena na cobertura', paymentType: 'TRANSFER' },
  { day: 10, value: 16_320, category: 'Taxa condominial', description: 'Taxa condominial das 24 unidades', paymentType: 'BANK_SLIP' },
  { day: 10, value: 1632, category: 'Fundo de reserva', description: 'Fundo de reserva', account: 'reserve', paymentType: 'BANK_SLIP' },
  { day: 18, value: 412.75, category: 'Reservas', description: 'Reservas do salão de festas e da churrasqueira', paymentType: 'TRANSFER' },
  { day: 22, value: 96.4, category: 'Multas e juros', description: 'Multas e juros por atraso', every: 2, paymentType: 'BANK_SLIP' },
  { day: 28, value: 218.93, category: 'Rendimentos', description: 'Rendimento da poupança', account: 'reserve' },
];

/**
 * 'Elevadores' and 'Jardins' are not among SUPPLIERS, so contacts with these first names must
 * already be stored for the condo when seedFinance runs. The position of an entry goes into the
 * formula for its amount, so moving one changes the metered values.
 */
const EXPENSES: Monthly[] = [
  { day: 1, value: 189.9, category: 'Telefone e internet', description: 'Internet da portaria e das câmeras', paymentType: 'CREDIT_CARD' },
  { day: 5, value: 6480.2, category: 'Salários', description: 'Salários do porteiro e do zelador', paymentType: 'TRANSFER' },
  { day: 7, value: 2365.27, category: 'Encargos e benefícios', description: 'FGTS, INSS e vale-transporte', paymentType: 'BANK_SLIP' },
  { day: 8, value: 1350, category: 'Administração', description: 'Honorários da administradora', from: 'Sônia', paymentType: 'BANK_SLIP' },
  { day: 12, value: 1289.43, category: 'Água e esgoto', description: 'Conta de água', from: 'Saneamento', paymentType: 'AUTO_TRANSFER' },
  { day: 14, value: 987.61, category: 'Energia elétrica', description: 'Conta de luz', from: 'Luz', paymentType: 'AUTO_TRANSFER' },
  {
    day: 15,
    value: 890,
    category: 'Elevadores',
    description: 'Manutenção mensal dos elevadores',
    from: 'Elevadores',
    paymentType: 'BANK_SLIP',
  },
  { day: 16, value: 620, category: 'Limpeza', description: 'Limpeza das áreas comuns', from: 'Marcelo', paymentType: 'TRANSFER' },
  { day: 20, value: 450, category: 'Jardinagem', description: 'Jardinagem', from: 'Jardins', paymentType: 'TRANSFER' },
  {
    day: 23,
    value: 137.9,
    category: 'Material de escritório',
    description: 'Papel e cartuchos',
    account: 'cash',
    every: 3,
    paymentType: 'CASH',
  },
  {
    day: 25,
    value: 1740.5,
    category: 'Manutenção e reparos',
    description: 'Troca das bombas da cisterna e revisão do quadro elétrico da garagem',
    every: 4,
    paymentType: 'CHECK',
  },
  {
    day: 26,
    value: 843.12,
    category: 'Seguro',
    description: 'Parcela do seguro do prédio',
    from: 'Seguradora',
    every: 2,
    paymentType: 'BANK_SLIP',
  },
];

/**
 * The total printed here is the 987.61 of 'Conta de luz' in EXPENSES, and the two have to change
 * together. The bars are 1 to 4 wide at steps of 7.5, so a gap stays between them.
 */
const BILL = `<rect width="800" height="500" fill="#e9ecef"/><rect x="230" y="20" width="340" height="460" fill="#fff"/>
  <rect x="230" y="20" width="340" height="70" fill="#f08c00"/>
  <g font-family="DejaVu Sans, Arial, sans-serif"><text x="250" y="64" font-size="26" font-weight="bold" fill="#fff">Luz do Sul</text>
  <g font-size="18" fill="#343a40"><text x="250" y="130">Residencial Aurora</text><text x="250" y="165">Consumo: 1.184 kWh</text>
  <text x="250" y="200">Total a pagar</text></g><text x="250" y="240" font-size="30" font-weight="bold" fill="#212529">R$ 987,61</text></g>
  ${Array.from({ length: 40 }, (_, n) => `<rect x="${252 + n * 7.5}" y="400" width="${1 + ((n * 5) % 4)}" height="54" fill="#212529"/>`).join('')}`;

/** The books of the last year, and what is to pay and to come in the weeks around today. */
export async function seedFinance({ aurora, ana, gil }: Cast): Promise<void> {
  const own = { condo: aurora, createdBy: gil, createdAs: 'ADMIN' } as const;
  const bill = await scene('Conta de luz', BILL);
  for (const supplier of SUPPLIERS) contacts.insert({ ...own, type: 'SUPPLIER', ...supplier });
  // Takes the first contact of this condo with that first name. An unknown name throws here, when
  // _id is read from undefined.
  const contact = (name: string): string => contacts.find(({ condo, firstName }) => condo === aurora && firstName === name)[0]!._id;
  const accounts: Record<Account, string> = {
    main: checkingAccounts.insert({ ...own, name: 'Conta principal', type: 'CHECKING', initialBalance: 18_450.37 })._id,
    reserve: checkingAccounts.insert({ ...own, name: 'Fundo de reserva', type: 'SAVING', initialBalance: 42_000 })._id,
    cash: checkingAccounts.insert({ ...own, name: 'Caixa da administração', type: 'CHECKOUT', initialBalance: 850 })._id,
  };

  const today = localNow().startOf('day');
  // Whatever is dated today or earlier counts as paid. The values are spread last, so an entry can
  // overrule that, as the ones built on due do with both paid and createdBy. Without an account
  // the entry goes to 'main', and without a from it has no contact.
  const record = (direction: 'IN' | 'OUT', date: typeof today, { account = 'main', from, ...values }: Entry): unknown =>
    financeTransactions.insert({
      ...own,
      direction,
      date: date.toISOString(),
      checkingAccount: accounts[account],
      condoContact: from && contact(from),
      paid: !date.isAfter(today),
      ...values,
    });
  // Month is an offset from the current one: -12 is a year back, 0 is now, 1 is next month.
  const recordMonth = (direction: 'IN' | 'OUT', month: number, entries: Monthly[]): void => {
    const first = today.startOf('month').add(month, 'month');
    for (const [index, { day, every = 1, ...entry }] of entries.entries()) {
      // Entries with an interval are counted from the current month, so all of them fall on month
      // 0. With every = 3 they come at -12, -9, -6, -3 and 0; next month gets only the entries
      // that come each month.
      if (month % every !== 0) continue;
      // Bills differ from month to month, salaries and contracts don't.
      const isMetered = /conta|multas|reservas|rendimento/i.test(entry.description!);
      // This month's electricity bill carries the picture, so it must keep the amount that is
      // drawn on it.
      const isPictured = month === 0 && entry.description === 'Conta de luz';
      // The factor is a percentage from 90 to 112, and adding 13 keeps the month's part positive
      // from -12 on. For 'Conta de água', index 4, last month: 12 * 7 * 7 = 588, 588 % 23 = 13,
      // factor 103. Then 1289.43 * 103 rounds to 132811, which is 1328.11. Multiplying by a
      // percentage and dividing by 100 after rounding leaves whole cents.
      const factor = isMetered && !isPictured ? 90 + (((month + 13) * (index + 3) * 7) % 23) : 100;
      const value = Math.round(entry.value * factor) / 100;
      const files = isPictured ? [bill._id] : [];
      // The competence date is the first of the month, whatever day the money moves.
      record(direction, first.date(day), { ...entry, value, files, competenceDate: first.toISOString() });
    }
  };
  // Fourteen months: twelve past ones, the current one, paid up to today, and the next one, where
  // everything is still open.
  for (let month = -12; month <= 1; month++) {
    recordMonth('IN', month, INCOMES);
    recordMonth('OUT', month, EXPENSES);
  }
  // For open items that record would otherwise mark as paid, as their dates are not after today.
  // The first is six days overdue, the other two fall due today.
  const due = { paid: false, createdBy: ana };
  const gate = { category: 'Manutenção e reparos', description: 'Conserto do portão da garagem' };
  record('OUT', today.subtract(6, 'day'), { ...due, ...gate, value: 318.4 });
  record('OUT', today, { ...due, value: 275, category: 'Limpeza', description: 'Limpeza das caixas de gordura', from: 'Marcelo' });
  record('IN', today, { ...due, value: 680, category: 'Taxa condominial', description: 'Taxa condominial em atraso do 304B' });

  // Sorting by Portuguese rules puts 'Água e esgoto' right after 'Administração'; a plain sort
  // would move it behind all unaccented names.
  const categories = (list: Monthly[]): string[] =>
    [...new Set(list.map(({ category }) => category!))].sort((a, b) => a.localeCompare(b, 'pt'));
  customParams.insert({ ...own, type: 'FINANCE_TRANSACTION_CATEGORY_IN', values: categories(INCOMES) });
  customParams.insert({ ...own, type: 'FINANCE_TRANSACTION_CATEGORY_OUT', values: categories(EXPENSES) });
}
