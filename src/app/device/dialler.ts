/** Hands a phone number to the phone's dialler. */
export function dial(phone: string): void {
  location.href = `tel:${phone.replace(/[^\d+*#]/g, '')}`;
}
