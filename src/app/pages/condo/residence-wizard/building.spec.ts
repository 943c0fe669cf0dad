/*
 * Pins down how the apartments of a building are numbered and named, and how they are compared
 * with those a condo already has. An identification is the number followed by the block in
 * capitals, and the later cases build on this.
 */
import { describe, expect, it } from 'vitest';
import { createBlocks, exampleNumber, findClash, missingFrom } from './building';

/**
 * One block named "a". The counts are texts, as in "02", which has to act like 2.
 */
const shape = (numberOfFloors: string, groundApartments: boolean, numberOfApartmentsPerFloor: string, shouldAddZero: boolean) => ({
  numberOfBlocks: '1',
  blockNames: ['a'],
  numberOfFloors,
  groundApartments,
  numberOfApartmentsPerFloor,
  shouldAddZero,
});

describe('the apartments of a building', () => {
  // A number is the floor followed by the place on it. With ground apartments, three floors count
  // 0, 1, 2 instead of 1, 2, 3. From ten floors on, the floor takes two digits, even where the
  // highest is 9. `shouldAddZero` puts a zero between floor and place, also before a place of two
  // digits: floor 1, place 10 gives 1010.
  it.each([
    [shape('3', false, '2', false), '11 12 21 22 31 32'],
    [shape('3', true, '2', false), '01 02 11 12 21 22'],
    [shape('3', true, '2', true), '001 002 101 102 201 202'],
    [shape('10', true, '1', false), '001 011 021 031 041 051 061 071 081 091'],
    [shape('11', false, '1', true), '0101 0201 0301 0401 0501 0601 0701 0801 0901 1001 1101'],
    [shape('02', false, '10', true), '101 102 103 104 105 106 107 108 109 1010 201 202 203 204 205 206 207 208 209 2010'],
  ])('%o', (building, numbers) => {
    expect(
      createBlocks(building)[0]
        .residences.map(({ number }) => number)
        .join(' '),
    ).toBe(numbers);
  });

  it('are named after their block in capitals', () => {
    // The block keeps its name as typed, while its residences carry it in capitals.
    const [first, second] = createBlocks({ ...shape('1', false, '1', false), blockNames: ['Torre ç', 'b'] });
    expect([first.block, first.residences]).toEqual([
      'Torre ç',
      [{ number: '11', block: 'TORRE Ç', identification: '11TORRE Ç', type: 'APARTMENT' }],
    ]);
    expect(second.residences[0].identification).toBe('11B');
  });

  it('give the example of the form', () => {
    expect([exampleNumber(9, false), exampleNumber(9, true), exampleNumber(10, false), exampleNumber(10, true)]).toEqual([
      '11',
      '101',
      '011',
      '0101',
    ]);
  });

  it('are new unless the condo has their number in their block, or their identification', () => {
    const [{ residences }] = createBlocks(shape('2', false, '3', false));
    // The building has 11 to 13 and 21 to 23 in block A. The first two entries match by number and
    // block, even with 12 stored as a number; 13 stands in another block; the last carries the
    // identification 21A. That leaves 13, 22 and 23 as new.
    const existing = [
      { number: '11', block: 'A' },
      { number: 12 as unknown as string, block: 'A' },
      { number: '13', block: 'B' },
      { number: '21', block: 'a', identification: '21A' },
    ];
    expect(missingFrom(existing, residences).map(({ number }) => number)).toEqual(['13', '22', '23']);
  });

  it('clash where number and block of two run together to one identification', () => {
    // Eleven apartments on one floor give the numbers 11 to 19, 110 and 111.
    const apartments = (...blockNames: string[]) =>
      createBlocks({ ...shape('1', false, '11', false), blockNames }).flatMap(({ residences }) => residences);
    // Apartment 111 in block 1 and apartment 11 in block 11 both read 1111.
    const clash = [
      { number: '111', block: '1' },
      { number: '11', block: '11' },
    ];
    expect(findClash([], apartments('1', '2'))).toBeUndefined();
    expect(findClash([], apartments('1', '11'))).toMatchObject(clash);
    const existing = apartments('1');
    // The same clash, this time between an apartment the condo has and one about to be added.
    expect(findClash(existing, missingFrom(existing, apartments('11')))).toMatchObject(clash);
  });
});
