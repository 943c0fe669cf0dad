let current = '';

/** The service's own address, for what isn't the answer to a request: mails and pushes. */
export const address = (): string => current;
export const setAddress = (url: string): void => void (current = url);
