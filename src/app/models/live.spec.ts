/*
 * Pins down what the records wrapped by `live` promise: computed values follow their fields, they
 * can be built inside a computed value, they copy like plain objects, and they clean only later
 * assignments.
 */
import { computed } from '@angular/core';
import { describe, expect, it } from 'vitest';
import { Condo } from './condo';
import { CondoContact, Contact } from './contact';
import { User } from './user';

describe('live records', () => {
  it('tell a reader of any change, through accessors and methods too', () => {
    const user = new User({ _id: 'u', firstName: 'Ana', condosAdmin: ['a'], condos: ['b'] });
    const shown = computed(() => `${user.fullName}, ${user.roleLabel}`);
    expect(shown()).toBe('Ana , Administrador');

    user.lastName = 'Lima';
    // The first entry of `condos` becomes the default, which turns the role from administrator to
    // resident.
    user.changeDefaultCondo(user.condos[0]);
    expect(shown()).toBe('Ana Lima, Condômino');
  });

  // Angular forbids changing a signal inside a computed value, so a constructor must do its
  // assigning before it wraps the record.
  it('can be built inside a computed value', () => {
    const role = computed(() => new User({ _id: 'u', condosAdmin: ['a'] }).role);
    expect(role()).toBe('ADMIN');
  });

  it('copy, spread and serialise like plain records', () => {
    const condo = new Condo({ _id: 'c', name: 'Aurora' });
    expect({ ...condo }.name).toBe('Aurora');
    expect(Object.assign(new Condo(), condo).name).toBe('Aurora');
    expect(JSON.parse(JSON.stringify(condo))).toMatchObject({ _id: 'c', name: 'Aurora' });
  });

  it('clean what is assigned, but keep what the service sent', () => {
    // "(11) 9" would lose its punctuation if assigned, but a value given to the constructor passes
    // no cleaner.
    const contact = new CondoContact({ _id: 'k', phones: ['(11) 9'], emails: ['a@b'], company: 'Luz' });
    expect(contact.phones).toEqual(['(11) 9']);

    contact.phones = ['(11) 98765-4321', '', '119****4321'];
    contact.emails = ['a@b.com', 'a@b.c', 'a***@b', 'nobody'];
    expect(contact.phones).toEqual(['11987654321', '119****4321']);
    expect(contact.emails).toEqual(['a@b.com', 'a***@b']);

    contact.maskSensitiveData('phones');
    expect(contact.phone).toBe('119');
    contact.construcEmptyObject();
    expect(contact).toEqual(new CondoContact());
    expect(contact).toBeInstanceOf(Contact);
  });
});
