/** The address that belongs to a postal code, in the words of the lookup service. */
export class CepAddress {
  cep?: string;
  logradouro = '';
  complemento = '';
  bairro = '';
  localidade = '';
  uf = '';
  /** The postal code does not exist. */
  erro = false;

  constructor(answer: Partial<CepAddress> = {}) {
    this.cep = answer.cep;
    this.logradouro = answer.logradouro ?? '';
    this.complemento = answer.complemento ?? '';
    this.bairro = answer.bairro ?? '';
    this.localidade = answer.localidade ?? '';
    this.uf = answer.uf ?? '';
    this.erro = Boolean(answer.erro);
  }

  /** A town with one code for all its streets has neither street nor neighbourhood here. */
  get streetAndNeighbourhood(): string {
    return [this.logradouro, this.bairro].filter(Boolean).join(', ');
  }

  hasData(): boolean {
    return Boolean(this.logradouro || this.bairro || this.localidade);
  }
}
