/*
 * Writes a handful of one-page PDFs and a drawing of the garage, then hangs them all on a condo.
 * Each text goes from the DOCUMENTS table through pdf into write, and the stored file is
 * afterwards given its condo, folder tag and age. The condo gets its list of ids in one go at the
 * end.
 */
import { DAY } from '../engine/days';
import { condos } from '../records/condos';
import { files } from '../records/files';
import { write } from '../serving/uploads';
import { scene } from './pictures';

/**
 * Everything after the third element becomes a line of the page. A tag may come up more than once,
 * as 'ata' does, and then its folder holds several papers.
 */
const DOCUMENTS: [tag: string, name: string, daysAgo: number, ...lines: string[]][] = [
  ['convencao', 'Convenção do condomínio', 900, 'O condomínio tem 24 unidades em dois blocos.', 'Cada unidade vale um voto.'],
  [
    'regimento_interno',
    'Regimento interno',
    880,
    'Silêncio das 22h às 7h.',
    'Mudanças de segunda a sábado, das 8h às 18h.',
    'Animais andam na guia nas áreas comuns.',
  ],
  [
    'ata',
    'Ata da assembleia de eleição',
    400,
    'Presentes: 17 unidades.',
    'Ana Lima foi eleita síndica por dois anos.',
    'As contas do ano anterior foram aprovadas.',
  ],
  [
    'ata',
    'Ata da assembleia extraordinária',
    60,
    'Presentes: 14 unidades.',
    'Aprovada a pintura da fachada, em seis parcelas.',
    'Aprovada a compra de um portão para a garagem.',
  ],
  ['contratos', 'Manutenção dos elevadores', 300, 'Visitas mensais, e chamados a qualquer hora.', 'Vigência: dois anos.'],
  ['seguros', 'Apólice do seguro predial', 120, 'Cobre incêndio, vendaval e danos elétricos.', 'Vigência: um ano.'],
  ['manuais', 'Como usar a churrasqueira', 200, 'Acenda o exaustor antes do fogo.', 'Deixe as cinzas esfriarem até o dia seguinte.'],
];

/**
 * Twelve strokes per row, 60 apart from x = 40, with the numbers 1 to 12 above and 13 to 24 below,
 * one for each of the 24 flats.
 */
const PARKING = `<rect width="800" height="500" fill="#f8f9fa"/><g fill="none" stroke="#495057" stroke-width="4"><rect x="40" y="40" width="720" height="420"/>
  ${Array.from({ length: 12 }, (_, n) => `<path d="M${40 + n * 60} 40v130M${40 + n * 60} 330v130"/>`).join('')}</g>
  <g font-family="DejaVu Sans, Arial, sans-serif" font-size="22" fill="#212529">
  ${Array.from({ length: 12 }, (_, n) => `<text x="${54 + n * 60}" y="112">${n + 1}</text><text x="${54 + n * 60}" y="402">${n + 13}</text>`).join('')}
  <text x="300" y="258">Garagem do subsolo</text></g>`;

/** One page with a heading and some lines, in the letters that every reader brings along. */
function pdf(title: string, lines: string[]): Buffer {
  // Parentheses delimit a PDF string and a backslash escapes in it, so "a (b)" has to become "a
  // \(b\)".
  const escaped = (text: string): string => text.replace(/[\\()]/g, '\\$&');
  // Each Td moves relative to the line before: the title sits at y = 770, the first line at 770 -
  // 16 - 20 = 734, the next at 714. Nothing wraps, so a long line runs off the page.
  const text = `BT /F1 18 Tf 60 770 Td (${escaped(title)}) Tj /F1 12 Tf 0 -16 Td ${lines.map((line) => `0 -20 Td (${escaped(line)}) Tj`).join(' ')} ET`;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${text.length}>>stream\n${text}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica/Encoding/WinAnsiEncoding>>',
  ];
  let file = '%PDF-1.4\n';
  // The callback also appends to file, so the objects must be handled in order. Each place is the
  // offset where its object starts: 9 for the first, right after the header. With its line break
  // an entry is exactly 20 bytes, as the format demands.
  const places = objects.map((object, index) => {
    const place = file.length;
    file += `${index + 1} 0 obj${object}endobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  // The 6 stands for five objects plus the free entry 0, and changes with the number of objects.
  // The last number is the length before this table is added, which is where the table starts.
  const index = `xref\n0 6\n0000000000 65535 f \n${places.join('')}trailer<</Size 6/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`;
  // Latin-1 gives one byte per character, so the offsets and the stream's Length, both counted in
  // characters, hold as bytes. Text outside Latin-1 would come out wrong.
  return Buffer.from(file + index, 'latin1');
}

/** The papers of a condo, some in each of its folders. */
export async function seedDocuments(condo: string, createdBy: string): Promise<void> {
  const own = { condo, createdBy };
  // The files are written side by side, but Promise.all keeps the ids in the order of DOCUMENTS.
  const documents = await Promise.all(
    DOCUMENTS.map(async ([tag, name, daysAgo, ...lines]) => {
      const { _id } = await write(`${name}.pdf`, pdf(name, lines));
      files.set(_id, { ...own, tags: [tag], createdAt: new Date(Date.now() - daysAgo * DAY).toISOString() });
      return _id;
    }),
  );
  const { _id: parking } = await scene('Vagas da garagem', PARKING);
  files.set(parking, { ...own, tags: ['plantas_e_projetos'] });
  condos.set(condo, { documents: [...documents, parking] });
}
