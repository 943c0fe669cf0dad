/*
 * Checks who may change an occurrence of each kind, and what a record makes of partial data. Most
 * tests hand plain data to `OccurrenceBuilder.build` and look at the result; the gate test calls
 * its constructor directly. For the table of rights, `rights` puts four questions to the same five
 * people and packs the answers into one string, which is compared whole. The clock stands still
 * during every test, because the rights on an access depend on today's date.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Comment } from './comment';
import { CondoContact, UserContact } from './contact';
import { GateOccurrence, Occurrence, OccurrenceBuilder } from './occurrence';
import { User } from './user';

/**
 * The order of the keys is the order of names in the expected strings: 'author admin', never
 * 'admin author'. `nobody` stands for a missing user and appears in no expected string, so a right
 * granted without a user fails the row.
 */
const people = {
  author: new User({ _id: 'author', condos: ['c'] }),
  neighbour: new User({ _id: 'neighbour', condos: ['c'] }),
  gatekeeper: new User({ _id: 'gatekeeper', condosGatekeeper: ['c'] }),
  admin: new User({ _id: 'admin', condosAdmin: ['c'] }),
  nobody: undefined,
};

/** Who may edit, delete, cancel and close. */
function rights(data: object): string {
  // `build` returns null for an unknown kind; the calls below would then throw and fail the row.
  const occurrence = OccurrenceBuilder.build({ createdBy: 'author', ...data })!;
  // Takes a callback instead of a method name, so that the method keeps its `this`. An empty list
  // of names becomes '-'.
  const allowed = (may: (user?: User) => boolean) =>
    Object.entries(people)
      .filter(([, user]) => may(user))
      .map(([name]) => name)
      .join(' ') || '-';
  // For a PUBLIC one this gives 'author | author admin | - | author admin': the admin may delete
  // and close it but not edit it, and nobody cancels.
  return [
    allowed((user) => occurrence.canEdit(user)),
    allowed((user) => occurrence.canDelete(user)),
    allowed((user) => occurrence.canCancel(user)),
    allowed((user) => occurrence.canClose(user)),
  ].join(' | ');
}

