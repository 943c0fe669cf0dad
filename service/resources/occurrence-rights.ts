import type { Feature } from '../records/condos';
import type { Occurrence } from '../records/occurrences';
import { wrote } from '../records/residences';
import { MANAGERS, STAFF } from '../records/roles';
import type { Context } from '../serving/context';
import { speaksFor } from '../serving/rights';

type Change = 'edit' | 'remove' | 'cancel' | 'close';

/** Who may still do what with it: by kind, author, unit and time. */
export function may(ctx: Context, change: Change, one: Occurrence): boolean {
  const isAuthor = wrote(ctx.user, one);
  const isManager = ctx.is(...MANAGERS);
  if (one.type === 'ADVICE') return change !== 'cancel' && change !== 'close' && isManager;
  if (one.type === 'VOTING') return change === 'remove' && isManager;
  if (one.type !== 'GATE') return one.status !== 'CLOSED' && change !== 'cancel' && (isAuthor || (isManager && change !== 'edit'));
  if (one.status === 'CLOSED' || one.status === 'CANCELED') return false;

  const isStaff = ctx.is(...STAFF);
  const isOfUnit = one.residence !== undefined;
  const now = new Date().toISOString();
  switch (one.subType) {
    case 'DELIVERY':
      // Janitors take in parcels too.
      return change === 'cancel' ? isStaff && !isOfUnit : change !== 'remove' && (isStaff || ctx.is('JANITOR'));
    case 'NOISE':
      return isStaff && (change === 'close' || (change === 'cancel' && !isOfUnit));
    case 'ACCESS': {
      const isAhead = now < (one.startDate ?? '');
      if (change === 'edit') return isAuthor && isAhead;
      if (!isOfUnit || change === 'close') return false;
      return isAuthor && (change === 'remove' ? isAhead : !isAhead && now < (one.endDate ?? ''));
    }
    default:
      if (change === 'close') return isStaff;
      return isOfUnit ? isAuthor : isStaff && change !== 'remove';
  }
}

/** What belongs to the end of an occurrence. Whoever may close it may not rewrite the rest on the way. */
const OF_CLOSING = ['status', 'closingDetails', 'signature', 'receivedBy', 'subTypeAttachments'];

export function mayUpdate(ctx: Context, one: Occurrence): boolean {
  const { status, params } = ctx.body;
  const sent = Object.keys(ctx.body);
  // Called off already: the answer to the first try got lost. It's still for those alone who may call it off.
  if (status === 'CANCELED' && one.status === status && sent.length === 1) return may(ctx, 'cancel', { ...one, status: 'OPENED' });
  if ((status === 'CLOSED' || status === 'CANCELED') && status !== one.status) {
    return (
      may(ctx, status === 'CLOSED' ? 'close' : 'cancel', one) && (sent.every((name) => OF_CLOSING.includes(name)) || may(ctx, 'edit', one))
    );
  }
  // Who may comment is up to the management, also on a notice of somebody who left it.
  if (params && (one.type === 'ADVICE' || sent.length === 1)) return one.status !== 'CLOSED' && ctx.is(...MANAGERS);
  return may(ctx, 'edit', one);
}

const FEATURES: Record<string, Feature> = {
  ADVICE: 'advices',
  VOTING: 'voting',
  PRIVATE: 'occurrences',
  PUBLIC: 'occurrences',
  DELIVERY: 'deliveries',
  ACCESS: 'accessLiberation',
};

/** Refuses what would add to records that the condo doesn't want any more. Those that it has can still be closed and removed. */
export function checkSwitch(ctx: Context, { type, subType }: Partial<Occurrence>): void {
  const feature = FEATURES[(type === 'GATE' ? subType : type) ?? ''];
  if (feature) ctx.needs(feature);
}

export function mayCreate(ctx: Context, { type, subType, residence }: Partial<Occurrence>): boolean {
  const { params } = ctx.condo;
  if (ctx.is(...MANAGERS)) return true;
  if (!speaksFor(ctx, residence, STAFF)) return false;
  if (type === 'PUBLIC') return params?.publicOccurrencesCreation === 'ANYONE';
  // Anybody may report something to the management from their unit.
  if (type === 'PRIVATE') return residence !== undefined && !ctx.is('GATEKEEPER');
  if (type !== 'GATE') return false;
  // Residents announce their guests; everything else is the gate's to say, but that janitors take in parcels too.
  return ctx.is('GATEKEEPER') || (subType === 'DELIVERY' && ctx.is('JANITOR')) || (subType === 'ACCESS' && residence !== undefined);
}

/** The gate addresses units; residents address neighbours only where the condo lets them. Who was addressed already may stay. */
export function mayAddress(ctx: Context, { type, subType, viewers }: Partial<Occurrence>, stored?: Occurrence): boolean {
  if (type === 'GATE' ? ctx.is(...STAFF) || subType === 'DELIVERY' : ctx.is(...MANAGERS)) return true;
  if (type !== 'GATE' && ctx.condo.params?.privateOccurrencesCreation === 'ANYONE') return true;
  const areKnown = (chosen: string[] = [], known: string[] = []): boolean => chosen.every((id) => known.includes(id));
  return areKnown(viewers?.users, stored?.viewers?.users) && areKnown(viewers?.residences, stored?.viewers?.residences);
}
