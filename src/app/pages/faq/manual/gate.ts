/*
 * Builds the sixteen questions for those who work at the gate: parcels, notices to residents,
 * released visits, entries and exits, and the register of visitors. The condo's words are filled
 * into fixed texts first; a last step then gives the whole batch one role. `FaqPage` lists the
 * resulting section only for staff. The questions follow the course of the work: a parcel is
 * registered before it's handed over, a released visitor comes before one who wasn't, and an entry
 * before an exit.
 */
import { FaqQuestion } from '@app/models/faq';
import { answer, list, picture, Words } from './writing';

/**
 * One role for the whole section, set at the end and not question by question. `findQuestions`
 * adds it to what it searches, so 'porteiros' finds all sixteen, and 'sindico' does as well,
 * because a part of a word is enough. A word of the role therefore narrows nothing within this
 * section: 'porteiros lupa' gives the same gate questions as 'lupa' alone.
 */
const STAFF = 'Porteiros, síndicos e administradores';

/**
 * The list is built without roles, then `map` makes each question anew from its title and content
 * with `STAFF`. A role given to a single question in the list would be lost, as only those two
 * fields are carried over. `resident` and `residents` go into sentences, `RESIDENCES` into the
 * name of a menu entry: 'morador' and 'casas' give 'Como aviso um morador' and 'MINHAS CASAS'.
 * 'Residência' elsewhere is fixed text, whatever the condo calls its homes. Number and order stay
 * the same, and manual.spec expects 16.
 */
