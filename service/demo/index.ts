/*
 * Sets up the whole demo: people, three condos, their homes, who belongs where, and then the
 * content. Each stage uses ids from the one before, so people come before the condos they create,
 * and homes before the residents who join them. The ids are then gathered in cast, which most of
 * the other seeds take. Seeds that need stored records of others run after the awaited group.
 */
import { type Condo, condos } from '../records/condos';
import type { User } from '../records/person';
import { type Residence, residences } from '../records/residences';
import { users } from '../records/users';
import { joinUnit, placeIn, setVoter } from '../resources/links';
import { hashed } from '../serving/accounts';
import { seedAccesses } from './accesses';
import { seedAds } from './ads';
import { seedChats } from './chats';
import { seedContacts } from './contacts';
import { seedDevices } from './devices';
import { seedDocuments } from './documents';
import { seedFinance } from './finance';
import { seedFaqs, seedPartners } from './help';
import { seedHouseholds } from './households';
import { seedKeys } from './keys';
import { seedLostAndFounds } from './lost-and-founds';
import { seedMaintenance } from './maintenance';
import { seedMaintenanceTickets } from './maintenance-tickets';
import { seedNotebook } from './notebook';
import { building, portrait } from './pictures';
import { seedPolls } from './polls';
import { seedPosts } from './posts';
import { seedRatings } from './ratings';
import { seedReservationLocals } from './reservation-locals';
import { seedReservations } from './reservations';
import { seedVirtualKeys } from './virtual-keys';

const PASSWORD = 'moradix123';
/**
 * Fixed ids let holdsDemo recognise an earlier seeding and let the code below name a condo before
 * it is stored.
 */
const AURORA = '65a1f00000000000000000a1';
const VILA = '65a1f00000000000000000a2';
const IPE = '65a1f00000000000000000a3';

/**
 * Lists the eight people created by name in seedDemo, and has to follow when their logins or roles
 * change. The twenty neighbours use morador1 to morador20 with the same password and are left out
 * here.
 */
export const SIGN_INS = `Demonstração: todos entram com a senha ${PASSWORD}
  ana@moradix.test    síndica do Residencial Aurora
  gil@moradix.test    administrador
  caio@moradix.test   porteiro
  davi@moradix.test   zelador
  bruno@moradix.test  morador do 101A
  carla@moradix.test  moradora do 202B
  eva@moradix.test    espera aprovação
  nina@moradix.test   ainda sem condomínio`;

/**
 * Looks only for the Aurora condo, so it turns true as soon as that record is stored, while later
 * seeds may still be running.
 */
export const holdsDemo = (): boolean => condos.get(AURORA) !== undefined;

/** A valid CPF for the nth person. */
function cpf(n: number): string {
  const digits = [...String(529_000_000 + n * 7919)].map(Number);
  for (const length of [9, 10]) {
    const sum = digits.reduce((total, digit, index) => total + digit * (length + 1 - index), 0);
    digits.push(((sum * 10) % 11) % 10);
  }
  return digits.join('');
}

const NEIGHBOURS =
  `Helena Prado|Marcos Vieira|Júlia Tavares|Otávio Lins|Renata Farias|Paulo Siqueira|Beatriz Nogueira|Tiago Moura|Lúcia Amaral|Sérgio Bastos|Isabela Rocha|André Coelho|Vera Queiroz|Fábio Drummond|Cecília Ramos|Antônio Brito|Larissa Paiva|Roberto Antunes|Simone Valença|Igor Meireles`.split(
    '|',
  );

