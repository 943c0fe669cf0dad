/*
 * Follows the keys at the gate from lending to return, with two people working on the same key at
 * once, and then the management's upkeep of the panel. The conflicts are made by leaving a form
 * open in one browser while the key changes in another or through `service.as`. What the form then
 * says, and what the card shows afterwards, tells whether the page noticed. A short click on a
 * card opens the form for lending or returning, a long one the menu.
 */
import { Page } from '@playwright/test';
import { AURORA, expect, fillIn, loseAnswer, onTop, press, tap, test, unitNamed } from './kit';

const KEYS = `condos/${AURORA}/keys`;
const cards = (page: Page) => page.locator('page-condo-keys .panel button');
const card = (page: Page, name: string) => cards(page).filter({ hasText: name });
/**
 * 700 ms are enough for the card to take the click as a long press.
 */
const hold = (page: Page, name: string) => card(page, name).click({ delay: 700 });

test('two people at the gate lend the same key: one has it, the other learns who', async ({ service, signIn }) => {
  const [caio, gil] = await Promise.all([signIn('caio'), signIn('gil')]);
  // Both forms are open before either is saved, so Gil's still takes the key to be free when Caio
  // has lent it.
  for (const page of [caio, gil]) {
    await tap(page, 'Controle de chaves');
    await card(page, 'Salão de Festas').click();
  }
  await press(caio, 'Salvar');
  await expect(caio.getByText('Preencha a pessoa que está retirando a chave')).toBeVisible();
  await tap(caio, 'Selecionar unidade...');
  await tap(caio, '202B');
  await press(caio, 'Selecionar');
  // The keyboard types wherever the focus is, so the name would go astray if choosing a unit
  // didn't lead on to this field.
  await expect(onTop(caio).getByPlaceholder('Nome da pessoa...')).toBeFocused();
  await caio.keyboard.type('Tia Rosa');
  // This attempt never reaches the server, so the form has to stay open with its entries for the
  // next one.
  await caio.route('**/borrow?*', (route) => route.abort(), { times: 1 });
  await press(caio, 'Salvar');
  await expect(caio.getByText('Não foi possível registrar a retirada, tente novamente...')).toBeVisible();
  // Trouble with the answer mustn't turn a loan into an error: Caio still has to read that it was
  // registered.
  await caio.route('**/borrow?*', loseAnswer, { times: 1 });
  await press(caio, 'Salvar');
  await expect(caio.getByText('Retirada registrada com sucesso')).toBeVisible();
  await fillIn(gil, 'Nome da pessoa...', 'Eletricista');
  await press(gil, 'Salvar');
  await expect(onTop(gil).getByText(/Esta chave está com Tia Rosa \(202B\), que a retirou às \d\d:\d\d\./)).toBeVisible();
  await press(gil, 'Ok');
  for (const page of [caio, gil]) {
    await expect(card(page, 'Salão de Festas')).toHaveText(/: 202B.*: Tia Rosa.*: \d\d\/\d\d\/\d\d - \d\d:\d\d/s);
  }

  // Gil's form stands open while Caio takes the key back and lends it to the next one.
  await card(gil, 'Salão de Festas').click();
  // The key goes back and out again without Gil's page taking part, so his form is about a loan
  // that is over. Saving it mustn't return the key for Buffet.
  const [party] = (await service.as('ana', 'GET', `${KEYS}?name=Salão de Festas`)) as { _id: string }[];
  await service.as('caio', 'PUT', `${KEYS}/${party!._id}/return`, {});
  await service.as('caio', 'PUT', `${KEYS}/${party!._id}/borrow`, { person: 'Buffet' });
  await press(gil, 'Salvar');
  await expect(onTop(gil).getByText(/Esta chave está com Buffet, que a retirou às/)).toBeVisible();
  await press(gil, 'Ok');
  for (const page of [caio, gil]) await expect(card(page, 'Salão de Festas')).toHaveText(/: Buffet/);

  for (const page of [caio, gil]) await card(page, 'Salão de Festas').click();
  await fillIn(caio, 'Observação', 'Limpo');
  await press(caio, 'Salvar');
  await expect(caio.getByText('Devolução registrada com sucesso')).toBeVisible();
  await fillIn(gil, 'Observação', 'Sem o chaveiro');
  await press(gil, 'Salvar');
  // The key is already back, so his remark has nowhere to go. It is repeated to him so that he
  // doesn't lose what he wrote.
  await expect(onTop(gil).getByText('Sua observação não foi salva: Sem o chaveiro')).toBeVisible();
  await press(gil, 'Ok');
  for (const page of [caio, gil]) await expect(card(page, 'Salão de Festas')).toHaveText(/: +- : ?-: ?-/);
  await hold(caio, 'Salão de Festas');
  // The gate gets the history only; changing and removing keys is left to the management.
  await expect(onTop(caio).getByRole('button')).toHaveText(['Visualizar histórico', 'Cancelar']);
  await press(caio, 'Visualizar histórico');
  const history = onTop(caio).locator('record-row');
  await expect(history.first()).toHaveText(/Devolveu.*: Buffet.*: Limpo/s);
  // The newest entry comes first: Buffet's return and loan at 0 and 1, Tia Rosa's return and loan
  // at 2 and 3.
  await expect(history.nth(3)).toHaveText(/Retirou.*: Tia Rosa.*: 202B.*: +-/s);

  // A key that has been removed while it was lent can't come back.
  await card(gil, 'Churrasqueira').click();
  const [{ _id }] = (await service.as('ana', 'GET', `${KEYS}?name=Churrasqueira`)) as { _id: string }[];
  await service.as('ana', 'DELETE', `${KEYS}/${_id}`);
  await press(gil, 'Salvar');
  await expect(onTop(gil).getByText('Este registro foi apagado')).toBeVisible();
  await press(gil, 'Ok');
  await press(gil, 'Fechar');
  await expect(card(gil, 'Churrasqueira')).toHaveCount(0);
});

