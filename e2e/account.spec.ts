/*
 * Takes people through their own accounts: correcting the profile, activating, silencing
 * notifications, changing or resetting the password, and deleting. What a page shows is compared
 * with what the server has stored, read through service.as. Some tests hold back or abort the
 * answer with the profile, so that typing and loading overlap in a known order. Others use a
 * second phone or a second tab to tell apart what ends one session and what ends them all.
 */
import { Page, Route } from '@playwright/test';
import {
  attach,
  AURORA,
  expect,
  logIn,
  loseAnswer,
  mailedLink,
  onTop,
  PASSWORD,
  Person,
  press,
  skipWelcome,
  tap,
  test,
  tile,
  VILA,
} from './kit';

/**
 * Exact, since "Nova senha" would otherwise also match "Confirmar nova senha". The last one is
 * taken because a page beneath may have a field of the same name.
 */
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true }).last();

async function openProfile(page: Page): Promise<void> {
  // Begins to wait before the click, or a quick answer would be missed. Once this returns, the
  // record has arrived and can't overwrite what the test types next.
  const reloaded = page.waitForResponse(/users\/me\?/);
  await page.locator('settings-page').getByText('Meus dados').click();
  await reloaded;
  await expect(page.locator('user-page')).toBeVisible();
}

test('a resident corrects the profile, and it stays so', async ({ signIn, service }) => {
  // Kept to see at the end that the picture has been replaced.
  const before = (await service.as('bruno', 'GET', 'users/me')) as { picture: string };
  const page = await signIn('bruno');
  await page.getByRole('button', { name: 'Configurações' }).click();
  // The home page has a tile of that name, too.
  await expect(page.locator('settings-page')).toBeVisible();
  // The handler merely hands over the route, so the request hangs until the test continues it.
  // Until then the form is used without its record.
  const record = new Promise<Route>((resolve) => void page.route('**/users/me?**', resolve, { times: 1 }));
  const reloaded = page.waitForResponse(/users\/me\?/);
  await tap(page, 'Meus dados');
  await field(page, 'Profissão:').fill('Marceneiro');
  await page.locator('user-page app-date-field').click();
  const days = onTop(page).locator('ion-picker-column').first();
  await expect(days).toBeVisible();
  // Let go while the date picker is open and the occupation is typed: neither may be lost when the
  // record comes in.
  await (await record).continue();
  await reloaded;
  // Only the day is picked. The year and month of the 1986-05-07 expected below have to come from
  // the stored date.
  await days.getByText('07', { exact: true }).click();
  await press(page, 'Selecionar');

  await field(page, 'Nome').fill('Bo');
  // Eleven equal digits satisfy the sums of a CPF: for the first check digit, 54 × 10 leaves 1
  // when divided by 11. So they have to be refused by a rule of their own.
  await field(page, 'CPF').fill('11111111111');
  await field(page, 'Telefone 2').fill('413322');
  await press(page, 'Salvar');
  for (const line of ['* Nome inválido', '* CPF inválido', '* Telefone inválido']) await expect(page.getByText(line)).toBeVisible();

  await field(page, 'Nome').fill('Benício');
  await field(page, 'CPF').fill('52998224725');
  await field(page, 'Telefone 2').fill('4133224455');
  // The punctuation belongs to the display: the server is later expected to hold the bare digits
  // 4133224455.
  await expect(field(page, 'CPF')).toHaveValue('529.982.247-25');
  await expect(field(page, 'Telefone 2')).toHaveValue('(41) 3322-4455');

  // Named and typed as a JPEG, but the content is plain text, so it fails when it is opened as an
  // image.
  await attach(page, 'Alterar imagem', { name: 'rosto.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('broken') });
  await expect(page.getByText('Não foi possível abrir esta imagem. Escolha outra.')).toBeVisible();
  await press(page, 'Ok');
  const uploaded = page.waitForResponse(/files\/upload/);
  await attach(page, 'Alterar imagem', 'src/assets/img/logo.png');
  // Saving waits for the upload, as the profile is to refer to the new picture.
  await uploaded;
  await expect(page.locator('user-page').getByLabel('Ver imagem')).toBeVisible();
  await press(page, 'Salvar');
  await expect(page.getByText('Dados atualizados')).toBeVisible();
  await expect(page.locator('settings-page').getByText('Benício Carvalho')).toBeVisible();

  const after = (await service.as('bruno', 'GET', 'users/me')) as typeof before & {
    birthDate: string;
    phones: string[];
    occupation: string;
  };
  expect(after.birthDate, 'picked while the record arrived').toBe('1986-05-07');
  expect(after.phones[1]).toBe('4133224455');
  expect(after.occupation, 'typed before the record arrived').toBe('Marceneiro');
  expect(after.picture).not.toEqual(before.picture);
});

test('a profile that can’t be read closes, but not under what somebody is typing', async ({ signIn }) => {
  const page = await signIn('bruno');
  await page.getByRole('button', { name: 'Configurações' }).click();
  // The first round types nothing, and the page has to close. The second types an occupation, and
  // the page has to stay with it.
  for (const typed of ['', 'Marceneiro']) {
    // Playwright asks the latest handler first, so the second round gets its own request and not
    // the promise settled in the first.
    const record = new Promise<Route>((resolve) => void page.route('**/users/me?**', resolve));
    await page.locator('settings-page').getByText('Meus dados').click();
    if (typed) await field(page, 'Profissão:').fill(typed);
    await (await record).abort();
    await press(page, 'Ok');
    await expect(page.locator('user-page')).toHaveCount(typed ? 1 : 0);
  }
  await expect(field(page, 'Profissão:')).toHaveValue('Marceneiro');
});

test('a new member activates the account and silences a kind of notification', async ({ signIn, service }) => {
  const email = 'rita@moradix.test';
  // The cast lets service.as take somebody who isn't among the known people. It can work only once
  // her account has been created below.
  const rita = 'rita' as Person;
  const { _id } = (await service.as('nina', 'POST', 'users/', { email, login: email, password: PASSWORD, signupStep: 1 })) as {
    _id: string;
  };
  await service.as(rita, 'PUT', `users/${_id}`, {
    firstName: 'Rita',
    lastName: 'Prado',
    birthDate: '1990-03-01',
    phones: ['11981234567'],
    ids: [{ type: 'CPF', number: '52998224725' }],
  });
  // Joins the condo but no unit, which is why the app asks for one after she signs in.
  await service.as(rita, 'PUT', `condos/${VILA}/users/${_id}`, {});

  const page = await signIn({ email, password: PASSWORD });
  // Without a unit, a resident is asked for one first.
  await page.locator('residence-page').getByRole('button', { name: 'Voltar' }).click();
  await page.getByRole('button', { name: 'Configurações' }).click();
  await openProfile(page);
  await page.getByText('clique aqui').click();
  await expect(page.getByText('E-mail enviado com sucesso!')).toBeVisible();
  await press(page, 'Ok');
  // The note goes as soon as the mail is sent, before the account is active. So the profile is
  // opened again after the activation, to see it gone from a fresh record too.
  await expect(page.getByText('Você ainda não confirmou seu e-mail.')).toBeHidden();
  await press(page, 'Fechar');

  const link = await mailedLink(service, email);
  const mail = await page.context().newPage();
  await mail.goto(link);
  await mail.getByRole('button', { name: 'Ativar minha conta' }).click();
  await expect(mail.getByText('Sua conta está ativa')).toBeVisible();
  await mail.close();
  // fetch follows redirects, so its url is where a used link ends: the start of the app.
  expect((await fetch(link)).url, 'the same link again').toBe(`${service.url}/`);
  await openProfile(page);
  await expect(page.getByText('Você ainda não confirmou seu e-mail.')).toBeHidden();
  await press(page, 'Fechar');

  const newResident = page.getByRole('switch', { name: 'Novo morador no(a) vila' });
  await page.getByText('Celular').click();
  await newResident.click();
  await press(page, 'Salvar');
  await expect(page.getByText('Configurações atualizadas')).toBeVisible();
  // Opened again after saving, so the switch is seen as the app now has it.
  await page.getByText('Celular').click();
  await expect(newResident).not.toBeChecked();
  const { params } = (await service.as(rita, 'GET', 'users/me')) as { params: { notifications: Record<string, unknown> } };
  // The switch for the phone alone was touched, but the entry is stored with both ways.
  expect(params.notifications['USER-NEW-CONDO-USER']).toEqual({ push: false, email: false });
});

test('whoever changes the password stays signed in, here alone, and a deleted account is gone', async ({ signIn, service }) => {
  const email = 'bruno@moradix.test';
  const otherPhone = await signIn('bruno');
  const page = await signIn('bruno');
  // A tab in the same context shares the browser's storage, while otherPhone has a session of its
  // own.
  const otherTab = await page.context().newPage();
  await otherTab.goto(service.url);
  await page.bringToFront();
  await page.getByRole('button', { name: 'Configurações' }).click();
  await openProfile(page);
  await press(page, 'Alterar senha');
  await press(page, 'Alterar');
  for (const line of ['* Senha atual é obrigatória', '* Nova senha é obrigatória', '* Confirmação de senha é obrigatória']) {
    await expect(page.getByText(line)).toBeVisible();
  }
  await field(page, 'Senha atual').fill('errada');
  // The confirmation goes in first and matches nothing yet. When the new password is completed
  // afterwards, the mismatch has to clear, though the confirmation itself isn't touched again.
  await field(page, 'Confirmar nova senha').fill('senha nova');
  await field(page, 'Nova senha').fill('senha');
  await expect(page.getByText('* Confirmação não confere com a nova senha')).toBeVisible();
  await field(page, 'Nova senha').fill('senha nova');
  await press(page, 'Alterar');
  await expect(page.getByText('A senha atual fornecida está incorreta.')).toBeVisible();
  await press(page, 'OK');
  await field(page, 'Senha atual').fill(PASSWORD);
  await press(page, 'Alterar');
  await expect(page.getByText('Senha alterada com sucesso!')).toBeVisible();
  await expect(page.locator('change-password-page')).toHaveCount(0);
  await expect(otherPhone.getByText('Sessão encerrada')).toBeVisible();
  // The login page lies behind the message, where a search by role passes over it unless hidden
  // elements are included.
  await expect(otherPhone.getByRole('button', { name: 'Entrar', includeHidden: true })).toBeVisible();
  await press(page, 'Alterar senha');
  for (const [name, text] of [
    ['Senha atual', 'senha nova'],
    ['Nova senha', 'outra senha'],
    ['Confirmar nova senha', 'outra senha'],
  ]) {
    await field(page, name!).fill(text!);
  }
  await page.route('**/me/password', loseAnswer, { times: 1 });
  await press(page, 'Alterar');
  // The form has to close although the answer was lost: the password has been changed by then.
  await expect(page.locator('change-password-page')).toHaveCount(0);
  // Saving the profile shows that this session still works after the second change.
  await press(page, 'Salvar');
  await expect(page.getByText('Dados atualizados')).toBeVisible();
  await expect(tile(otherTab, 'Ocorrências'), 'one browser, one sign-in').toBeVisible();
  await page.reload();

  await openProfile(page);
  await press(page, 'Excluir conta');
  const yes = page.getByRole('button', { name: 'Sim' });
  await expect(yes).toBeDisabled();
  // The space at the end is deliberate: it must not keep the button disabled.
  await page.getByPlaceholder('Confirme antes de excluir').fill('Excluir meus dados ');
  await yes.click();
  // The pattern ends at "me", so loading the profile with its query isn't touched. Of the rest,
  // only the deletion loses its answer.
  await page.route(/users\/me$/, (route) => (route.request().method() === 'DELETE' ? loseAnswer(route) : route.continue()));
  await press(page, 'Eu tenho certeza');
  // Even without an answer the app has to treat the account as gone, sign out the other tab as
  // well and show no error.
  await expect(page.locator('user-page')).toHaveCount(0);
  await expect(otherTab.locator('page-login')).toBeVisible();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  // This was the valid password until the deletion, so the refusal is due to the missing account.
  await logIn(page, email, 'outra senha');
  await expect(page.getByText('Email e/ou senha inválidos')).toBeVisible();

  const members = (await service.as('ana', 'GET', `condos/${AURORA}/users`)) as { firstName: string }[];
  const names = members.map(({ firstName }) => firstName);
  // Carla proves that the list has members in it. Without her, an empty answer would also lack
  // Bruno.
  expect(names).toContain('Carla');
  expect(names).not.toContain('Bruno');
});

test('a forgotten password is replaced by a link that works once', async ({ newPhone, service }) => {
  const email = 'carla@moradix.test';
  const page = await newPhone();
  await skipWelcome(page);
  await field(page, 'E-mail').fill(email);
  await press(page, 'Recuperar senha');
  await press(page, 'Resetar');
  await press(page, 'Fechar');

  const link = await mailedLink(service, email);
  const choose = async (password: string, confirmation: string) => {
    await field(page, 'Confirmação da nova senha').fill(confirmation);
    await field(page, 'Nova senha').fill(password);
    await press(page, 'Alterar');
  };
  await page.goto(link);
  // A reload before the password is set must not use up the link.
  await page.reload();
  await choose('nova', 'novas');
  // One message at each of the two fields.
  await expect(page.getByText('* As senhas devem ser iguais!')).toHaveCount(2);
  await choose('nova', 'nova');
  await expect(page.getByText('Sua senha foi alterada com sucesso. Faça login utilizando-a')).toBeVisible();
  await press(page, 'OK');
  await logIn(page, email, 'nova');
  await expect(page.locator('page-login')).toBeHidden();

  await page.goto(link);
  await expect(page.getByText('Residencial Aurora').first(), 'a used link opens the app').toBeVisible();
  // Puts the query of the used link on the app's own address, which shows the form again. The
  // refusal then has to come when the new password is sent.
  await page.goto(`${service.url}/${new URL(link).search}`);
  await choose('outra', 'outra');
  await expect(page.getByText('Não foi possível alterar sua senha, tente novamente.')).toBeVisible();
});
