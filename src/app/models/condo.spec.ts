/*
 * Checks what a `Condo` answers when its settings are missing, partial or given: which features
 * are off, which words it uses, when it has access hardware. One helper reduces a condo to a small
 * object, so each row of the table states only the answers it expects.
 */
import { describe, expect, it } from 'vitest';
import { Condo } from './condo';

describe('Condo', () => {
  /** The features that are off, and the two answers that a missing switch turns the other way. */
  const answers = (condo: Condo) => ({
    off: [
      condo.isVirtualKeyDisabled() && 'virtualKey',
      condo.isGateChatDisabled() && 'gateChat',
      condo.isKeysDisabled() && 'keys',
      condo.isAccessControlDisabled() && 'accessControl',
    ].filter(Boolean),
    needsRequest: condo.needAccessRequest(),
    moderated: condo.hasModeratedComments(),
    anyoneCreates: condo.canCreatePublicOccurrence() || condo.canCreateResidence() || condo.anyoneViewFinance(),
  });

  // Without `params` the defaults apply, and two of the four features asked about are off by
  // default. A single switch replaces all the defaults: `virtualKey` then has no answer and counts
  // as on, while comments become moderated.
  it.each([
    ['nothing', undefined, { off: ['virtualKey', 'gateChat'], needsRequest: true, moderated: false }],
    ['no switches', { _id: 'c' }, { off: ['virtualKey', 'gateChat'], needsRequest: true, moderated: false }],
    ['one switch', { params: { keys: 'DISABLED' } }, { off: ['keys'], needsRequest: true, moderated: true }],
    [
      'an open house',
      { params: { newUsers: 'NO_NEED_REQUEST', commentsModeration: 'NONE' } },
      { off: [], needsRequest: false, moderated: false },
    ],
  ])('from %s', (_, data, expected) => {
    // The same in all rows: these rights need an exact `ANYONE` or `PERMITTED`, so a missing
    // switch grants none.
    expect(answers(new Condo(data))).toEqual({ ...expected, anyoneCreates: false });
  });

  it('speaks its own words, and the usual ones where it has none', () => {
    const resident = { singular: 'morador', plural: 'moradores' };
    const condo = new Condo({ customLabels: { resident, condo: { singular: '' } } });
    expect(condo.customLabels).toEqual({ resident, condo: { singular: '' } });
    expect(condo.words).toEqual({
      resident,
      residence: { singular: 'unidade', plural: 'unidades' },
      condo: { singular: 'condomínio', plural: 'condomínios' },
    });
    expect(new Condo({ _id: 'c' }).customLabels?.residence?.plural).toBe('unidades');
    // A bare id is no record: nothing is read, and the nulls of the field initialisers remain.
    expect(new Condo('c')).toMatchObject({ _id: 'c', customLabels: null, hardwareParams: null, timeZone: null });
  });

  it('has access hardware when one maker is enabled', () => {
    expect(new Condo({ _id: 'c' }).isHardwareEnabled()).toBe(false);
    expect(new Condo({ hikvision: { enabled: true } }).isHardwareEnabled()).toBe(true);
  });

  it('names each switch with its codes', () => {
    expect(Condo.PARAMS.RESIDENCE_CREATION).toEqual({
      KEY: 'residenceCreation',
      PERMITTED: 'PERMITTED',
      PROHIBITED: 'PROHIBITED',
    });
  });
});
