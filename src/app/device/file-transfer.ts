import { Observable } from 'rxjs';
import { ConnectionError } from '@app/models/app-error';

/** Files that a person picked, by their address. */
const files = new Map<string, Blob>();
let registered = 0;

/** Gives a picked file an address that ends in its real name; plain blob addresses lose it. */
export function registerFile(blob: Blob, name: string): string {
  const address = `app-file:///${++registered}/${name}`;
  files.set(address, blob);
  return address;
}

function resolveFile(address: string): Blob {
  const file = files.get(address);
  if (!file) {
    throw new Error(`No picked file at ${address}`);
  }
  return file;
}

interface FileTransfer {
  address: string;
  fileName: string;
  mimeType?: string;
  authorization: string;
  onProgress?: (event: ProgressEvent) => void;
  signal?: AbortSignal;
}

/** Sends one file as a multipart form and yields the text of the answer. */
export function transferFile(url: string, transfer: FileTransfer): Promise<string> {
  return new Promise((resolve, reject) => {
    // The transfer may have been stopped before it began.
    transfer.signal?.throwIfAborted();
    const file = resolveFile(transfer.address);
    const form = new FormData();
    form.append('file', file.slice(0, file.size, transfer.mimeType ?? file.type), transfer.fileName);

    const request = new XMLHttpRequest();
    request.open('POST', url);
    request.setRequestHeader('Authorization', transfer.authorization);
    if (transfer.onProgress) {
      request.upload.onprogress = transfer.onProgress;
    }
    request.onload = () => {
      if (request.status >= 200 && request.status < 300) {
        // The file is on the service now, and only failed ones are sent again.
        files.delete(transfer.address);
        resolve(request.responseText);
      } else {
        reject(new Error(`File transfer failed: ${request.status}`));
      }
    };
    request.onerror = () => reject(new ConnectionError());
    transfer.signal?.addEventListener('abort', () => request.abort());
    request.send(form);
  });
}

/** Fetches a file: its progress events, then the file. Whoever stops listening stops it. */
export function downloadFile(url: string): Observable<ProgressEvent | Blob> {
  return new Observable((listener) => {
    const request = new XMLHttpRequest();
    request.open('GET', url);
    request.responseType = 'blob';
    request.onprogress = (event) => listener.next(event);
    request.onload = () => {
      if (request.status === 200) {
        listener.next(request.response as Blob);
        listener.complete();
      } else {
        listener.error(new Error(`File transfer failed: ${request.status}`));
      }
    };
    request.onerror = () => listener.error(new Error('File transfer failed: no connection'));
    request.send();
    return () => request.abort();
  });
}
