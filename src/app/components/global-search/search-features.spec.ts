/*
 * Runs the search for users built from plain data and compares the names found, joined in the
 * order returned, so the sorting is checked too.
 */
import { expect, it } from 'vitest';
import { Json } from '@app/models/entity';
import { User } from '@app/models/user';
import { findFeatures } from './search-features';

const found = (role: string, text: string, params: Json = {}) =>
  findFeatures(new User({ [role]: [{ _id: 'c1', params }] }), text)
    .map(({ name }) => name)
    .join(', ');

// An empty expectation means that nothing is found: "criar" fits only words that managers get.
it.each<[string, string, string, Json?]>([
  ['condos', 'Ocorrencia', 'Ocorrências'],
  ['condos', 'pacote', 'Encomendas'],
  ['condos', 'encomendas', '', { deliveries: 'DISABLED' }],
  ['condos', 'criar', ''],
  ['condosOwner', 'reser', 'Locais de Reserva, Reservas'],
  ['condosOwner', 'condom', 'Condomínio, Condôminos, Meus condomínios'],
  ['condos', 'Visualizar câmeras', 'Cameras'],
  ['condos', 'dinheiro', ''],
  ['condosOwner', 'dinheiro', 'Financeiro'],
])('one of %s who looks for "%s" finds "%s"', (role, text, names, params) => expect(found(role, text, params)).toBe(names));

// The blank at the end splits off an empty word, which each text includes.
it('lists every feature for an empty word', () => expect(found('condos', 'avisos ')).toMatch(/Avisos.*Encomendas/));
