import { PhoneContact } from '@app/device/contacts';
import { CondoContact } from '@app/models/contact';
import { digitsOf, withoutCountryCode } from '@app/util/formatters';

const NOT_OPENED = 'Não foi possível abrir sua lista de contatos';

/** What is said when the phone's address book gives nothing, by the number of its failure. */
const FAILURES: Readonly<Record<number, string>> = {
  0: 'Houve um erro ao ler seus contatos, tente novamente',
  1: 'Argumentos inválidos para esta operação.',
  2: 'Excedeu o tempo limite para esta operação',
  3: NOT_OPENED,
  4: 'Não foi possível ler o armazenamento de seu dispositivo. Verifique se o funcinamento do armazenamento está funcionando.',
  5: 'Seu dispositivo não oferece suporte a esta ação',
  // Closed without a choice.
  6: '',
  20: 'Você não deu acesso a sua agenda para o Moradix. Verifique as configurações em seu dispositivo.',
};

export function importFailure(code = -1): string {
  return FAILURES[code] ?? `${NOT_OPENED}.`;
}

export function contactFromPhone({ givenName, familyName, emails, phones }: PhoneContact): CondoContact {
  return new CondoContact({
    firstName: givenName,
    lastName: familyName,
    emails,
    phones: phones.map(formattedImportedPhone).filter(Boolean),
    type: 'VISITOR',
  });
}

/** Area and number as the register keeps them: without the country, and without what stands before the area. */
export function formattedImportedPhone(phone: string): string {
  return withoutCountryCode(digitsOf(phone)).slice(-11);
}
