/*
 * Supplies the demo's frequently asked questions for one condo and a list of partner businesses
 * that belongs to no condo. The questions are stored at once, while the partners wait until a logo
 * has been made for each.
 */
import { faqs } from '../resources/faqs';
import { partners } from '../resources/partners';
import { portrait } from './pictures';

/**
 * A \n in an answer starts a new line in the stored text.
 */
const QUESTIONS: [question: string, answer: string][] = [
  ['Qual é o horário da piscina?', 'De terça a domingo, das 8h às 22h.\nÀs segundas-feiras ela fica fechada para limpeza.'],
  ['Como reservo o salão de festas?', 'Pelo aplicativo. A reserva vale depois da aprovação da administração.'],
  [
    'Onde descarto óleo de cozinha e pilhas?',
    'Há coletores ao lado do bicicletário, no subsolo.\nOutros pontos de coleta da cidade: https://www.curitiba.pr.gov.br',
  ],
  ['Posso fazer obras no apartamento?', 'De segunda a sexta, das 9h às 17h. Reformas que mexem em paredes precisam antes de um laudo.'],
];

export function seedFaqs(condo: string, createdBy: string): void {
  for (const [question, answer] of QUESTIONS) faqs.insert({ condo, createdBy, question, answer });
}

/**
 * Two partners share order 2, so that number alone does not settle which of them comes first.
 */
const PARTNERS: Parameters<typeof partners.insert>[0][] = [
  {
    name: 'Padaria Flor de Trigo',
    tags: ['Padaria', 'Café da manhã', 'Entrega'],
    url: 'https://flordetrigo.example',
    description: 'Pães de fermentação natural, assados de hora em hora.\nMoradores têm 10% de desconto no café da manhã.',
    emails: ['pedidos@flordetrigo.example'],
    phones: ['08007654321', '41991234567'],
    openContacts: true,
    order: 1,
  },
  {
    name: 'Chaveiro Sete Voltas',
    tags: ['Chaveiro', '24 horas'],
    url: 'https://setevoltas.example',
    description: 'Abertura de portas, cópias e troca de fechaduras, de dia e de noite.',
    emails: ['atendimento@setevoltas.example'],
    phones: ['4133334455', '41998765432'],
    order: 2,
  },
  {
    name: 'Casa Limpa Diaristas',
    tags: ['Limpeza'],
    url: 'https://casalimpa.example',
    description: 'Diaristas com referências, por hora ou por dia.',
    emails: ['ola@casalimpa.example', 'agenda@casalimpa.example'],
    phones: ['41987651234'],
    order: 2,
  },
];

export async function seedPartners(): Promise<void> {
  // All logos are ready before the first partner is stored, so the partners go in as listed, and a
  // logo that fails leaves none of them inserted. The ids of logos match PARTNERS by index.
  const logos = await Promise.all(PARTNERS.map(({ name }, index) => portrait(name!, index + 3)));
  // The logo is a full address built from the file's key, unlike the pictures of people, which are
  // linked by _id. It is tied to the host written here. Spreading into a new object leaves
  // PARTNERS as it is.
  PARTNERS.forEach((partner, index) => partners.insert({ ...partner, logo: `http://localhost/files/${logos[index]!.key}` }));
}
