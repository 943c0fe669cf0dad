/*
 * Measures three long registers one after the other on a single phone: how fast each opens, how
 * smoothly it scrolls and how fast its search answers. `REGISTERS` describes where each is found
 * and what to type, and `measureRegister` does the same steps for all.
 */
import { figure, goBack, median, newPhone, openingTime, scrollFigure, searchTime, signIn, tile } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

/** `pause`: the pause in typing before a search runs (ms). */
const REGISTERS = [
  {
    name: '3,000 units',
    opens: 'Unidades',
    rows: 'page-condo-residences residence-section:last-of-type strong',
    first: '101B',
    field: 'Busque por unidade',
    pause: 300,
    searches: ['250', '102B', '33', '199J', '12'],
  },
  {
    name: '3,000 vehicles',
    opens: 'Veículos',
    rows: 'condo-vehicles-page record-row strong',
    first: 'ABC1000',
    field: 'Veículo',
    pause: 1700,
    searches: ['2500', 'ABC3999', '33', '1999', '27'],
  },
  {
    name: '20,000 people',
    opens: 'Condôminos',
    rows: 'condo-residents-page person-row',
    first: 'Ana Araújo Araújo',
    field: 'Nome do condômino',
    pause: 200,
    searches: ['Queirós', 'Helena', 'Okada', 'Joana', 'Pires'],
  },
];

export async function measure({ url }) {
  const phone = await newPhone(url);
  await signIn(phone.page, MANAGER);
  // The registers share one page, so they must take turns. Each round has to end where the tiles
  // are, ready for the next.
  for (const register of REGISTERS) {
    await measureRegister(phone, register);
  }
  await phone.close();
}

async function measureRegister(phone, { name, opens, rows, first, field, pause, searches }) {
  const { page } = phone;
  figure(`Register of ${name} open`, await openingTime(page, tile(page, opens), rows, first), 'ms');
  await page.waitForTimeout(500);
  await scrollFigure('Frames dropped while it scrolls by 150 of them', phone, 15_000);

  const times = [];
  const box = page.getByPlaceholder(field);
  for (const text of searches) {
    // The text typed is also the text awaited in a row, so each entry in `searches` must be
    // visible in the rows that it finds.
    times.push(await searchTime(page, box, text, pause, rows, text));
    // Emptying the box brings the full register back, and the row with `first` is awaited before
    // the next text is typed.
    await box.fill('');
    await page.locator(rows, { hasText: first }).first().waitFor();
  }
  figure('Its search after the last key and the pause', median(times), 'ms');
  await goBack(page);
}
