/*
 * Supplies the orders in which documents can be listed, with their Portuguese labels, and the
 * sorting itself. The value chosen from `ORDER_TYPES` tells `sorted` which comparison to use, so a
 * new order needs a type member, a label and a comparison.
 */
import { File } from '@app/models/file';
import { documentsPage } from '../../../assets/i18n/pt.json';

export type DocumentOrder = 'name_asc' | 'name_desc' | 'date_asc' | 'date_desc' | 'format';

const { nameAsc, nameDesc, dateAsc, dateDesc, format } = documentsPage.orderTypes;

export const ORDER_TYPES: readonly { value: DocumentOrder; label: string }[] = [
  { value: 'name_asc', label: nameAsc },
  { value: 'name_desc', label: nameDesc },
  { value: 'date_asc', label: dateAsc },
  { value: 'date_desc', label: dateDesc },
  { value: 'format', label: format },
];

const { compare } = new Intl.Collator('pt');
const byName = (a: File, b: File) => compare(a.name, b.name);

/** Documents whose keys are equal keep the order that they have. One without a date counts as new. */
export function sorted(documents: readonly File[], order: DocumentOrder): File[] {
  // Read once per sort: undated documents then have equal times and keep their order, where a
  // clock read at each comparison could differ.
  const now = Date.now();
  const time = ({ createdAt }: File) => (createdAt ? Date.parse(createdAt) : now);
  const byDate = (a: File, b: File) => time(a) - time(b);
  const orders: Record<DocumentOrder, (a: File, b: File) => number> = {
    name_asc: byName,
    // Swaps the arguments instead of reversing the sorted list, which would also turn round
    // documents with equal names.
    name_desc: (a, b) => byName(b, a),
    date_asc: byDate,
    date_desc: (a, b) => byDate(b, a),
    format: (a, b) => compare(a.getFileExtension(), b.getFileExtension()),
  };
  return [...documents].sort(orders[order]);
}
