/*
 * Signs the manager in on a new phone and prints the median of five openings of the list of
 * maintenance actions.
 */
import { figure, newPhone, openingTime, signIn, tile } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

export async function measure({ url }) {
  const { page, close } = await newPhone(url);
  await signIn(page, MANAGER);
  const time = await openingTime(page, tile(page, 'Lista de ações'), 'page-maintenance-action-summary record-row', 'Ação');
  figure('Maintenance agenda of a condo with 1,000 actions', time, 'ms');
  await close();
}
