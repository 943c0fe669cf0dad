/*
 * Writes documents and reads the drawing commands back out of the bytes. Since each byte becomes
 * one character, positions in the text are also byte offsets in the file.
 */
import { PdfDocument, writePdf } from './pdf';

/** The file, a sign for each byte. */
const write = (...blocks: PdfDocument['blocks']) =>
  Array.from(writePdf({ title: 'Relatório', blocks }), (byte) => String.fromCharCode(byte)).join('');

/** What stands on a page, with the distance of each line from the foot. */
const linesOf = (page: string) => Array.from(page.matchAll(/ ([\d.]+) Td \((.*)\) Tj/g), ([, y, text]) => ({ y: Number(y), text }));

describe('writePdf', () => {
  it.each([
    ['José Conceição', 'José Conceição'],
    ['Jose\u0301', 'José'],
    ['<b>Zé</b> (A\\B)', String.raw`<b>Zé</b> \(A\\B\)`],
    ['Ștefan 東 – 1º', 'Stefan ? \x96 1º'],
  ])('writes %s as text', (text, written) => {
    expect(linesOf(write({ text }))).toEqual([expect.objectContaining({ text: written })]);
  });

  it('says where each of its parts begins', () => {
    const file = write({ text: 'Ação' });
    const table = file.slice(Number(/startxref\n(\d+)/.exec(file)![1]));
    const places = Array.from(table.matchAll(/(\d{10}) 00000 n/g), ([, place]) => Number(place));
    // Each offset in the table has to lead to the object of its number, counted from 1.
    expect(places.map((place) => file.slice(place, place + 7))).toEqual(places.map((_, index) => `${index + 1} 0 obj`));
  });

  it('breaks long names within their column and goes on over the page, each row in one piece', () => {
    const row = (index: number) => ['Maria das Graças de Albuquerque Cavalcanti', `n${index}`, 'W'.repeat(30)];
    // A "W" is about 8.5 points wide at size 9, so seven fit into 60 points and each row takes
    // five lines. The last row needs over 1100 lines and has to run across pages.
    const rows = [...Array.from({ length: 200 }, (_, index) => row(index)), ['x'.repeat(100_000), '', '']];
    const pages = write({ widths: ['*', 40, 60], rows })
      .split('\nstream\n')
      .slice(1)
      .map(linesOf);
    const lines = pages.flat();
    const lettersOf = (page: typeof lines, letter: string) => page.reduce((sum, { text }) => sum + text.split(letter).length - 1, 0);
    expect(lines.filter(({ text }) => /^n\d+$/.test(text))).toHaveLength(200);
    expect(lines.every(({ y }) => y > 40 && y < 802)).toBe(true);
    // A remainder of 0 shows that no row was split, since each brings 30 of them.
    expect(pages.slice(0, 3).map((page) => [page[0]!.text.slice(0, 5), lettersOf(page, 'W') % 30])).toEqual(Array(3).fill(['Maria', 0]));
    expect(lettersOf(lines, 'x')).toBe(100_000);
  });
});
