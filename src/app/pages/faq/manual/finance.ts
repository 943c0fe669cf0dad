/*
 * Builds the manual's ten questions on the condo's money, from accounts and transactions to
 * reports and suppliers. Called with the condo's words, it fills them into the texts and returns
 * new questions, each with a title, an answer and perhaps a role. Three have no role: those on
 * seeing the transactions, their receipts and the summary. The others, which create, change or
 * export something, carry one.
 */
import { FaqQuestion } from '@app/models/faq';
import { answer, list, picture, Words } from './writing';

/**
 * Third argument of `FaqQuestion`. It isn't a filter: `findQuestions` joins it to the title and
 * the texts, so 'sindico' also finds questions whose steps don't mention one.
 */
const MANAGERS = 'Síndico e Administradores';

/**
 * `condo` stands in running text and `CONDO` in the names of buttons, which the steps write in
 * capitals: a condo called 'vila' gets 'as contas do(a) vila' but 'CONTAS DO(A) VILA'. Some
 * strings hold two steps with a line break between them; they are one argument of `answer`, so a
 * picture between the two steps would need the string split. manual.spec expects ten questions
 * here and a text at the start of each answer.
 */
export const finance = ({ condo, CONDO, residents }: Words): FaqQuestion[] => [
  new FaqQuestion(
    `Como cadastro as contas do(a) ${condo}?`,
    answer(
      `1. Toque em FINANCEIRO e em CONTAS DO(A) ${CONDO}.`,
      '2. Toque no botão +, escreva o nome, escolha o tipo e informe o saldo inicial.',
      picture('criar-conta'),
      '3. Toque em CRIAR. O saldo passa a seguir as transações pagas.',
      `Em ${CONDO}, CONFIGURAÇÕES, você escolhe se os ${residents} também veem as finanças.`,
    ),
    MANAGERS,
  ),
  new FaqQuestion(
    `Como vejo as entradas e saídas do(a) ${condo}?`,
    answer(
      '1. Toque em FINANCEIRO e em TRANSAÇÕES.',
      '2. As setas no alto da tela mudam o mês.',
      picture('transacoes'),
      `Se FINANCEIRO não aparece no seu menu, a administração não abriu as contas aos ${residents}.\nO aplicativo não emite boletos: para pagar a taxa de ${condo} ou pedir a segunda via, fale com a administração.`,
    ),
  ),
  new FaqQuestion(
    'Como registro um recebimento?',
    answer(
      '1. Toque em FINANCEIRO, em TRANSAÇÕES e no botão +.',
      '2. Marque RECEBIMENTO e preencha o valor, a categoria, a conta e a data.',
      picture('recebimento'),
      '3. Toque em CRIAR.',
    ),
    MANAGERS,
  ),
  new FaqQuestion(
    'Como registro uma despesa?',
    answer(
      '1. Toque em FINANCEIRO, em TRANSAÇÕES e no botão +.',
      '2. Marque DESPESA e preencha o valor, a categoria, a conta e a data.\n3. Em PAGO A, escolha o fornecedor.',
      picture('despesa'),
      '4. A despesa se repete? Toque em MAIS DETALHES e escolha de quanto em quanto tempo.',
      '5. Toque em CRIAR.',
    ),
    MANAGERS,
  ),
  new FaqQuestion(
    'Como marco uma transação como paga, ou corrijo uma?',
    answer(
      '1. Toque em FINANCEIRO e em TRANSAÇÕES.',
      '2. Toque na transação e em MARCAR COMO PAGA, EDITAR TRANSAÇÃO ou EXCLUIR TRANSAÇÃO.',
      picture('marcar-como-paga'),
      'Só as transações pagas mudam o saldo da conta.',
    ),
    MANAGERS,
  ),
  new FaqQuestion(
    'Como gero um PDF das transações?',
    answer(
      '1. Toque em FINANCEIRO e em TRANSAÇÕES.\n2. Escolha o mês e, se quiser, uma só conta.',
      '3. Toque nos três pontos, no alto da tela, e em GERAR PDF.',
      picture('gerar-pdf'),
      '4. Toque em ABRIR ou em COMPARTILHAR.',
    ),
    MANAGERS,
  ),
  new FaqQuestion(
    'Como vejo os comprovantes de uma transação?',
    answer(
      '1. Toque em FINANCEIRO e em TRANSAÇÕES.',
      '2. Toque na transação. Os comprovantes estão no fim da página.',
      picture('detalhes-da-transacao'),
    ),
  ),
  new FaqQuestion(
    'Como vejo o resumo financeiro?',
    answer(
      'Toque em FINANCEIRO e em RESUMO FINANCEIRO.',
      picture('resumo-financeiro'),
      list('O resumo mostra:', 'o saldo atual de uma conta ou de todas', 'o que falta receber e pagar neste mês', 'as transações de hoje'),
    ),
  ),
  new FaqQuestion(
    'Como gero um relatório por categoria?',
    answer(
      '1. Toque em FINANCEIRO e em RELATÓRIOS.\n2. Escolha o período, a conta e o tipo.',
      '3. Marque POR CATEGORIA e toque em GERAR RELATÓRIO.',
      picture('relatorio'),
    ),
    'Síndico e administradores',
  ),
  new FaqQuestion(
    'Como cadastro um fornecedor?',
    answer(
      '1. Toque em FINANCEIRO, em FORNECEDORES e no botão +.',
      picture('fornecedores'),
      '2. Preencha os dados e toque em CRIAR. O fornecedor aparece em PAGO A, nas despesas.',
      'Para excluir um fornecedor, mantenha o dedo sobre ele.',
    ),
    'Síndico e administradores',
  ),
];
