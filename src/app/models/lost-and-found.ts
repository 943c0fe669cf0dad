import { idOf, Json } from './entity';
import { File } from './file';

/** Waiting at the gate, or collected. */
export type LostAndFoundStatus = 'PENDING' | 'CLOSED';

/** An object that was found in the condo. */
export interface LostAndFound {
  readonly _id: string;
  readonly title: string;
  /** Where it was found. */
  readonly local: string;
  readonly foundAt: string;
  readonly status: LostAndFoundStatus;
  /** Without an id where it has none. */
  readonly picture: File;
  /** Who has collected it. */
  readonly withdrawBy?: string;
  readonly withdrawAt?: string;
}

export function buildLostAndFound(source: Json): LostAndFound {
  return { ...(source as LostAndFound), _id: idOf(source), picture: new File(source.picture) };
}