export async function seedDemo(whiteLabel: string): Promise<void> {
  // Hashed once and shared by everyone, instead of once per person.
  const password = await hashed(PASSWORD);
  let count = 0;
  const person = async (name: string, login: string, values: Partial<User> = {}): Promise<string> => {
    // Taken before the first await, so the numbers follow the order of the calls even when many
    // run at once: Ana is 0, Nina 7, the neighbours 8 to 27. Phone, CPF and birth date derive from
    // it. Bruno, with n = 4, gets 11981239995 and 1986-05-21; days stop at 28, so every date
    // exists.
    const n = count++;
    const [firstName, ...rest] = name.split(' ');
    const { _id } = users.insert({
      firstName,
      lastName: rest.join(' '),
      email: `${login}@moradix.test`,
      password,
      activated: true,
      phones: [`119${String(81_234_567 + n * 1_357).slice(0, 8)}`],
      ids: [{ type: 'CPF', number: cpf(n), pictures: [] }],
      birthDate: `${1958 + ((n * 7) % 44)}-${String(1 + (n % 12)).padStart(2, '0')}-${String(1 + ((n * 5) % 28)).padStart(2, '0')}`,
      picture: (await portrait(name, n))._id,
      ...values,
    });
    return _id;
  };

  // Nina is created last and not kept, as nothing below places her in a condo.
  const [ana, gil, caio, davi, bruno, carla, eva] = await Promise.all([
    person('Ana Lima', 'ana', { occupation: 'Arquiteta', maritalStatus: 'MARRIED' }),
    person('Gil Teixeira', 'gil', { occupation: 'Contador' }),
    person('Caio Mendes', 'caio', { occupation: 'Porteiro' }),
    person('Davi Souza', 'davi', { occupation: 'Zelador' }),
    person('Bruno Carvalho', 'bruno', { occupation: 'Professor', maritalStatus: 'SINGLE' }),
    person('Carla Menezes', 'carla', { occupation: 'Enfermeira' }),
    person('Eva Martins', 'eva'),
    person('Nina Castro', 'nina'),
  ]);
  const neighbours = await Promise.all(NEIGHBOURS.map((name, index) => person(name, `morador${index + 1}`)));

  // Waits for the picture, then stores the condo with Ana as its creator, so her id has to be
  // known by now. The values come last and may replace any field.
  const condo = async (_id: string, name: string, type: Condo['type'], values: Partial<Condo>): Promise<void> => {
    const picture = await building(name, type!);
    condos.insert({ _id, whiteLabel, name, type, pictures: [picture._id], country: 'Brasil', createdBy: ana, ...values });
  };
  await Promise.all([
    condo(AURORA, 'Residencial Aurora', 'APARTMENT', {
      address: 'Avenida Sete de Setembro',
      number: '4200',
      neighborhood: 'Água Verde',
      city: 'Curitiba',
      state: 'PR',
      zipCode: '80240-000',
      cnpj: '11222333000181',
      phones: ['4133224455'],
      blockNames: ['A', 'B'],
      generalInfo: [
        { label: 'Administração', content: 'Sala ao lado do salão de festas, de segunda a sexta, das 9h às 17h' },
        { label: 'Mudanças', content: 'De segunda a sábado, das 8h às 18h\nReserve o elevador de serviço na portaria' },
      ],
      params: {
        privateOccurrencesCreation: 'ANYONE',
        publicOccurrencesCreation: 'ANYONE',
        finance: 'ANYONE',
        commentsModeration: 'NONE',
        gateChat: 'ENABLED',
        virtualKey: 'ENABLED',
        cameras: 'ENABLED',
        residenceHardwareEventsHistory: 'ENABLED',
      },
      linear: { enabled: true, residentQrCode: true, receivers: [{ serial: 'AURORA-GARAGEM', name: 'Portão da garagem' }] },
      intelbras: { enabled: true },
      hardwareParams: { residentPrintedQrCode: true, visitorsQRCodeFromUser: 'ENABLED' },
    }),
    condo(VILA, 'Vila São João', 'HOUSE', {
      address: 'Rua das Palmeiras',
      number: '75',
      neighborhood: 'Jardim América',
      city: 'Campinas',
      state: 'SP',
      zipCode: '13076-000',
      phones: ['1932554400'],
      params: { newUsers: 'NO_NEED_REQUEST', residenceCreation: 'PERMITTED', commentsModeration: 'NONE' },
      customLabels: {
        resident: { singular: 'morador', plural: 'moradores' },
        residence: { singular: 'casa', plural: 'casas' },
        condo: { singular: 'vila', plural: 'vilas' },
      },
    }),
    condo(IPE, 'Centro Empresarial Ipê', 'BUSINESS', {
      address: 'Avenida Paulista',
      number: '1000',
      neighborhood: 'Bela Vista',
      city: 'São Paulo',
      state: 'SP',
      zipCode: '01310-100',
      cnpj: '33444555000181',
      phones: ['1132880010'],
    }),
  ]);

  const unit = (home: string, identification: string, values: Partial<Residence>): string =>
    residences.insert({
      condo: home,
      identification,
      params: { residentCanUsePanicEvent: true, residentCanUseVirtualKey: true, residentCanUseQRCode: true },
      createdBy: ana,
      createdAs: 'ADMIN',
      ...values,
    })._id;
  // Gives 2 * 3 * 4 = 24 flats in the order 101A to 304A, then 101B to 304B. The order matters
  // below, where neighbours fill the free ones from the front.
  const flats = ['A', 'B'].flatMap((block) =>
    [1, 2, 3].flatMap((floor) =>
      [1, 2, 3, 4].map((door) =>
        unit(AURORA, `${floor}0${door}${block}`, {
          type: 'APARTMENT',
          block,
          number: `${floor}0${door}`,
          extensionLine: `${floor}0${door}`,
        }),
      ),
    ),
  );
  const houses = [1, 2, 3, 4, 5, 6, 7, 8].map((number) =>
    unit(VILA, `Casa ${number}`, { type: 'HOUSE', number: String(number), address: 'Rua das Palmeiras', zipCode: '13076-000' }),
  );
  // Cutting off the five characters of 'Sala ' leaves the number, such as 101.
  ['Sala 101', 'Sala 102', 'Sala 201', 'Sala 202'].forEach((name) =>
    unit(IPE, name, { type: 'BUSINESS', number: name.slice(5), company: 'Escritório' }),
  );

  // One person may hold several places: Ana is owner and admin in Aurora but an ordinary member in
  // Vila, and Gil is an admin in two condos.
  placeIn(AURORA, ana, 'condosOwner');
  placeIn(AURORA, ana, 'condosAdmin');
  placeIn(AURORA, gil, 'condosAdmin');
  placeIn(AURORA, caio, 'condosGatekeeper');
  placeIn(AURORA, davi, 'condosJanitor');
  placeIn(AURORA, bruno, 'condos');
  placeIn(AURORA, carla, 'condos');
  placeIn(AURORA, eva, 'condosRequester');
  placeIn(VILA, ana, 'condos');
  placeIn(VILA, neighbours[0]!, 'condosOwner');
  placeIn(VILA, neighbours[0]!, 'condosAdmin');
  placeIn(IPE, gil, 'condosOwner');
  placeIn(IPE, gil, 'condosAdmin');

  // Finds an Aurora flat by its name. The ! hides a miss: a name that is not among the 24 gives
  // undefined, so callers have to spell it exactly.
  const flat = (name: string): string => flats.find((id) => residences.get(id)!.identification === name)!;
  joinUnit(flat('101A'), ana);
  setVoter(flat('101A'), ana);
  joinUnit(flat('101A'), bruno);
  joinUnit(flat('202B'), carla);
  setVoter(flat('202B'), carla);
  joinUnit(houses[0]!, ana);
  // Must come after the joins above, which take 101A and 202B; 22 flats remain.
  const free = flats.filter((id) => residences.get(id)!.users.length === 0);
  // The first neighbour runs Vila and gets no home. The next fourteen fill flats from 102A to
  // 103B, the last five Casa 2 to Casa 6, as index 14 gives houses[1] and Ana has houses[0]. Other
  // seeds count on this: Marcos Vieira in 102A, Júlia Tavares in 103A and neighbours[3] in 104A.
  neighbours.slice(1).forEach((neighbour, index) => {
    const home = index < 14 ? AURORA : VILA;
    placeIn(home, neighbour, 'condos');
    const place = index < 14 ? free[index]! : houses[index - 13]!;
    joinUnit(place, neighbour);
    setVoter(place, neighbour);
  });

  const guests = seedContacts(AURORA, caio, cpf);
  const cast = { aurora: AURORA, vila: VILA, ana, gil, caio, davi, bruno, carla, eva, neighbours, flat, guests };
  seedPosts(cast);
  await seedPolls(cast);
  seedAccesses(cast);
  seedNotebook(AURORA, caio, gil);
  seedFaqs(AURORA, ana);
  // These run side by side and may interleave at each await, so none of them should depend on what
  // another one in the group stores.
  await Promise.all([
    seedHouseholds(ana),
    seedReservationLocals(AURORA, ana),
    seedPartners(),
    seedDocuments(AURORA, ana),
    seedFinance(cast),
    seedMaintenance(cast),
    seedMaintenanceTickets(cast),
    seedAds(cast),
    seedLostAndFounds(cast),
  ]);
  seedVirtualKeys(AURORA, ana);
  seedReservations(cast);
  seedRatings(cast);
  seedKeys(cast);
  // Has to wait for seedHouseholds: without its vehicles the car lookups give undefined, and
  // requests and garage passes would be stored without a car.
  seedDevices(cast);
  seedChats(caio, [
    {
      resident: carla,
      unit: flat('202B'),
      lines: [
        'Boa tarde! Chegou alguma encomenda para o 202B?',
        'Boa tarde, Carla. Chegou uma caixa agora há pouco.',
        'Ótimo, desço em dez minutos para buscar. Obrigada!',
      ],
    },
  ]);
}