describe('Occurrence', () => {
  // Noon UTC keeps the date at 15 March in time zones from -12 to +11, so the periods below mean
  // the same on machines there. `void` keeps the hook from returning anything, since Vitest takes
  // a returned function for a cleanup.
  beforeEach(() => void vi.useFakeTimers({ now: new Date('2024-03-15T12:00:00Z') }));
  afterEach(() => void vi.useRealTimers());

  const GATE = { type: 'GATE' };
  // A unit shifts rights from the gate's staff to the author: subtype OTHER is edited by
  // gatekeeper and admin without it, by the author with it.
  const ofUnit = { residence: 'r' };
  const access = { ...GATE, subType: 'ACCESS' };
  // The names tell where the frozen 15 March lies: before the start on the 16th, within a period
  // that starts that very day, or after the end on the 14th.
  const before = { startDate: '2024-03-16', endDate: '2024-03-17' };
  const during = { startDate: '2024-03-15', endDate: '2024-03-17' };
  const after = { startDate: '2024-03-13', endDate: '2024-03-14' };

  // In the access rows of a unit the author may edit and delete before the period, only cancel
  // during it, and do nothing after it or without dates. The subtype NEW, like a closed private
  // one, leaves nobody a right.
  it.each([
    [{ type: 'PUBLIC' }, 'author | author admin | - | author admin'],
    [{ type: 'PRIVATE', status: 'CANCELED' }, 'author | author admin | - | author admin'],
    [{ type: 'PRIVATE', status: 'CLOSED' }, '- | - | - | -'],
    [{ type: 'ADVICE', status: 'CLOSED' }, 'author admin | author admin | - | -'],
    [{ type: 'VOTING' }, '- | author admin | - | -'],
    [{ ...GATE, subType: 'DELIVERY' }, 'gatekeeper admin | - | gatekeeper admin | gatekeeper admin'],
    [{ ...GATE, subType: 'DELIVERY', status: 'CANCELED' }, '- | - | - | -'],
    [{ ...GATE, subType: 'NOISE' }, '- | - | gatekeeper admin | gatekeeper admin'],
    [{ ...GATE, subType: 'NOISE', ...ofUnit }, '- | - | - | gatekeeper admin'],
    [{ ...GATE, subType: 'OTHER' }, 'gatekeeper admin | - | gatekeeper admin | gatekeeper admin'],
    [{ ...GATE, subType: 'OTHER', ...ofUnit }, 'author | author | author | gatekeeper admin'],
    [{ ...access, ...ofUnit, ...before }, 'author | author | - | -'],
    [{ ...access, ...ofUnit, ...during }, '- | - | author | -'],
    [{ ...access, ...ofUnit, ...after }, '- | - | - | -'],
    [{ ...access, ...ofUnit }, '- | - | - | -'],
    [{ ...access, ...before }, 'author | - | - | -'],
    [{ ...GATE, subType: 'NEW' }, '- | - | - | -'],
  ])('%j may be changed by %s', (data, expected) => expect(rights(data)).toBe(expected));

  it('of a kind that the app does not know is none', () => {
    // Keeps the output quiet: null makes `build` throw, catch its own error and log it. The other
    // three sources return null without logging.
    vi.spyOn(console, 'log').mockReturnValue();
    expect([{ type: 'NEWS' }, {}, 'id', null].map((source) => OccurrenceBuilder.build(source))).toEqual([null, null, null, null]);
  });

  it('fills up what the service leaves out', () => {
    const occurrence = OccurrenceBuilder.build({
      type: 'PRIVATE',
      description: 'Vazamento < 1 l',
      comments: [{ occurrence: { type: 'ADVICE' } }, 'b'],
      commentsTotal: 0,
      protocolYear: 2024,
      protocolMonth: 3,
      protocolSeq: 15,
    })!;
    // The two comments that came along outweigh the total of 0 that was sent, and '<' is escaped
    // for the HTML.
    expect(occurrence).toMatchObject({ status: 'OPENED', descriptionHtml: 'Vazamento &lt; 1 l', commentsTotal: 2 });
    expect(occurrence.comments[0]).toBeInstanceOf(Comment);
    expect(occurrence.comments[0].occurrence?.isAdviceType()).toBe(true);
    // Year, month and sequence are joined, with the month 3 padded to '03'.
    expect(occurrence.protocol).toBe('20240315');
  });

  it('counts a poll as open only while people vote', () => {
    const isOpened = (data: object) => OccurrenceBuilder.build({ type: 'VOTING', ...data })?.isOpened();
    // `isVoting` decides alone: a CLOSED poll with it counts as open, an OPENED one without it
    // doesn't.
    expect([isOpened({ isVoting: true, status: 'CLOSED' }), isOpened({ status: 'OPENED' })]).toEqual([true, false]);
  });

  it('of the gate tells whose contact it names, and sends ids', () => {
    // `build` is typed to return a plain `Occurrence`; the constructor keeps the gate's own type.
    // A `user` makes the first contact a user's, a `condo` the second a condo's, and 'd' is a bare
    // id.
    const delivery = new GateOccurrence({
      type: 'GATE',
      subType: 'ACCESS',
      userContacts: [{ _id: 'a', user: 'u' }, { _id: 'b', condo: 'c' }, 'd'],
      viewers: {
        residences: [
          { _id: 'r', identification: '101A' },
          { _id: 's', identification: '102A' },
        ],
      },
    });
    expect(delivery.userContacts[0]).toBeInstanceOf(UserContact);
    expect(delivery.userContacts[1]).toBeInstanceOf(CondoContact);
    expect(delivery.sendTo).toBe('101A - 102A');
    expect(delivery.createdByLabel).toBe('  - Portaria');
    // Records shrink to their ids, and the bare 'd' passes as it is. `toMatchObject` lets the body
    // hold further fields.
    expect(delivery.createBackObject()).toMatchObject({
      subType: 'ACCESS',
      userContacts: ['a', 'b', 'd'],
      viewers: { residences: ['r', 's'] },
    });
  });

  it('labels a closed private occurrence its own way', () => {
    const labelOf = (type: string) => OccurrenceBuilder.build({ type, status: 'CLOSED' })?.statusLabel;
    // Only the private kind overrides the label; the public one still reads the shared table.
    expect([labelOf('PRIVATE'), labelOf('PUBLIC')]).toEqual(['Encerrada', Occurrence.STATUS_lABEL.CLOSED]);
  });
});
