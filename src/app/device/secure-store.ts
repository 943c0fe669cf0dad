import { Injectable } from '@angular/core';

interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

const VALUES = 'values';
const KEYS = 'keys';
const KEY_NAME = 'main';

/**
 * A key-value store on the device that keeps its values encrypted. The key never leaves the
 * browser's key store: not even this app can read its bytes.
 */
@Injectable({ providedIn: 'root' })
export class SecureStore {
  private database?: Promise<IDBDatabase>;
  private queue: Promise<unknown> = Promise.resolve();

  get<T>(key: string): Promise<T | undefined> {
    return this.inOrder(async (database) => {
      const sealed = await run<Sealed | undefined>(database, VALUES, 'readonly', (store) => store.get(key));
      if (!sealed) {
        return undefined;
      }
      const plain = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: sealed.iv }, await encryptionKey(database), sealed.data);
      return JSON.parse(new TextDecoder().decode(plain)) as T;
    });
  }

  set(key: string, value: unknown): Promise<void> {
    return this.inOrder(async (database) => {
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const plain = new TextEncoder().encode(JSON.stringify(value));
      const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await encryptionKey(database), plain);
      await run(database, VALUES, 'readwrite', (store) => store.put({ iv, data } satisfies Sealed, key));
    });
  }

  remove(key: string): Promise<void> {
    return this.inOrder(async (database) => {
      await run(database, VALUES, 'readwrite', (store) => store.delete(key));
    });
  }

  /** Runs one operation after the other, because callers don't wait for their writes. */
  private inOrder<T>(operation: (database: IDBDatabase) => Promise<T>): Promise<T> {
    const result = this.queue.then(async () => {
      try {
        return await operation(await (this.database ??= open()));
      } catch {
        // Phones close the store of an app that sleeps, or whose data are cleared: then it has to be opened again.
        return operation(await (this.database = open()));
      }
    });
    this.queue = result.catch(() => undefined);
    return result;
  }
}

function open(): Promise<IDBDatabase> {
  const request = indexedDB.open('secure-store', 1);
  request.onupgradeneeded = () => {
    request.result.createObjectStore(VALUES);
    request.result.createObjectStore(KEYS);
  };
  return settled(request);
}

async function encryptionKey(database: IDBDatabase): Promise<CryptoKey> {
  const stored = () => run<CryptoKey | undefined>(database, KEYS, 'readonly', (store) => store.get(KEY_NAME));
  const existing = await stored();
  if (existing) {
    return existing;
  }
  const created = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  // Another window may have stored its key meanwhile: then `add` fails and that key counts.
  await run(database, KEYS, 'readwrite', (store) => store.add(created, KEY_NAME)).catch(() => undefined);
  return (await stored()) ?? created;
}

function run<T>(
  database: IDBDatabase,
  store: string,
  mode: IDBTransactionMode,
  operation: (store: IDBObjectStore) => IDBRequest,
): Promise<T> {
  return settled(operation(database.transaction(store, mode).objectStore(store)));
}

function settled<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
