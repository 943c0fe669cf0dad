import { native } from './native';

/** Milliseconds of silence after which a device counts as gone. */
const PATIENCE = 4000;

interface DeviceAnswer {
  /** The file, or nothing where the device refused. */
  file?: Blob;
  /** The device's "www-authenticate" header, which says how it wants to be asked. */
  challenge?: string;
}

interface ShellAnswer {
  status: number;
  headers: Record<string, string>;
  /** In Base64. */
  data: string;
}

/**
 * Asks a device of the house, such as a camera, for a file. The request carries nothing of the app's own. On a phone it
 * goes past the web view, which would let no page ask a device that doesn't expect it, or one without encryption.
 */
export function askDevice(url: string, authorization: string | undefined, signal: AbortSignal): Promise<DeviceAnswer> {
  const shell = native('CapacitorHttp');
  const headers: Record<string, string> = authorization ? { Authorization: authorization } : {};
  return shell ? askThroughShell(shell['request'], url, headers) : askInBrowser(url, headers, signal);
}

async function askThroughShell(
  request: (options: unknown) => Promise<unknown>,
  url: string,
  headers: Record<string, string>,
): Promise<DeviceAnswer> {
  const options = {
    url,
    headers,
    responseType: 'blob',
    connectTimeout: PATIENCE,
    readTimeout: PATIENCE,
    disableRedirects: isSecret(headers),
  };
  const { status, data, ...answer } = (await request(options)) as ShellAnswer;
  if (status < 200 || status > 299) {
    // Each device has its own way to write the names of headers.
    return { challenge: Object.entries(answer.headers).find(([name]) => /^www-authenticate$/i.test(name))?.[1] };
  }
  return { file: new Blob([Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0))]) };
}

async function askInBrowser(url: string, headers: Record<string, string>, signal: AbortSignal): Promise<DeviceAnswer> {
  const answer = await fetch(url, {
    headers,
    signal: AbortSignal.any([signal, AbortSignal.timeout(PATIENCE)]),
    cache: 'no-store',
    // Otherwise a refusal opens the browser's own question for a password.
    credentials: 'omit',
    referrerPolicy: 'no-referrer',
    redirect: isSecret(headers) ? 'error' : 'follow',
  });
  return answer.ok ? { file: await answer.blob() } : { challenge: answer.headers.get('www-authenticate') ?? undefined };
}

/** Whether the request carries a password. Such a one follows no redirect, which could lead to another device. */
const isSecret = (headers: Record<string, string>): boolean => 'Authorization' in headers;
