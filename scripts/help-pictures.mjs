/**
 * Takes the manual's pictures: real screens of the built app with the demonstration data, small enough for a phone line.
 * Run it by hand whenever a screen has changed:
 *   node scripts/help-pictures.mjs [name of a picture ...]
 * It tells which screens it hasn't found, and then fails.
 */
import { mkdirSync, readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import { build } from './lib/build.mjs';
import { PICTURES, shownPictures } from './lib/manual-pictures.mjs';
import { install } from './lib/run.mjs';

/**
 * Each value does two jobs: it opens the ways below, where `takeAll` compares it to share out the
 * pictures, and it is the part before the @ in that person's sign-in.
 */
const [ANA, BRUNO, CAIO, CARLA] = ['ana', 'bruno', 'caio', 'carla'];

/** Whether the booking that waits for its approval, six days from now, is of this month. */
const isSoon = new Date(Date.now() + 6 * 86_400_000).getMonth() === new Date().getMonth();

/**
 * The way to each screen: who signs in, then what they tap, by its text or name. What they would tap next, after "→", is
 * only marked. `{ 'Field': 'text' }` types, and "Text > Button" means the first such button after that text.
 */
const WAYS = {
  menu: [BRUNO],
  'menu-administracao': [ANA],
  'ver-detalhes': [BRUNO, 'Residencial Aurora', '→ Ver detalhes'],

  'minhas-unidades': [BRUNO, 'Minhas unidades', '→ Proprietário:'],
  'adicionar-unidade': [BRUNO, 'Minhas unidades', 'Opções', '→ Adicionar unidade'],
  'selecionar-unidade': [BRUNO, 'Minhas unidades', 'Opções', 'Adicionar unidade', '→ Selecionar'],
  tipo: [ANA, 'Condomínio', '→ Tipo, Apartamentos'],
  convidar: [CARLA, 'Minhas unidades', '→ Convidar'],
  'remover-morador': [ANA, 'Minhas unidades', 'Bruno Carvalho', '→ Remover'],
  'alterar-proprietario': [CARLA, 'Minhas unidades', '→ Alterar'],
  'criar-unidade': [ANA, 'Unidades', 'Adicionar', '→ Criar um(a) unidade'],
  'buscar-unidade': [ANA, 'Unidades', { 'Busque por unidade': '202' }, '→ Busque por unidade'],
  'adicionar-morador': [ANA, 'Unidades', '202B', '→ Adicionar'],
  'definir-proprietario': [ANA, 'Unidades', '101A', 'Bruno Carvalho', '→ Definir como proprietário'],
  'esvaziar-unidade': [ANA, 'Unidades', '202B', 'Mais opções', '→ Esvaziar unidade'],
  'configurar-unidade': [ANA, 'Unidades', '202B', 'Configuração', '→ Salvar'],

  ocorrencias: [BRUNO, 'Ocorrências', '→ Criar ocorrência'],
  'nova-ocorrencia': [BRUNO, 'Ocorrências', 'Criar ocorrência', '→ Unidade'],
  'editar-ocorrencia': [BRUNO, 'Ocorrências', 'Opções', '→ Editar'],
  'liberar-visitante': [BRUNO, 'Liberação de visitantes', 'Criar liberação', '→ Adicionar'],
  comentar: [BRUNO, 'Avisos', '→ 2 Comentários'],
  votar: [BRUNO, 'Enquetes', '→ Areia e terracota'],
  'criar-aviso': [ANA, 'Criar aviso', '→ Criar'],
  'criar-enquete': [ANA, 'Criar enquete', '→ Adicione uma alternativa'],
  'bloquear-comentarios': [ANA, 'Avisos', 'Opções', '→ Bloquear comentários'],
  'desligar-funcoes': [ANA, 'Condomínio', 'Configurações', '→ Liberação de visitantes'],

  'escolher-espaco': [BRUNO, 'Reservas', 'Nova reserva', '→ Salão de Festas > Reservar'],
  'escolher-dia': [BRUNO, 'Reservas', 'Nova reserva', 'Salão de Festas > Reservar', 'Próximo mês'],
  'cancelar-reserva': [BRUNO, 'Reservas', 'Opções: Churrasqueira', '→ Cancelar reserva'],
  'aprovar-reserva': [
    ANA,
    'Controle de Reservas',
    'Próximo mês',
    ...(isSoon ? ['Mês anterior'] : []),
    'Filtrar',
    'Salão de Festas',
    '→ Aprovar reserva',
  ],
  'criar-local': [ANA, 'Locais de Reserva', 'Criar local', '→ Nome do local'],
  'editar-local': [ANA, 'Locais de Reserva', 'Disponível', '→ Editar'],

  pastas: [BRUNO, 'Documentos', '→ Ata'],
  'enviar-documento': [ANA, 'Documentos', 'Ata', '→ Enviar documento'],
  'apagar-documento': [ANA, 'Documentos', 'Ata', '→ Apagar Ata da assembleia de eleição.pdf'],

  classificados: [BRUNO, 'Classificados', '→ Criar anúncio'],
  'criar-anuncio': [BRUNO, 'Classificados', 'Criar anúncio', '→ Criar'],
  'editar-anuncio': [CARLA, 'Classificados', 'Mais opções', 'Meus anúncios', 'Caixa de transporte para gatos', '→ Editar anúncio'],
  'remover-anuncio': [CARLA, 'Classificados', 'Mais opções', 'Meus anúncios', 'Caixa de transporte para gatos', '→ Remover anúncio'],

  'criar-conta': [ANA, 'Financeiro', 'Contas do(a) condomínio', 'Criar conta', '→ Criar'],
  transacoes: [BRUNO, 'Financeiro', 'Transações', '→ Mês anterior'],
  recebimento: [ANA, 'Financeiro', 'Transações', 'Criar transação', 'Recebimento', '→ Recebimento'],
  despesa: [ANA, 'Financeiro', 'Transações', 'Criar transação', '→ Pago a:'],
  'marcar-como-paga': [ANA, 'Financeiro', 'Transações', 'Multas e juros', '→ Marcar como paga'],
  'gerar-pdf': [ANA, 'Financeiro', 'Transações', 'Opções', '→ Gerar PDF'],
  'detalhes-da-transacao': [BRUNO, 'Financeiro', 'Transações', 'Luz do Sul - Energia elétrica'],
  'resumo-financeiro': [BRUNO, 'Financeiro', 'Resumo financeiro'],
  relatorio: [ANA, 'Financeiro', 'Relatórios', '→ Gerar relatório'],
  fornecedores: [ANA, 'Financeiro', 'Fornecedores', '→ Novo fornecedor'],

  'nova-encomenda': [CAIO, 'Encomendas', 'Nova encomenda', '→ Selecionar'],
  'entregar-encomenda': [CAIO, 'Encomendas', 'Encerrar', '→ Confirmar'],
  'encomenda-qr-code': [CAIO, 'Encomendas', 'QR Code'],
  'editar-encomenda': [CAIO, 'Encomendas', 'Opções', '→ Editar'],
  'novo-aviso': [CAIO, 'Portaria', 'Novo aviso', '→ Tipo*'],
  'encerrar-aviso': [CAIO, 'Portaria', 'Excesso de barulho após às 22h', '→ Fechar'],
  'filtrar-portaria': [CAIO, 'Portaria', 'Filtrar', '→ Limpar > Filtrar'],
  liberacoes: [CAIO, 'Liberação de visitantes'],
  'criar-acesso': [CAIO, 'Liberação de visitantes', 'Joaquim Peixoto', '→ Criar acesso'],
  'novo-acesso': [CAIO, 'Acessos', 'Novo acesso', '→ Entrada'],
  'registrar-saida': [CAIO, 'Acessos', 'Novo acesso', '→ Saída'],
  'filtrar-acessos': [CAIO, 'Acessos', 'Filtrar', '→ Data inicial'],
  'novo-visitante': [CAIO, 'Visitantes', 'Novo visitante', '→ Criar'],
  'buscar-visitante': [CAIO, 'Visitantes', 'Pesquisar'],
  'editar-visitante': [CAIO, 'Visitantes', 'Alice Barbosa - Visitante', '→ Editar visitante'],
  'mostrar-telefone': [CAIO, 'Visitantes', 'Alice Barbosa - Visitante', 'Editar visitante', '→ Editar telefone'],
  'excluir-visitante': [CAIO, 'Visitantes', 'Alice Barbosa - Visitante', '→ Excluir visitante'],
};

/**
 * Names given on the command line replace the manual's whole list. They are not checked here: one
 * without a way is reported at the end. One that has a way but isn't shown in the manual is taken,
 * then removed again by the clean-up.
 */
const wanted = process.argv.slice(2).length ? process.argv.slice(2) : shownPictures;

// The build runs `esbuild` and `ng` out of `node_modules`, so the packages have to be in place
// before it.
install();
await build();
/**
 * Loaded only now, because a static import would be evaluated before the install and the build had
 * run.
 */
const { close, newPhone, signIn, startService } = await import('./bench/kit.mjs');

/**
 * The page that isn't hidden, and whatever can lie over it. `find` searches only the last of these
 * in the document, so an open dialog that comes after the page is searched instead of it.
 */
const TOP = 'ion-nav > .ion-page:not(.ion-page-hidden), ion-modal, ion-action-sheet, ion-alert, ion-popover';

/** What bears that name on top: a tile of the home page, a button, a field, or else a text. */
async function find(page, name) {
  // A locator is looked up anew at each use, so this follows along when a dialog opens or closes
  // during the wait.
  const top = page.locator(TOP).last();
  // "Salão de Festas > Reservar" gives the text "Salão de Festas" and the button "Reservar". A
  // name without " > " leaves `button` undefined and goes on to the general search.
  const [before, button] = name.split(' > ');
  if (button) {
    // The `following` axis takes the buttons that come later in the document, however they are
    // nested. A "Reservar" that belongs to a space further up is therefore passed over.
    const buttons = top.getByText(before, { exact: true }).first().locator('xpath=following::ion-button');
    const found = buttons.filter({ hasText: button }).first();
    await found.waitFor();
    return found;
  }
  // The order is the preference: when a tile and a plain text bear the same name, the tile wins.
  // Names must match in full, and hidden elements don't count.
  const kinds = [
    top.locator('.tiles').getByText(name, { exact: true }),
    ...['button', 'textbox', 'searchbox'].map((role) => top.getByRole(role, { name, exact: true })),
    top.getByText(name, { exact: true }),
  ].map((kind) => kind.filter({ visible: true }));
  // Waits for all kinds at once. Waiting for them one by one would spend a whole timeout on each
  // kind that the screen doesn't have.
  await kinds
    .reduce((one, other) => one.or(other))
    .first()
    .waitFor();
  // `count` doesn't wait, so it tells the kinds apart only after the wait above has seen one of
  // them.
  for (const kind of kinds) if (await kind.count()) return kind.first();
}

/** Draws a frame around an element, or around the button or field that a text belongs to. */
const mark = (element) =>
  element.evaluate((text) => {
    // `closest` begins with the element itself and climbs from there. A text outside any of these
    // controls gets the frame around itself.
    const { x, y, width, height } = (text.closest('button, ion-item, ion-select, ion-input, ion-toggle') ?? text).getBoundingClientRect();
    const frame = document.body.appendChild(document.createElement('div'));
    // The frame stands 5 pixels off on each side: an element at x 20 that is 100 wide gets one at
    // 15 that is 110 wide. Both the measured place and `fixed` refer to the window, so the frame
    // wouldn't move along with later scrolling.
    frame.style.cssText = `position:fixed;z-index:2147483647;left:${x - 5}px;top:${y - 5}px;width:${width + 10}px;height:${height + 10}px;box-sizing:border-box;border:4px solid #e8590c;border-radius:14px;pointer-events:none`;
  });

/** Walks from the home page to the screen. Fails with the step that leads nowhere. */
async function walk(page, steps) {
  for (const step of steps) {
    // Gives the last tap time to change the screen, as `find` would otherwise accept a match on
    // the one that is being left.
    await page.waitForTimeout(500);
    // "→ Editar" becomes the name "Editar", which then differs from its step and so is marked, not
    // tapped. An object such as `{ 'Busque por unidade': '202' }` gives the field's name and the
    // text to type.
    const [name, text] = typeof step === 'string' ? [step.replace('→ ', '')] : Object.entries(step)[0];
    try {
      const element = await find(page, name);
      if (text) {
        await element.fill(text);
      } else if (step === name) {
        await element.click();
      } else {
        // Comes before the frame is drawn, because the frame stays where it is in the window.
        await element.scrollIntoViewIfNeeded();
        // What comes in by itself has come by then, and stands still.
        await page.waitForTimeout(1500);
        await mark(element);
      }
    } catch {
      // Stands for whatever went wrong in the step, a tap or typing included, and ends the walk
      // there.
      throw new Error(`"${name}" isn't there`);
    }
  }
}

async function take(page, url, name) {
  // A page that is reloaded goes on where it was.
  await page.goto('about:blank');
  await page.goto(url);
  // The ways begin at the home page, so its tiles have to be there before the first step.
  await page.locator('page-dashboard .tiles').first().waitFor();
  await walk(page, WAYS[name].slice(1));
  await page.waitForTimeout(500);
  // The width becomes 600 pixels and the height follows in proportion. A walk that failed has
  // thrown before this, so the picture of an earlier run stays as it was.
  await sharp(await page.screenshot())
    .resize(600)
    .webp({ quality: 60, effort: 6 })
    .toFile(join(PICTURES, `${name}.webp`));
}

/**
 * Gathers the failures of all four people's rounds and the names without a way. One entry is
 * enough to make the script fail.
 */
const missing = [];
try {
  const service = await startService('manual');
  // Ionic reads this setting from the address and changes screens without animation, so no picture
  // catches one halfway.
  const url = `${service.url}/?ionic:animated=false`;
  mkdirSync(PICTURES, { recursive: true });
  // One person's pictures share a single page and are taken one after another, while the people
  // run side by side.
  const takeAll = async (person) => {
    const names = wanted.filter((name) => WAYS[name]?.[0] === person);
    if (!names.length) return;
    const { page } = await newPhone(url, { fineness: 2 });
    page.setDefaultTimeout(15_000);
    await signIn(page, `${person}@moradix.test`);
    for (const name of names) {
      // Caught for each picture, so that one lost screen doesn't cost the others. Playwright's
      // messages run over several lines, of which the first is enough.
      await take(page, url, name).catch(({ message }) => missing.push(`${name}: ${message.split('\n')[0]}`));
    }
  };
  await Promise.all([ANA, BRUNO, CAIO, CARLA].map(takeAll));
  missing.push(...wanted.filter((name) => !WAYS[name]).map((name) => `${name}: nobody knows the way there`));
  // Removes what the manual no longer shows, even when only some pictures were asked for. Those of
  // screens that weren't found stay, as their names are still shown.
  for (const file of readdirSync(PICTURES)) if (!shownPictures.includes(file.replace('.webp', ''))) rmSync(join(PICTURES, file));
} finally {
  await close();
}
if (missing.length) {
  console.error(`Screens that were not found:\n${missing.join('\n')}`);
  process.exitCode = 1;
}
