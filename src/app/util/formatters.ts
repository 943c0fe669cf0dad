type Typed = string | number | null | undefined;
/** An absent value stays absent. */
type Formatted<T extends Typed> = T extends null | undefined ? T : string;

const NOT_DIGITS = /\D/g;
/** "*" stands for a digit that the server hides. */
const NOT_DIGITS_OR_MASKED = /[^\d*]/g;

/** What the service stores of a formatted number. */
export function digitsOf(text: string): string {
  return text.replace(NOT_DIGITS, '');
}

export function formatPhone<T extends Typed>(value: T): Formatted<T> {
  return format(value, NOT_DIGITS_OR_MASKED, (phone) => phone.replace(/^(\d\d)(\d)/, '($1) $2').replace(/(\d)(\d{4})$/, '$1-$2'));
}

/** Like `formatPhone`, and writes the free numbers that begin with 0800 their own way. */
export function formatPhoneToShow<T extends Typed>(value: T): Formatted<T> {
  return format(value, NOT_DIGITS_OR_MASKED, (phone) =>
    phone.startsWith('0800') ? phone.replace(/^(\d{4})(\d{3})(\d{4})/, '$1 $2 $3') : formatPhone(phone),
  );
}

/**
 * Numbers that are copied or filled in by the phone carry the country's code, and some are written down with the zero of
 * long-distance calls and the two digits of a carrier: the service keeps none of it.
 */
export function withoutCountryCode(phone: string): string {
  return phone.replace(/^\s*\+?55(?=(\D*\d){10,11}\D*$)/, '').replace(/^\D*0((\D*\d){2})?(?=(\D*[1-9]){2}(\D*\d){8,9}\D*$)/, '');
}

/** A phone number as it is being typed, and no longer than the longest there are. One with stars stays as it came. */
export function formatTypedPhone(text: string): string {
  return formatPhoneToShow(text.includes('*') ? text : digitsOf(withoutCountryCode(text)).slice(0, 11));
}

/** The same for fields that write 0800 numbers like any other, and leave too long ones to their rules. */
export function formatAnyTypedPhone(text: string): string {
  return formatPhone(withoutCountryCode(text));
}

export function formatCnpj<T extends Typed>(value: T): Formatted<T> {
  return format(value, NOT_DIGITS_OR_MASKED, maskCnpj);
}

export function maskCnpj(cnpj: string): string {
  return cnpj.replace(/(\d{2})(\d{3})(\d{3})(\d{4})/, '$1.$2.$3/$4-');
}

export function formatCep<T extends Typed>(value: T): Formatted<T> {
  return format(value, NOT_DIGITS, (cep) => cep.replace(/(\d)(\d{3})$/, '$1-$2'));
}

export function formatCpf<T extends Typed>(value: T): Formatted<T> {
  return format(value, NOT_DIGITS_OR_MASKED, (cpf) => cpf.replace(/(\d{3})(\d{3})(\d{3})(\d{2})/, '$1.$2.$3-$4'));
}

/** Lays the value into a mask whose "#" are the places of its characters, as far as it reaches. */
export function formatValue(mask: string, value = ''): string {
  const characters = value.replace(NOT_DIGITS_OR_MASKED, '');
  let formatted = '';
  let next = 0;
  for (const place of mask) {
    if (next === characters.length) {
      break;
    }
    formatted += place === '#' ? characters[next++] : place;
  }
  return formatted;
}

/** A CPF as it is being typed, or with stars for hidden digits. */
export function formatTypedCpf(number: string): string {
  return formatValue('###.###.###-##', number);
}

/** A CNPJ as it is being typed, or with stars for hidden digits. */
export function formatTypedCnpj(number: string): string {
  return formatValue('##.###.###/####-##', number);
}

/** For a field in which an amount is typed: its digits are the amount in centavos. */
export function formatCurrency(value: string | number | null = ''): string {
  const typed = String(value ?? '');
  const amount = typed.replace(NOT_DIGITS, '').replace(/(\d\d)$/, ',$1');
  return amount && `R$ ${typed.includes('-') ? '-' : ''}${separateThousands(amount)}`;
}

/** One point alone, whatever the amount. */
export function separateThousands(amount: string): string {
  return amount.replace(/(\d)(\d{3},\d\d)$/, '$1.$2');
}

/** The share that has been sent: "42%". It is empty while the size of the whole isn't known. */
export function percentageOf({ lengthComputable, loaded, total }: ProgressEvent): string {
  return lengthComputable ? `${Math.round((loaded / total) * 100)}%` : '';
}

function format<T extends Typed>(value: T, dropped: RegExp, mask: (text: string) => string): Formatted<T> {
  const isEmpty = value === undefined || value === null || value === '';
  return (isEmpty ? value : mask(String(value).replace(dropped, ''))) as Formatted<T>;
}
