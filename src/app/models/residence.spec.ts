/*
 * Checks that a unit is built as the class of its type, whom it lists as its people, and how an
 * apartment gets its name. The first two go through the builder or the constructor; the name comes
 * from a static method that needs no unit.
 */
import { describe, expect, it } from 'vitest';
import { ApartmentResidence, BusinessResidence, HouseResidence, Residence, ResidenceBuilder } from './residence';

describe('Residence', () => {
  it.each([
    ['APARTMENT', ApartmentResidence],
    ['HOUSE', HouseResidence],
    ['BUSINESS', BusinessResidence],
    ['OTHER', Residence],
    [undefined, Residence],
  ])('of type %s is built as its kind', (type, kind) => {
    // Compares the constructor itself, since an instance check against `Residence` would also
    // accept the subclasses.
    expect(ResidenceBuilder.build({ _id: 'r', type }).constructor).toBe(kind);
  });

  it('stays what it is when built again, and an id stays an id', () => {
    const residence = new Residence({ _id: 'r' });
    expect(ResidenceBuilder.build(residence)).toBe(residence);
    expect(ResidenceBuilder.build('r')).toBe('r');
    expect(ResidenceBuilder.build(null)).toBeNull();
    expect(ResidenceBuilder.reference('r')?._id).toBe('r');
  });

  it('lists a voter who lives there once, another one last', () => {
    const idsWith = (voter: string) => new Residence({ users: ['a', { _id: 'b' }], voter }).residenceUsers.map((user) => user.id);
    expect(idsWith('a')).toEqual(['a', 'b']);
    expect(idsWith('c')).toEqual(['a', 'b', 'c']);
    // Somebody who only asked to join doesn't count as living there.
    expect(new Residence({ requesters: ['a'] }).isEmpty()).toBe(true);
  });

  // Without a mask, floor, number and upper-case block are joined: '12' + '01' + 'B'. With
  // 'AA.NNN-B', floor 2 becomes '02', number 1 becomes '001', and the block stays lower-case. A
  // number longer than its run isn't cut: '12345' survives 'nnnn'.
  it.each([
    ['01', '12', 'b', undefined, '1201B'],
    ['7', '3', 'c', '', '37C'],
    ['1', '2', 'a', 'AA.NNN-B', '02.001-a'],
    ['12345', '', '', 'nnnn', '12345'],
  ])('number %s, floor %s, block %s, mask %s', (number, floor, block, mask, name) => {
    expect(Residence.createApartmentIdentification(number, floor, block, mask)).toBe(name);
  });
});
