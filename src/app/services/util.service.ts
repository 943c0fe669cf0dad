/*
 * Offers shared formatting, validation and text functions through injection, next to a few methods
 * of its own. The fields refer to the imported functions directly, so a change in those reaches
 * the callers here too. The methods add search patterns that ignore accents, the display of stored
 * amounts, and short ways to an alert or a toast through Dialogs.
 */
import { Injectable, inject } from '@angular/core';
import { isIos } from '@app/device/platform';
import { ufList } from '@app/util/brazil';
import { isValidCpf, isValidEmail } from '@app/util/form-validators';
import { formatCep, formatCnpj, formatCurrency, formatPhoneToShow, formatValue, maskCnpj, separateThousands } from '@app/util/formatters';
import { escapePattern } from '@app/util/query';
import { capitalizeWords, removeAccents } from '@app/util/texts';
import { Dialogs } from '@app/core/dialogs';

/**
 * Each group goes between square brackets in a pattern as it stands, so it may hold no sign with a
 * meaning there, such as "]" or "^". Capitals are missing because the text is lower-cased before
 * the lookup.
 */
const LETTERS = ['aàáâãäå', 'eèéêë', 'iìíîï', 'oòóôõö', 'uùúûü', 'cç'];

/** The helpers of `util/` as one service, for pages that take them by injection. Others call the functions themselves. */
@Injectable({ providedIn: 'root' })
export class UtilService {
  private readonly dialogs = inject(Dialogs);

  readonly validEmail = isValidEmail;
  readonly isValidCPF = isValidCpf;
  readonly formatPhone = formatPhoneToShow;
  readonly formatPhoneToShow = formatPhoneToShow;
  readonly formatCnpj = formatCnpj;
  readonly formatCep = formatCep;
  readonly formatValue = formatValue;
  readonly formatCurrency = formatCurrency;
  readonly capitalize = capitalizeWords;
  readonly removeAccents = removeAccents;
  readonly isIosPlatform = isIos;

  /** A pattern that finds the typed text whatever its accents. */
  getRegexSearchString<T extends string | null | undefined>(text: T): T | string {
    // Null, undefined and empty text come back unchanged. 'Pão' becomes 'p[aàáâãäå][oòóôõö]',
    // which finds "pao" as well; capitals need the "i" flag.
    return text && Array.from(text.toLowerCase(), anyAccent).join('');
  }

  formatCnpjToShow(cnpj: string | number): string {
    return maskCnpj(String(cnpj ?? ''));
  }

  /**
   * A position past the end appends, and a negative one counts from the end: 'abcd' with 2 and '-'
   * gives 'ab-cd'.
   */
  insert(text: string, position: number, character: string): string {
    return text.slice(0, position) + character + text.slice(position);
  }

  /** For a stored number. */
  formatCurrencyToShow(value: string | number | null | undefined): string {
    if (!value) {
      return 'R$ 0,00';
    }
    // The decimal point has to become a comma before the check for cents: 99.99 turns into '99,99'
    // and stays so, while 1500 has no comma and gets ',00', then its separator, as 'R$ 1.500,00'.
    const amount = String(value).replace('.', ',');
    return `R$ ${separateThousands(amount.includes(',') ? amount : `${amount},00`)}`;
  }

  getUfList(): string[] {
    // Hands out the shared array itself, so sorting or changing it in place would alter it for
    // everybody.
    return ufList;
  }

  showErrorAlert(title: string, message: string, buttonText = 'Ok'): Promise<void> {
    return this.dialogs.alert({ title, message, buttons: [{ text: buttonText, role: 'cancel' }] });
  }

  presentToast(message: string): Promise<unknown> {
    return this.dialogs.toast(message);
  }
}

function anyAccent(character: string): string {
  // Looks through whole groups, so a typed "ã" finds a plain "a" just as "a" finds "ã". Characters
  // outside the groups are escaped and match literally.
  const letters = LETTERS.find((group) => group.includes(character));
  return letters ? `[${letters}]` : escapePattern(character);
}
