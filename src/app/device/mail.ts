/** Begins a mail to that address in the phone's mail app. */
export function writeMail(address: string): void {
  location.href = `mailto:${encodeURIComponent(address).replaceAll('%40', '@')}`;
}
