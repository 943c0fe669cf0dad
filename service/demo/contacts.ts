/*
 * Stores the people whom the gate knows: a hand-written list with varied types and documents, then
 * generated visitors that make the list long. The ids come back in that same order, which matters
 * because seedAccesses picks guests by position and reads a vehicle from the first.
 */
import { type Contact, contacts } from '../records/contacts';
import { vehicles } from '../records/vehicles';

/**
 * The optional third part replaces the generated fields of the same name. An empty ids list
 * therefore leaves the driver without documents.
 */
const GUESTS: [name: string, type: Contact['type'], more?: Partial<Contact>][] = [
  [
    'Joaquim Peixoto',
    'PROVIDER',
    {
      company: 'Peixoto Hidráulica',
      service: 'Encanador',
      obs: 'Atende aos sábados.',
      phones: ['41988112233', '4133221100'],
      ids: [
        { type: 'CPF', number: '39053344705', pictures: [] },
        { type: 'RG', number: '84512307', pictures: [] },
      ],
    },
  ],
  ['Marlene Duarte', 'EMPLOYEE', { service: 'Diarista' }],
  ['Rafael Torres', 'DELIVERYMAN', { company: 'Rápido Sul' }],
  [
    'Elevadores Paraná',
    'SUPPLIER',
    { company: 'Elevadores Paraná', service: 'Manutenção de elevadores', emails: ['contato@elevadores.test'] },
  ],
  ['Jardins Verdes', 'SUPPLIER', { company: 'Jardins Verdes', service: 'Jardinagem' }],
  ['Lucas Pereira', 'VISITOR'],
  ['Mariana Alves', 'VISITOR'],
  ['Pedro Henrique Gomes', 'VISITOR'],
  ['Sofia Ribeiro', 'VISITOR'],
  ['Emma Fischer', 'VISITOR', { ids: [{ type: 'PASSPORT', number: 'C4X7Y91K', pictures: [] }] }],
  ['Wagner Leal', 'DRIVER', { ids: [] }],
  ['Cláudia Barros', 'PUBLIC_AGENT', { service: 'Agente de saúde' }],
];

/** The people known to the gate; yields their ids. */
export function seedContacts(condo: string, createdBy: string, cpf: (n: number) => string): string[] {
  const van = vehicles.insert({ condo, createdBy, plate: 'BCR7K14', brand: 'FIAT', model: 'Fiorino', color: 'BRANCO' })._id;
  const first = ['Alice', 'Bernardo', 'Camila', 'Diego', 'Elisa', 'Felipe', 'Gabriela', 'Heitor', 'Ivone'];
  const last = ['Azevedo', 'Barbosa', 'Cardoso', 'Dias'];
  // Nine first names with four surnames give 36 visitors, from Alice Azevedo to Ivone Dias, 48
  // contacts with the list above.
  const more = last.flatMap((family) => first.map((name): (typeof GUESTS)[number] => [`${name} ${family}`, 'VISITOR']));
  return [...GUESTS, ...more].map(([name, type, values], index) => {
    // Only the first word is the first name: Pedro Henrique Gomes becomes Pedro and Henrique
    // Gomes.
    const [firstName, ...rest] = name.split(' ');
    // Phone and CPF follow from the index, so they differ between contacts: index 1 gets
    // 41991040503 and cpf(201).
    const { _id } = contacts.insert({
      condo,
      createdBy,
      createdAs: 'GATEKEEPER',
      firstName,
      lastName: rest.join(' '),
      type,
      phones: [`419${String(91_000_000 + index * 40_503)}`],
      ids: [{ type: 'CPF', number: cpf(200 + index), pictures: [] }],
      ...(index === 0 && { condoVehicles: [van] }),
      ...values,
    });
    return _id;
  });
}
