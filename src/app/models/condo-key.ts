import dayjs from '@app/util/dayjs';
import { idOf, Json, Source } from './entity';
import { Residence, ResidenceBuilder } from './residence';

/** On the panel, or lent. */
export type KeyStatus = 'AVAILABLE' | 'UNAVAILABLE';

/** A physical key of the condo, which the gate lends and takes back. */
export interface CondoKey {
  readonly _id: string;
  readonly name: string;
  readonly code?: string;
  /** "Visível para portaria" */
  readonly gate?: boolean;
  readonly status: KeyStatus;
  /** Who has it, on behalf of which unit, since when. */
  readonly person?: string;
  readonly residence: Pick<Residence, '_id' | 'identification'> | null;
  readonly borrowDate?: string | null;
}

/** Whether it's lent, and to whom. */
export type KeyLoan = Pick<MovedKey, 'status' | 'person' | 'residence' | 'borrowDate' | 'lostNote'>;

/** A key that somebody else at the gate may have lent or taken back first. */
export interface MovedKey extends CondoKey {
  /** What was noted here then: the history holds the other's entry alone. */
  readonly lostNote?: string;
}

export function buildCondoKey(source: Json): CondoKey {
  const { code, name, gate, status, person, borrowDate } = source;
  return {
    _id: idOf(source),
    code,
    name,
    gate,
    status,
    person,
    borrowDate,
    residence: ResidenceBuilder.reference(source.residence as Source),
  };
}

/** A key as people call it: "07 - Salão de Festas". */
export const keyTitle = ({ code, name }: Pick<CondoKey, 'code' | 'name'>): string => [code, name].filter(Boolean).join(' - ');

/** Who has a lent key, for whoever would do something else with it. */
export function holderOf({ person, residence, borrowDate }: CondoKey): string {
  const unit = residence ? ` (${residence.identification})` : '';
  const time = dayjs(borrowDate);
  const since = time.format(time.isSame(dayjs(), 'day') ? '[às] HH:mm' : '[em] DD/MM/YY [às] HH:mm');
  return `Esta chave está com ${person}${unit}${borrowDate ? `, que a retirou ${since}` : ''}.`;
}

/** What to tell whoever was slower: who has the key by now, and what wasn't noted. */
export function newsOf(key: MovedKey): string {
  const holder = key.status === 'UNAVAILABLE' && holderOf(key);
  const note = key.lostNote && `Sua observação não foi salva: ${key.lostNote}`;
  return [holder, note].filter(Boolean).join('\n');
}

/** One entry of a key's history. */
export interface KeyMovement {
  readonly _id: string;
  readonly type: 'OUT' | 'IN';
  readonly person: string;
  /** As the unit was called then. */
  readonly residence?: string;
  readonly obs?: string;
  readonly createdAt: string;
}
