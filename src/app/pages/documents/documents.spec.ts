/*
 * Checks the folder list and `sorted` against small fixed samples, comparing names joined into one
 * string, so that a failure shows the whole order at once.
 */
import { expect, it } from 'vitest';
import { File } from '@app/models/file';
import { FOLDERS } from './document-folders';
import { DocumentOrder, sorted } from './document-orders';

it('lists the folders as people look them up', () => {
  const labels = FOLDERS.map(({ label }) => label);
  expect([labels.slice(0, 5), labels.slice(-2)]).toEqual([
    ['Ata', 'AVCB', 'Balancetes', 'Código Civil', 'Contratos'],
    ['Seguros', 'SPDA'],
  ]);
  // Counts distinct tags: a tag used by two folders would add nothing to the size of the set.
  expect(new Set(FOLDERS.map(({ value }) => value)).size).toBe(18);
});

it.each<[DocumentOrder, string]>([
  ['name_asc', 'água.pdf, Ata.docx, ata.txt, zelo'],
  ['name_desc', 'zelo, ata.txt, Ata.docx, água.pdf'],
  ['date_asc', 'zelo, ata.txt, Ata.docx, água.pdf'],
  ['date_desc', 'água.pdf, Ata.docx, ata.txt, zelo'],
  ['format', 'Ata.docx, água.pdf, ata.txt, zelo'],
])('sorts documents by %s', (order, expected) => {
  // By character codes 'água.pdf' would come after 'zelo'; the Portuguese collation puts it first,
  // since 'ag' precedes 'at'.
  const documents = [
    new File({ name: 'ata.txt', createdAt: '2026-01-02T10:00:00.000Z' }),
    new File({ name: 'zelo', createdAt: '2025-12-31T23:00:00.000Z' }),
    new File({ name: 'Ata.docx', createdAt: '2026-02-01T00:00:00.000Z' }),
    // Without a date it counts as new.
    new File({ name: 'água.pdf' }),
  ];
  expect(
    sorted(documents, order)
      .map(({ name }) => name)
      .join(', '),
  ).toBe(expected);
});
