/** What a QR code asks the app to do, and with what. */
export interface QrCodePayload {
  feature: 'ACCESS' | 'DELIVERY' | 'MAINTENANCE_ACTION';
  /** The id of the record; of a door's printed code, its serial. */
  id: string;
}

const FEATURES: unknown[] = ['DELIVERY', 'MAINTENANCE_ACTION'] satisfies QrCodePayload['feature'][];

/** What the gate shows for a parcel. */
export const deliveryCode = (deliveryId: string): string => JSON.stringify({ _id: deliveryId, feature: 'DELIVERY' });

/** Reads the text of a code. Returns nothing if the code isn't one of this app's. */
export function readPayload(text: string): QrCodePayload | undefined {
  const link = attempt(() => new URL(text));
  if (link) {
    const id = link.searchParams.get('s');
    return id ? { feature: 'ACCESS', id } : undefined;
  }
  const code = attempt(() => JSON.parse(text) as Partial<Record<'_id' | 'feature', unknown>> | null);
  // The id becomes a part of an address.
  if (FEATURES.includes(code?.feature) && typeof code?._id === 'string' && /^[\w-]+$/.test(code._id)) {
    return { feature: code.feature as QrCodePayload['feature'], id: code._id };
  }
  return undefined;
}

function attempt<T>(read: () => T): T | undefined {
  try {
    return read();
  } catch {
    return undefined;
  }
}
