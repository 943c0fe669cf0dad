import { code, computed, date, flag, free, list, number, object, ref, refs, text, texts } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection, type Reader } from './collection';
import { comments } from './comments';
import { withFiles } from './files';
import { unitsOf, wrote } from './residences';
import { has, MANAGERS, MEMBERS, WORKERS } from './roles';

const seen = (occurrence: { _id: string }): string[] =>
  comments.by('occurrence', occurrence._id).flatMap(({ _id, visible }) => (visible ? [_id] : []));
export const WEEK = ['SUNDAY', 'MONDAY', 'TUESDAY', 'WEDNESDAY', 'THURSDAY', 'FRIDAY', 'SATURDAY'] as const;

const STATUS = ['OPENED', 'CLOSED', 'PENDING', 'CANCELED'] as const;

/** Nobody closes a visit: it ends with its last day. */
function statusOf({ subType, status, endDate = '' }: { subType?: string; status?: (typeof STATUS)[number]; endDate?: string }) {
  return subType === 'ACCESS' && status === 'OPENED' && endDate < new Date().toISOString() ? 'CLOSED' : status;
}

const fields = {
  condo: ref('condos', { fixed: true }),
  title: text(),
  /** The text, without its formatting. The minutes of an assembly are long. */
  description: text({ max: 100_000 }),
  descriptionHtml: text({ max: 100_000, shown: withFiles }),
  pictures: refs('files'),
  type: code(['PUBLIC', 'PRIVATE', 'ADVICE', 'VOTING', 'GATE']),
  status: computed(code(STATUS), statusOf, { default: 'OPENED', fixed: false }),
  hidden: flag({ fixed: true }),
  likers: refs('users', { fixed: true }),
  viewers: object({ users: refs('users'), residences: refs('residences') }, { merge: true, default: { users: [], residences: [] } }),
  params: object({ commentsModeration: code(['NONE', 'REQUIRED', 'CONDO_DEFAULT']) }, { merge: true }),
  /** The unit for which a resident posted it. */
  residence: ref('residences'),
  closingDetails: text(),
  otherData: free({ fixed: true }),
  protocolYear: number({ fixed: true }),
  protocolMonth: number({ fixed: true }),
  protocolSeq: number({ fixed: true }),
  commentsTotal: computed(number(), (occurrence) => seen(occurrence).length),
  _comments: computed(refs('comments'), seen, { lazy: true }),

  // GATE
  subType: code(['DELIVERY', 'ACCESS', 'NOISE', 'OTHER']),
  subTypeAttachments: refs('files'),
  obs: text(),
  trackingNumbers: texts(),
  tags: texts(),
  signature: ref('files'),
  receivedBy: text(),
  startDate: date(),
  endDate: date(),
  shouldCall: flag({ default: true }),
  daysAllowed: list(object({ day: code(WEEK), startTime: text(), endTime: text() })),
  userContacts: refs('user-contacts', { max: 500 }),
  condoContacts: refs('contacts', { max: 500 }),
  visitorType: text(),

  // VOTING
  votingFrom: date(),
  votingUntil: date(),
  isVoting: computed(flag(), (one) => (one.type === 'VOTING' ? isVoting(one) : undefined)),
  voteType: code(['RESIDENCE', 'USER']),
  defaulterCanVote: flag({ default: true }),
  votes: list(
    object({ _id: text(), text: text(), residences: refs('residences', { fixed: true }), users: refs('users', { fixed: true }) }),
  ),
};

export type Occurrence = RecordOf<typeof fields>;

/** Whether the poll takes votes. */
export function isVoting({
  type,
  votingFrom = '',
  votingUntil = '',
}: {
  type?: string;
  votingFrom?: string;
  votingUntil?: string;
}): boolean {
  // Each query asks this of each post, and the clock is slow: only polls need it.
  if (type !== 'VOTING') return false;
  const now = new Date().toISOString();
  return votingFrom <= now && now <= votingUntil;
}

/** Notices, polls and public posts are for all; the rest for those it concerns. */
function readable({ user }: Reader, one: Occurrence): boolean {
  const { condo, type, residence, viewers } = one;
  if (!has(user, condo, ...MEMBERS)) return false;
  if (type === 'PUBLIC' || type === 'ADVICE' || type === 'VOTING') return true;
  if (type !== 'GATE' && wrote(user, one)) return true;
  if (type === 'GATE' ? has(user, condo, ...WORKERS) : has(user, condo, ...MANAGERS)) return true;
  const units = unitsOf(user, one);
  // What a person reports privately is no business of the others in the unit, unless they are addressed.
  return (
    (type === 'GATE' && residence !== undefined && units.includes(residence)) ||
    !!viewers?.users?.includes(user._id) ||
    !!viewers?.residences?.some((unit) => units.includes(unit))
  );
}

/** As long as people vote, nobody learns how it stands: everybody sees their own vote and that of their units alone. */
function known({ user }: Reader, one: Occurrence): Partial<Occurrence> {
  if (!isVoting(one)) return one;
  const units = unitsOf(user);
  const votes = one.votes.map((choice) => ({
    ...choice,
    users: choice.users?.filter((id) => id === user._id),
    residences: choice.residences?.filter((id) => units.includes(id)),
  }));
  return { ...one, votes };
}

export const occurrences = new Collection('occurrences', fields, {
  index: ['condo'],
  readable,
  known,
  // A like or a vote isn't worth a question from every phone in the condo.
  followed: (one, before) =>
    before && (one.likers !== before.likers || one.votes !== before.votes)
      ? undefined
      : one.type === 'GATE'
        ? 'GATE-RECORD-CHANGED'
        : 'POST-CHANGED',
});
