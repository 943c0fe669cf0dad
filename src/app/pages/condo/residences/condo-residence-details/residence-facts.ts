/*
 * Turns a unit into labelled lines for display, with the labels and their order chosen by the
 * class of the unit. Missing single values and empty contact lists get different placeholder
 * texts.
 */
import { ApartmentResidence, BusinessResidence, HouseResidence, Residence } from '@app/models/residence';
import { formatCep, formatCnpj, formatPhoneToShow } from '@app/util/formatters';

const UNKNOWN = 'Não informado';
const NONE = ['Não cadastrado'];

/** A name with the lines that stand under it. */
type Fact = [name: string, lines: readonly string[]];

/** Where a unit is and, for a business, who it is. */
export function factsOf(residence: Residence): Fact[] {
  // Uses `||`, so an empty string reads as unknown just like a missing value.
  const fact = (name: string, value?: string): Fact => [name, [value || UNKNOWN]];
  const { number } = residence;
  if (residence instanceof ApartmentResidence) {
    return [fact('Número:', number), fact('Bloco:', residence.block)];
  }
  if (residence instanceof HouseResidence) {
    const { zipCode, address, block, lot } = residence;
    // The address needs both street and number: "Rua A" and "12" give "Rua A, 12", while either
    // one alone gives no line at all.
    return [
      fact('CEP:', formatCep(zipCode)),
      ['Endereço:', address && number ? [`${address}, ${number}`] : []],
      fact('Quadra:', block),
      fact('Lote:', lot),
    ];
  }
  if (residence instanceof BusinessResidence) {
    const { block, company, cnpj, phones, emails } = residence;
    return [
      fact('Número:', number),
      fact('Bloco:', block),
      fact('Empresa:', company),
      fact('CNPJ:', formatCnpj(cnpj)),
      ['Telefones:', phones.length ? phones.map(formatPhoneToShow) : NONE],
      ['Emails:', emails?.length ? emails : NONE],
    ];
  }
  // A unit of another class has no facts rather than an error.
  return [];
}
