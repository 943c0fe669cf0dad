import { documentsPage } from '../../../assets/i18n/pt.json';

export interface DocumentFolder {
  label: string;
  /** The tag of the documents that belong to the folder. */
  value: string;
}

/** The tag of each folder, by the name that its translation has. */
const TAGS: Record<keyof typeof documentsPage.documentTypes, string> = {
  accountability: 'prestacao_contas',
  ata: 'ata',
  avcb: 'avcb',
  balanceSheets: 'balancetes',
  budgets: 'orcamentos',
  bylaws: 'regimento_interno',
  civilCode: 'codigo_civil',
  contracts: 'contratos',
  convention: 'convencao',
  insurance: 'seguros',
  manuals: 'manuais',
  monthlyFolder: 'pasta_mensal',
  notices: 'editais',
  notifications: 'notificacoes',
  other: 'outros',
  plantsAndProjects: 'plantas_e_projetos',
  several: 'diversos',
  spda: 'spda',
};

export const FOLDERS: readonly DocumentFolder[] = Object.entries(documentsPage.documentTypes)
  .map(([name, label]) => ({ label, value: TAGS[name as keyof typeof TAGS] }))
  .sort((a, b) => a.label.localeCompare(b.label, 'pt'));
