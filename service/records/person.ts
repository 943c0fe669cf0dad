import { code, date, day, flag, free, list, number, object, ref, refs, text } from '../engine/fields';
import type { RecordOf } from '../engine/store';

/** A part of a person's name. It stands in everybody's lists, where a long one would bury the others. */
export const nameOfPerson = () => text({ max: 100 });

/** `pictures`: whether readers of the masked number see the document's pictures. */
export const idDocuments = ({ search = false, pictures = false } = {}) =>
  list(
    object({
      type: code(['RG', 'CPF', 'DRIVER_LICENCE', 'PASSPORT', 'CNPJ', 'RA']),
      number: text({ mask: 'document', search }),
      pictures: refs('files', { own: !pictures }),
    }),
  );

/** What somebody asks to be in a unit. */
const unitWish = {
  residence: ref('residences'),
  role: code(['OWNER_AND_RESIDENT', 'OWNER_ONLY', 'RESIDENT_ONLY']),
  condo: ref('condos'),
};

/** A person's own lists of condos, one for each role. */
export const CONDO_LISTS = ['condosOwner', 'condosAdmin', 'condosGatekeeper', 'condos', 'condosJanitor', 'condosRequester'] as const;

/** What the service keeps of an account. */
export const accountFields = {
  firstName: nameOfPerson(),
  lastName: nameOfPerson(),
  email: text({ fixed: true, mask: 'email', lower: true, search: true }),
  phones: list(text({ mask: 'phone' })),
  ids: idDocuments(),
  birthDate: day({ mask: 'birth' }),
  occupation: text(),
  maritalStatus: code(['SINGLE', 'MARRIED', 'SEPARATED', 'DIVORCED', 'WIDOWER']),
  panicWord: text({ own: true }),
  specialNeeds: flag(),
  specialNeedsDetails: text({ own: true }),
  picture: ref('files'),
  signupStep: number({ default: 0 }),
  activated: flag({ fixed: true }),
  tempPass: flag({ fixed: true }),
  isSystemAdmin: flag({ fixed: true }),
  language: text({ fixed: true, default: 'pt' }),
  params: object({ notifications: free<Record<string, { push?: boolean; email?: boolean }>>({ merge: true }) }, { merge: true, own: true }),
  defaultCondo: ref('condos', { fixed: true, own: true }),
  defaultResidence: ref('residences', { fixed: true, own: true }),
  condos: refs('condos', { fixed: true }),
  condosOwner: refs('condos', { fixed: true }),
  condosAdmin: refs('condos', { fixed: true }),
  condosGatekeeper: refs('condos', { fixed: true }),
  condosJanitor: refs('condos', { fixed: true }),
  condosRequester: refs('condos', { fixed: true }),
  /** Condos that added the account, and in which the person hasn't taken part yet. */
  condosUnentered: refs('condos', { hidden: true }),
  /** Those of them that the person hasn't looked into, either. */
  condosUnseen: refs('condos', { hidden: true }),
  /** Condos in which the person has given up a home. Leaving the condo changes nothing: who was barred from its doors might come back for them. */
  condosMovedOut: refs('condos', { hidden: true }),
  residencesUser: refs('residences', { fixed: true }),
  residencesVoter: refs('residences', { fixed: true }),
  residencesRequester: refs('residences', { fixed: true }),
  /** The latest wish; each condo reads its own. */
  residenceRequester: object(unitWish),
  /** Those from before it, in other condos. */
  earlierWishes: list(object(unitWish), { hidden: true }),
  condoResidenceAttributes: list(object({ condo: ref('condos'), residence: ref('residences'), userLabel: text() }), { fixed: true }),
  password: text({ hidden: true }),
  /** Made by the administration: signing in waits for the link in the e-mail. */
  mustActivate: flag({ hidden: true }),
  /** The condo that invited the address has written the name, not whoever signs in. */
  namedByOthers: flag({ hidden: true }),
  /** The account is gone; the name's place stays for what the person wrote. */
  removedAt: date({ hidden: true }),
};

export type User = RecordOf<typeof accountFields>;
type UnitWish = NonNullable<User['residenceRequester']>;

/** What the person asks to be in units, one in each condo, until that is answered. */
export const wishesOf = ({ earlierWishes, residenceRequester }: User): UnitWish[] => [
  ...earlierWishes,
  ...(residenceRequester ? [residenceRequester] : []),
];

/** @param wishes the latest one last */
export const asking = (wishes: UnitWish[]): Pick<User, 'residenceRequester' | 'earlierWishes'> => ({
  residenceRequester: wishes.at(-1),
  earlierWishes: wishes.slice(0, -1),
});

export const wishIn = (condo: string | undefined, user: User): UnitWish | undefined => wishesOf(user).find((wish) => wish.condo === condo);

/** Whether a condo has invited the address before anybody has confirmed it: who made the account may be somebody else, and stays outside. */
export const isInvited = ({ activated, condosUnentered }: User, condo: string): boolean => !activated && condosUnentered.includes(condo);

/** Whether a condo has added the person, who hasn't looked in since. It may be anybody's, with the name of their own. */
export const isNewTo = ({ condosUnseen, defaultCondo }: User, condo: string): boolean =>
  condosUnseen.includes(condo) && defaultCondo !== condo;

/** Whether the condo's staff may reveal what is masked: anybody founds a condo, and can add a neighbour to it. */
export const hasEntered = ({ condosUnentered }: User, condo: string): boolean => !condosUnentered.includes(condo);

const views = new WeakMap<User, User>();

/** The account as whoever signs in has it. A condo that has invited the address counts as one that they wait for: the mail lets them in. */
export function signedInAs(user: User): User {
  if (user.activated || user.condosUnentered.length === 0) return user;
  const known = views.get(user);
  if (known) return known;
  const others = (list: readonly string[]): string[] => list.filter((condo) => !isInvited(user, condo));
  const view: User = {
    ...user,
    ...Object.fromEntries(CONDO_LISTS.map((list) => [list, others(user[list])])),
    // The app goes by the last one.
    condosRequester: [...user.condosUnentered, ...others(user.condosRequester)],
    // A name that the person hasn't written themself comes from the condo.
    ...(user.namedByOthers && { firstName: undefined, lastName: undefined }),
  };
  views.set(user, view);
  return view;
}