test('the management keeps the panel, which is searched by code and name', async ({ service, signIn }) => {
  const ana = await signIn('ana');
  await tap(ana, 'Controle de chaves');
  await expect(cards(ana)).toHaveCount(11);
  await press(ana, 'Nova');
  await press(ana, 'Criar');
  await expect(onTop(ana).getByRole('alert')).toHaveText(['Nome é obrigatório']);
  await fillIn(ana, 'Escreva o nome da chave', 'Sauna');
  await fillIn(ana, 'Código da chave...', 'S-9');
  // The first attempt ends in an error message, and the second press must not create another key:
  // the panel goes from 11 to 12, not to 13.
  await ana.route('**/keys?once=*', loseAnswer, { times: 1 });
  await press(ana, 'Criar');
  await expect(ana.getByText('Não foi possível executar sua solicitação, verifique sua conexão e tente novamente')).toBeVisible();
  await press(ana, 'Criar');
  await expect(cards(ana).first()).toHaveText(/S-9 - Sauna/);
  await expect(cards(ana)).toHaveCount(12);

  const search = ana.getByPlaceholder('Pesquisar chave');
  // Spaces around the term and small letters make no difference to the code S-9.
  await search.fill(' s-9 ');
  await expect(ana.getByText('Filtrando...')).toBeVisible();
  await expect(cards(ana)).toHaveCount(1);
  // Somebody at the gate lends it while its name is being changed.
  await hold(ana, 'Sauna');
  await press(ana, 'Editar chave');
  const [{ _id }] = (await service.as('ana', 'GET', `${KEYS}?code=S-9`)) as { _id: string }[];
  const residence = (await unitNamed(service, '101A')).split('/').at(-1);
  // Her form was opened while the key was free. Saving the new name must leave the loan alone,
  // which both the card and the server confirm.
  await service.as('caio', 'PUT', `${KEYS}/${_id}/borrow`, { person: 'Bruno', residence });
  await fillIn(ana, 'Escreva o nome da chave', 'Sauna seca');
  await press(ana, 'Salvar');
  await expect(cards(ana)).toHaveText([/S-9 - Sauna seca.*: 101A.*: Bruno/s]);
  expect(await service.as('caio', 'GET', `${KEYS}/${_id}`)).toMatchObject({ name: 'Sauna seca', status: 'UNAVAILABLE', person: 'Bruno' });

  await hold(ana, 'Sauna seca');
  await press(ana, 'Remover chave');
  // Removing a key that is out asks first and names who has it.
  await expect(onTop(ana).getByText(/Esta chave está com Bruno \(101A\)/)).toBeVisible();
  await press(ana, 'Sim');
  // The search is still in force, so an empty panel means only that nothing matches it any more.
  await expect(cards(ana)).toHaveCount(0);
  // An asterisk brings up the whole panel, back at 11 without the sauna.
  await search.fill('*');
  await expect(cards(ana)).toHaveCount(11);
});
