/** The addresses of files begin with the host that a client names: a long one would swell each text that shows some. */
export const isHost = (host = ''): boolean => host.length < 300;
