/*
 * Checks how a status gets its label and colour, and what the ticket form sends for new and
 * existing tickets.
 */
import { describe, expect, it } from 'vitest';
import { buildMaintenanceTicket, buildMaintenanceTicketStatusChange } from '@app/models/maintenance-ticket';
import { TicketForm } from './ticket-form';

const UNITS = [
  { _id: 'u1', identification: '101' },
  { _id: 'u2', identification: '202' },
];
const TICKET = { _id: 't', title: 'Lâmpada', description: 'Queimou', type: 'ELECTRIC', files: ['f1'] };

// CLOSED stands for a status that the labels do not know; like a missing one, it falls back to the
// pending label and its grey.
describe('a ticket', () => {
  it.each([
    ['DONE', 'Concluído', '#28a745'],
    ['CLOSED', 'Pendente', '#6c757d'],
    [undefined, 'Pendente', '#6c757d'],
  ])('of the status %s is called "%s"', (status, label, color) => {
    expect(buildMaintenanceTicket({ ...TICKET, status }).statusLabel).toBe(label);
    expect(buildMaintenanceTicketStatusChange({ type: status })).toMatchObject({ typeLabel: label, typeLabelColor: color });
  });
});

describe('the form of a ticket', () => {
  it("reports for a resident's first unit, and for none where there is none", () => {
    const sent = (units: typeof UNITS) => new TicketForm(undefined, units).draft.read().residence;
    expect([sent(UNITS), sent([])]).toEqual(['u1', null]);
  });

  // The unit u2 is among the resident's units and sold is not, yet both have to survive an edit of
  // the title.
  it.each(['u2', 'sold'])("keeps the ticket's own unit %s, and sends what was changed alone", (residence) => {
    const form = new TicketForm(buildMaintenanceTicket({ ...TICKET, residence }), UNITS);
    form.group.patchValue({ title: 'Lâmpada do hall' });
    expect(form.draft.read()).toMatchObject({ residence, files: ['f1'] });
    // Unit and files are in the full draft but not among the changes, because nobody touched them.
    expect(form.draft.changes()).toEqual({ title: 'Lâmpada do hall' });
  });
});
