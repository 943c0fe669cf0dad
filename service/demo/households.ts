/*
 * Gives some homes vehicles, pets and dependents, and one of them emergency contacts. Three tables
 * are keyed by a home's identification, and a single pass over all stored residences picks the
 * matching rows. The residences must therefore exist first, and the seeding of devices later
 * relies on the vehicles stored here.
 */
import { type Dependent, dependents } from '../records/dependents';
import { type Pet, pets } from '../records/pets';
import { residences } from '../records/residences';
import { type Vehicle, vehicles } from '../records/vehicles';
import { portrait } from './pictures';

/**
 * The keys must match the identification exactly, or the rows are silently left out. A type is
 * given only for bicycles, motorcycles and trucks. The device requests and gate passes look up the
 * cars of 101A, 103A and 202B, so those three should keep one.
 */
const VEHICLES: Record<string, Partial<Vehicle>[]> = {
  '101A': [
    { plate: 'AYB4C21', brand: 'HONDA', model: 'Fit', color: 'PRATA', parkingSpot: 'G1-12' },
    { type: 'BICYCLE', chassis: 'CAL2023A', brand: 'CALOI', model: 'City Tour', color: 'VERDE' },
  ],
  '102A': [{ plate: 'BCD2E34', brand: 'FIAT', model: 'Argo', color: 'BRANCO', parkingSpot: 'G1-14' }],
  '103A': [{ plate: 'AXT9087', brand: 'VOLKSWAGEN', model: 'Gol', color: 'VERMELHO' }],
  '201A': [{ type: 'MOTORCYCLE', plate: 'BEE1F22', brand: 'YAMAHA', model: 'Fazer 250', color: 'AZUL' }],
  '202B': [{ plate: 'AQW3G45', brand: 'CHEVROLET', model: 'Onix', color: 'PRETO', parkingSpot: 'G2-03' }],
  '203A': [{ type: 'TRUCK', plate: 'AKL7H68', brand: 'IVECO', model: 'Daily', color: 'BRANCO' }],
  '301A': [{ plate: 'BDF5J79', brand: 'TOYOTA', model: 'Corolla', color: 'CINZA', parkingSpot: 'G2-11' }],
};

/**
 * The rows are uneven on purpose of the data's shape: the fish of 302A has nothing but a specie,
 * so readers of pets meet records without a name.
 */
const PETS: Record<string, Partial<Pet>[]> = {
  '101A': [{ specie: 'CAT', name: 'Mingau', breed: 'Siamês', sex: 'MALE', size: 'SMALL', birthDate: '2021-03-14' }],
  '102A': [{ specie: 'DOG', name: 'Thor', breed: 'Labrador', sex: 'MALE', size: 'BIG', birthDate: '2019-08-02' }],
  '104A': [{ specie: 'BIRD', name: 'Kiko', breed: 'Calopsita', size: 'SMALL' }],
  '202B': [{ specie: 'DOG', name: 'Amora', breed: 'Beagle', sex: 'FEMALE', size: 'MEDIUM', birthDate: '2022-11-20' }],
  '302A': [{ specie: 'FISH' }],
};

/**
 * The 'Sala' keys belong to the business condo, the others to flats, so one table serves two
 * condos.
 */
const DEPENDENTS: Record<string, Partial<Dependent>[]> = {
  '101A': [{ name: 'Clara Lima', kinship: 'Filha', birthDate: '2014-06-09', phone: '41991234567', cpf: '39053344705' }],
  '102A': [{ name: 'Miguel Vieira', kinship: 'Filho', birthDate: '2010-02-25', phone: '41992345678', rg: '123456789' }],
  '202B': [
    {
      name: 'Dona Iracema Menezes',
      kinship: 'Mãe',
      birthDate: '1941-09-30',
      specialNeeds: true,
      specialNeedsDetails: 'Usa cadeira de rodas',
    },
  ],
  '301A': [{ name: 'Sofia Bastos', kinship: 'Sobrinha', birthDate: '2008-12-01', phone: '41993456789' }],
  'Sala 101': [{ name: 'Tânia Freitas', kinship: 'Recepcionista', phone: '11994567890', cpf: '11144477735' }],
  'Sala 201': [{ name: 'Wilson Prado', kinship: 'Contador', phone: '11995678901' }],
};

/** What some households have registered of their home, and whom to call for one of them. */
export async function seedHouseholds(createdBy: string): Promise<void> {
  // Goes through the homes of all condos and compares only the identification. Two condos with a
  // home of the same name would both get its rows. A home without identification, or one not in a
  // table, gets nothing from it.
  for (const { _id: residence, condo, identification = '' } of residences.all()) {
    const home = { condo, residence, createdBy };
    for (const vehicle of VEHICLES[identification] ?? []) vehicles.insert({ ...home, ...vehicle });
    for (const pet of PETS[identification] ?? []) pets.insert({ ...home, ...pet });
    // The portraits are awaited one after another, with an index that starts at 0 again in each
    // home.
    for (const [index, dependent] of (DEPENDENTS[identification] ?? []).entries()) {
      dependents.insert({ ...home, ...dependent, picture: (await portrait(dependent.name!, index))._id });
    }
    if (identification === '101A') {
      residences.set(residence, {
        emergencyContacts: [
          { name: 'Regina Lima', phone: '(41) 99876-5432', parentage: 'Mãe' },
          { name: 'Dr. Paulo Nunes', phone: '(41) 3322-1100', parentage: '' },
        ],
      });
    }
  }
}
