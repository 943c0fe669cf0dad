import { ApartmentResidence, Residence } from '@app/models/residence';
import { live } from '@app/models/live';

/** The shape of a condo's buildings, as typed: the counts are texts of one or two digits. */
export interface Building {
  numberOfBlocks: string;
  numberOfFloors: string;
  numberOfApartmentsPerFloor: string;
  blockNames: string[];
  groundApartments: boolean;
  shouldAddZero: boolean;
}

/** An apartment that doesn't exist yet, just as the service takes it. */
export interface NewApartment {
  number: string;
  block: string;
  identification: string;
  type: 'APARTMENT';
}

/** The apartments of one block; its list changes as a whole. */
export class Block {
  expanded = false;

  constructor(
    readonly block: string,
    public residences: readonly NewApartment[],
  ) {
    return live(this);
  }
}

export function createBlocks(building: Building): Block[] {
  const { blockNames, groundApartments, shouldAddZero } = building;
  const floors = Number(building.numberOfFloors);
  const apartments = Number(building.numberOfApartmentsPerFloor);
  const first = groundApartments ? 0 : 1;
  return blockNames.map((name) => {
    const residences: NewApartment[] = [];
    for (let floor = first; floor < first + floors; floor++) {
      const floorText = floorNumber(floor, floors);
      for (let apartment = 1; apartment <= apartments; apartment++) {
        const apartmentText = apartmentNumber(apartment, shouldAddZero);
        residences.push({
          number: floorText + apartmentText,
          block: name.toUpperCase(),
          identification: Residence.createApartmentIdentification(apartmentText, floorText, name),
          type: Residence.TYPES.APARTMENT,
        });
      }
    }
    return new Block(name, residences);
  });
}

/** The number of apartment 1 on floor 1. */
export function exampleNumber(floors: number, shouldAddZero: boolean): string {
  return floorNumber(1, floors) + apartmentNumber(1, shouldAddZero);
}

/** In a tall building every floor takes two digits. */
const floorNumber = (floor: number, floors: number) => String(floor).padStart(floors >= 10 ? 2 : 1, '0');
const apartmentNumber = (apartment: number, shouldAddZero: boolean) => (shouldAddZero ? '0' : '') + apartment;

/** The apartments that the condo doesn't have yet. */
export function missingFrom(existing: readonly Partial<ApartmentResidence>[], apartments: readonly NewApartment[]): NewApartment[] {
  const keyOf = (number: unknown, block: unknown) => JSON.stringify([number, block]);
  const known = new Set(existing.map(({ number, block }) => keyOf(number, block)));
  const named = new Map(existing.map((residence) => [residence.identification, residence]));
  return apartments.filter((apartment) => {
    const { number, block, identification } = apartment;
    const namesake = named.get(identification);
    // Some numbers were stored as such, not as texts.
    return !known.has(keyOf(number, block)) && !known.has(keyOf(Number(number), block)) && !(namesake && isSame(namesake, apartment));
  });
}

/** The first two apartments that would share an identification, which the service refuses: 111 of block 1 and 11 of block 11. */
export function findClash(
  existing: readonly Partial<ApartmentResidence>[],
  missing: readonly NewApartment[],
): [Partial<ApartmentResidence>, NewApartment] | undefined {
  const named = new Map(existing.map((residence) => [residence.identification, residence]));
  for (const apartment of missing) {
    const other = named.get(apartment.identification);
    if (other) return [other, apartment];
    named.set(apartment.identification, apartment);
  }
  return undefined;
}

/** A residence that goes by the apartment's identification is that apartment, unless its own number and block add up to it too. */
function isSame({ number, block }: Partial<ApartmentResidence>, apartment: NewApartment): boolean {
  return String(number) === apartment.number || `${number}${block?.toUpperCase()}` !== apartment.identification;
}
