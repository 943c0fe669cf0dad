/*
 * Checks what a user works out from the lists of condos and units it is built with: the default
 * condo, the role, the residences, the step of the sign-up and the approval. Each test builds a
 * `User` from plain data and reads it back. The test of changing condos is one sequence on a
 * single user, where each step rests on the one before. The last two cover the identity documents
 * and the body that is sent to the service.
 */
import { describe, expect, it } from 'vitest';
import { IdDocument } from './id-document';
import { User } from './user';

/**
 * All that the sign-up asks of the person, but no condo; the tests below take away or add one
 * thing.
 */
const registered = { firstName: 'Ana', lastName: 'de Lima', ids: [{ type: 'CPF' }], birthDate: '1990-05-20', phones: ['1'] };

describe('User', () => {
  describe('default condo', () => {
    const lists = { condosOwner: ['o'], condosAdmin: ['a'], condosGatekeeper: ['g'], condos: ['u'] };

    // A default that was sent counts only as a record whose condo is in one of the lists: { _id:
    // 'g' } is kept, while 'x' and the bare 'g' give way to 'o'. A system administrator keeps even
    // a foreign one, but gets none chosen in its place.
    it.each([
      ['the one sent, when it is one of the lists', { ...lists, defaultCondo: { _id: 'g' } }, 'g'],
      ['the first managed one instead of a foreign one', { ...lists, defaultCondo: { _id: 'x' } }, 'o'],
      ['the first managed one instead of a bare id', { ...lists, defaultCondo: 'g' }, 'o'],
      ['a requested one before a janitor post', { condosJanitor: ['j'], condosRequester: ['r'] }, 'r'],
      ['any one for a system administrator', { ...lists, isSystemAdmin: true, defaultCondo: { _id: 'x' } }, 'x'],
      ['none for a system administrator without one', { ...lists, isSystemAdmin: true }, undefined],
      ['none without condos', { defaultCondo: { _id: 'x' } }, undefined],
    ])('is %s', (_, data, condoId) => expect(new User(data).defaultCondo?._id).toBe(condoId));
  });

  it.each([
    [['condos', 'condosGatekeeper', 'condosAdmin', 'condosOwner'], 'OWNER', 'Síndico'],
    [['condos', 'condosGatekeeper', 'condosAdmin'], 'ADMIN', 'Administrador'],
    [['condos', 'condosGatekeeper'], 'GATEKEEPER', 'Porteiro'],
    [['condosJanitor', 'condos'], 'USER', 'Condômino'],
    [['condosRequester', 'condosJanitor'], 'JANITOR', 'Zelador'],
    [['condosRequester'], 'REQUESTER', 'Solicitante de acesso'],
  ])('with a condo in %j has the role %s', (lists, role, label) => {
    // Puts the same condo 'c' in every list of the row, so that only the precedence of the lists
    // decides the role, not their order in the row.
    const user = new User(Object.fromEntries(lists.map((list) => [list, [{ _id: 'c' }]])));
    expect(user.role).toBe(role);
    expect(user.getUserRoleLabel()).toBe(label);
  });

  it('gets the role and the residence of the condo that it changes to', () => {
    const user = new User({
      condosAdmin: ['a'],
      condos: ['b'],
      defaultResidence: { _id: '1', condo: 'a' },
      residencesUser: [
        { _id: '1', condo: 'a' },
        { _id: '2', condo: 'b' },
      ],
      residencesVoter: [
        { _id: '3', condo: 'b' },
        { _id: '2', condo: 'b' },
        { _id: '4', condo: 'b' },
      ],
    });
    expect([user.role, user.defaultResidence?.['_id']]).toEqual(['ADMIN', '1']);

    user.changeDefaultCondo(user.condos[0]);
    // Units 2, 3 and 4 belong to condo 'b'; the last of them becomes the default.
    expect([user.role, user.defaultResidence?.['_id']]).toEqual(['USER', '4']);

    user.filterResidencesByDefaultCondo();
    // Unit 2 is in both lists but appears once.
    expect(user.getResidences().map((residence) => residence.id)).toEqual(['2', '3', '4']);

    user.changeDefaultCondo(user.condosAdmin[0]);
    // The filter isn't called again here: changing the condo has to renew the filtered list by
    // itself.
    expect(user.getResidences().map((residence) => residence.id)).toEqual(['1']);
  });

  it('without a default condo works in the first one where it lives', () => {
    const user = new User({ isSystemAdmin: true, condosOwner: ['o'], condos: ['u'] });
    // The constructor leaves this system administrator without a default; the filter picks 'u'
    // from `condos`, though 'o' is a managed one.
    user.filterResidencesByDefaultCondo();
    expect(user.defaultCondo?._id).toBe('u');
  });

  // Missing phones mean step one, and missing condos step two. A mere request for a condo
  // completes the sign-up.
  it.each([
    ['step one', { ...registered, phones: [], signupStep: 0 }],
    ['step two', registered],
    ['done', { ...registered, condosRequester: ['c'] }],
  ])('is at %s of the sign-up by what it holds', (step, data) => {
    const user = new User(data);
    // Asks for step one first; 'done' means that neither step applies.
    const reached = user.isOnSignUpStepOne() ? 'step one' : user.isOnSignUpStepTwo() ? 'step two' : 'done';
    expect(reached).toBe(step);
    expect(user.isFullyRegistered()).toBe(step === 'done');
  });

  it('is approved neither by a request nor in a foreign condo', () => {
    const user = new User({ condosRequester: ['r'], condosJanitor: ['j'] });
    // The request for 'r' doesn't count, the janitor's post in 'j' does, and 'x' is in no list.
    expect(['r', 'j', 'x'].filter((condo) => user.isApprovedOnCondo(condo))).toEqual(['j']);
  });

  it('keeps one document of each type', () => {
    const user = new User({
      ids: [
        { type: 'RG', number: '1' },
        { type: 'CPF', number: '52998224725' },
      ],
    });
    expect(user.formattedCpf).toBe('529.982.247-25');
    // Takes the place of the CPF in the list, which stays second; the RA has no forerunner and
    // goes to the end.
    user.cpf = new IdDocument({ type: 'CPF', number: '529.***.***-25' });
    user.ra = new IdDocument({ type: 'RA', number: '7' });
    // A masked number loses its dots and dash and isn't formatted again.
    expect(user.formattedCpf).toBe('529******25');
    expect(user.ids.map((document) => document.type)).toEqual(['RG', 'CPF', 'RA']);
  });

  it('sends condos as bodies, and a marital status only when there is one', () => {
    const body = new User({ condos: ['c'], picture: { _id: 'p', url: 'u' } }).createBackObject();
    // A bare id goes out as a whole body, with null for a time zone that isn't known.
    expect(body.condos[0]).toMatchObject({ _id: 'c', timeZone: null });
    expect(body.picture).toMatchObject({ _id: 'p', url: 'u' });
    expect(body).not.toHaveProperty('maritalStatus');
  });
});
