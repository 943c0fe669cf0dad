import { figure, median, newPhone, signIn, tile, timeFrom } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

export async function measure({ url }) {
  const { page, close } = await newPhone(url);
  await signIn(page, MANAGER);
  const openings = [];
  for (let run = 0; run < 5; run++) {
    await page.waitForTimeout(1000);
    const open = () => tile(page, 'Lista de ações').click();
    openings.push(await timeFrom('click', page, open, 'page-maintenance-action-summary record-row', 'Ação'));
    await page.getByRole('button', { name: 'Voltar' }).last().click();
  }
  figure('Maintenance agenda of a condo with 1,000 actions', median(openings), 'ms');
  await close();
}