export const gate = ({ resident, residents, RESIDENCES }: Words): FaqQuestion[] =>
  [
    new FaqQuestion(
      'Como registro uma encomenda?',
      answer(
        '1. Em PORTARIA, toque em ENCOMENDAS e no botão +.',
        '2. Em ENVIAR AVISO PARA, toque em SELECIONAR e escolha a residência.',
        picture('nova-encomenda'),
        '3. Se quiser, leia o código de rastreio com a câmera e adicione uma foto.',
        `4. Toque em CRIAR. Os ${residents} da residência recebem uma notificação.`,
      ),
    ),
    new FaqQuestion(
      'Como entrego uma encomenda?',
      answer(
        '1. Em ENCOMENDAS, procure a encomenda e toque em ENCERRAR.',
        '2. Escreva quem retirou, colha a assinatura se precisar e toque em CONFIRMAR.',
        picture('entregar-encomenda'),
        `Mais rápido: toque em QR CODE e mostre o código. O ${resident} lê o código com o aplicativo dele, e a encomenda é encerrada.`,
        picture('encomenda-qr-code'),
      ),
    ),
    new FaqQuestion(
      'Como corrijo uma encomenda já registrada?',
      answer(
        '1. Em ENCOMENDAS, toque na seta ao lado da encomenda e em EDITAR.',
        picture('editar-encomenda'),
        '2. Corrija os dados e toque em SALVAR. Uma encomenda já entregue não muda mais.',
      ),
    ),
    new FaqQuestion(
      `Como aviso um ${resident} sobre barulho ou outro problema?`,
      answer(
        '1. Em PORTARIA, toque em PORTARIA e no botão +.',
        '2. Escolha o tipo do aviso. O texto já vem pronto, e você pode mudá-lo.',
        picture('novo-aviso'),
        '3. Em ENVIAR AVISO PARA, escolha a residência e toque em CRIAR.',
        `Os ${residents} da residência recebem uma notificação e podem responder por mensagem.`,
      ),
    ),
    new FaqQuestion(
      'Como encerro um aviso da portaria?',
      answer(
        '1. Em PORTARIA, toque em PORTARIA e no aviso.',
        '2. Toque em FECHAR, escreva o que foi resolvido e toque em CONFIRMAR.',
        picture('encerrar-aviso'),
      ),
    ),
    new FaqQuestion(
      'Como encontro uma ocorrência antiga da portaria?',
      answer(
        '1. Em PORTARIA, toque em PORTARIA e na lupa, no alto da tela.',
        '2. Escolha o que você procura e toque em FILTRAR.',
        picture('filtrar-portaria'),
      ),
    ),
    new FaqQuestion(
      `Como vejo as visitas que os ${residents} liberaram?`,
      answer(
        'Em PORTARIA, toque em LIBERAÇÃO DE VISITANTES.',
        picture('liberacoes'),
        list('Cada liberação mostra:', 'quem liberou e quem vem', 'os dias e os horários permitidos', 'se é preciso interfonar'),
        `Quando um ${resident} cria uma liberação, a portaria recebe uma notificação.`,
      ),
    ),
    new FaqQuestion(
      `Como registro a entrada do visitante de um ${resident}?`,
      answer(
        '1. Em LIBERAÇÃO DE VISITANTES, toque no nome do visitante e em CRIAR ACESSO.',
        picture('criar-acesso'),
        '2. Confira os dados e, se ele veio de carro, adicione o veículo.',
        '3. Toque em ENTRADA.',
        `O ${resident} vê a visita em MINHAS ${RESIDENCES}, em ACESSOS DE VISITANTES.`,
      ),
    ),
    new FaqQuestion(
      'Como registro a entrada de quem não foi liberado?',
      answer(
        '1. Em PORTARIA, toque em ACESSOS e no botão +.',
        '2. Toque em SELECIONAR VISITANTE. Na primeira visita, toque em CADASTRAR NOVO VISITANTE.',
        '3. Escolha a residência e o tipo do acesso. Quem já veio traz a residência da última visita.',
        '4. Em LIBERADO POR, escolha quem autorizou.',
        picture('novo-acesso'),
        '5. Toque em ENTRADA.',
      ),
    ),
    new FaqQuestion(
      'Como registro a saída de um visitante?',
      answer(
        '1. Em PORTARIA, toque em ACESSOS e no botão +.',
        '2. Toque em SELECIONAR VISITANTE e escolha a pessoa.\n3. Toque em SAÍDA.',
        picture('registrar-saida'),
      ),
    ),
    new FaqQuestion(
      'Como encontro um acesso de outro dia?',
      answer(
        '1. Em PORTARIA, toque em ACESSOS e no funil, no alto da tela.',
        '2. Escolha a data inicial e a data final.',
        picture('filtrar-acessos'),
      ),
    ),
    new FaqQuestion(
      'Como cadastro um visitante?',
      answer(
        '1. Em PORTARIA, toque em VISITANTES e no botão +.',
        '2. Preencha o nome e o tipo do visitante. A foto, o documento e o veículo são opcionais.',
        picture('novo-visitante'),
        '3. Toque em CRIAR.',
      ),
    ),
    new FaqQuestion(
      'Como encontro um visitante no cadastro?',
      answer(
        '1. Em PORTARIA, toque em VISITANTES e na lupa, no alto da tela.',
        '2. Digite o nome, o telefone ou o documento.',
        picture('buscar-visitante'),
      ),
    ),
    new FaqQuestion(
      'Como corrijo o cadastro de um visitante?',
      answer(
        '1. Em VISITANTES, toque na pessoa e em EDITAR VISITANTE.',
        picture('editar-visitante'),
        '2. Corrija os dados e toque em SALVAR.',
      ),
    ),
    new FaqQuestion(
      'Como vejo o telefone ou o documento completo de um visitante?',
      answer(
        'Esses dados aparecem em parte, com asteriscos, para proteger as pessoas.',
        '1. Em VISITANTES, toque na pessoa e em EDITAR VISITANTE.\n2. Toque no lápis ao lado do dado.',
        picture('mostrar-telefone'),
        'Se era só para ver, volte sem salvar.',
      ),
    ),
    new FaqQuestion(
      'Como excluo um visitante do cadastro?',
      answer(
        '1. Em VISITANTES, toque na pessoa e em EXCLUIR VISITANTE.',
        picture('excluir-visitante'),
        '2. Confirme com SIM. Os acessos já registrados continuam no histórico.',
      ),
    ),
  ].map(({ title, content }) => new FaqQuestion(title, content, STAFF));
