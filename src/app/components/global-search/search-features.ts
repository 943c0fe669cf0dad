import { isManager, User } from '@app/models/user';
import { stripAccents } from '@app/util/texts';
import { Feature, featuresOf } from './features';

type Words = Partial<Record<keyof ReturnType<typeof featuresOf>, string>>;

/** What people also call the features, beside their names. */
const WORDS: Words = {
  GenerateQrcodePage: 'qr code acesso',
  QRCodeScannerPage: 'qr code acesso ler',
  VirtualKeyListPage: 'chave virtual',
  MaintenanceTicketPage: 'manutenção chamados',
  PrivatesPage: 'ocorrencias',
  AdvicesPage: 'avisos avisar',
  AccessLiberationPage: 'liberar visitante liberacao',
  DeliveriesPage: 'encomendas correios pacotes entregas',
  ClassificadosPage: 'classificados anuncios comprar vender',
  MyReservationsPage: 'reservas aprovar reservar',
  VotingsPage: 'enquetes perguntas',
  FinancialPage: 'dinheiro financeiro transação contas',
  DocumentsPage: 'documentos arquivos convencao atas regimento interno',
  CondoFaqPage: 'perguntas frequentes faq',
  LostAndFoundsPage: 'achados perdidos',
  CondoRatingLocalPage: 'avaliações avaliação',
  CamerasPage: 'cameras cftv',
  ResidencePage: 'unidades minha unidade casa apartamento',
  CondoListPage: 'meu meus condomínio condomínios',
};

const MANAGER_WORDS: Words = {
  AdviceOccurrencePage: 'avisos avisar criar adicionar',
  PrivateOccurrencePage: 'ocorrencias criar adicionar',
  VotingOccurrencePage: 'enquetes perguntas criar adicionar',
  CondoResidentsPage: 'condôminos moradores morador pessoas usuarios',
  CondoResidencesPage: 'residencias casas apartamentos',
  CondoAdminPage: 'condomínios condomínio condo',
  GateOccurrenceListPage: 'portaria barulho encomendas visitantes',
  LocalsListPage: 'reservas aprovar reservar locais',
  PartnerPage: 'parceiros parceiro',
};

const fold = (text: string): string => stripAccents(text.toLowerCase());

/**
 * The features that the person may open in the default condo and that one of the words describes, by name. An empty
 * word, as a blank at the end leaves one, describes them all.
 */
export function findFeatures(user: User, text: string): Feature[] {
  if (!user.defaultCondo) {
    return [];
  }
  const features = featuresOf(user.defaultCondo);
  const words: Words = isManager(user) ? { ...WORDS, ...MANAGER_WORDS } : WORDS;
  // The management keeps the books, whoever else may see them.
  features.FinancialPage.isOn ||= isManager(user);
  const typed = fold(text).split(' ');
  return Object.values(features)
    .filter(({ page, name, isOn }) => {
      const described = words[page as keyof Words];
      return isOn && described && typed.some((word) => fold(`${name} ${described}`).includes(word));
    })
    .sort((a, b) => (a.name < b.name ? -1 : 1));
}
