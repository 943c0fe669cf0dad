import type { FastifyInstance } from 'fastify';
import { ref, text } from '../engine/fields';
import { page, timeOf } from '../engine/page';
import type { RecordOf, Row } from '../engine/store';
import { escapeHtml, fullName } from '../engine/text';
import { Collection } from '../records/collection';
import { hardwareEvents } from '../records/hardware-events';
import { MANAGERS } from '../records/roles';
import { users } from '../records/users';
import { serve } from '../serving/resource';

const fields = { condo: ref('condos', { fixed: true }), name: text({ min: 1 }) };

/** The outputs of a condo's access hardware: each opens a gate or a door. */
export const actuators = new Collection('actuators', fields, { index: ['condo'] });

export function serveActuators(app: FastifyInstance): void {
  serve(app, {
    collection: actuators,
    paths: 'condos/:condo/actuators',
    rights: { list: MANAGERS, create: MANAGERS, update: MANAGERS, remove: MANAGERS },
    order: 'name',
  });
}

/** Milliseconds in which people who open the same gate mean one opening: a second command would turn it back. */
const TOGETHER = 3000;
/** Who has driven which output last. */
const lastDriven = new Map<string, { user: string; time: number }>();

/**
 * Drives the output, and tells of it like the hardware does. `local`: what it opens. Yields that event, which names the
 * output only where it was driven.
 */
export function fire({ _id, condo, name }: RecordOf<typeof fields>, cause: { user: string; residence?: string; local?: string }): Row {
  const time = Date.now();
  const last = lastDriven.get(_id);
  // Whoever presses again means it.
  const isOpening = !!last && last.user !== cause.user && time - last.time < TOGETHER;
  if (!isOpening) lastDriven.set(_id, { user: cause.user, time });
  const event = { eventType: 'TRIGGER', label: 'Chave virtual acionada', serial: isOpening ? undefined : name } as const;
  return hardwareEvents.insert({ ...event, condo, createdBy: cause.user, ...cause });
}

/** Shows what the service has opened: no real gate stands behind it. */
export function serveFirings(app: FastifyInstance): void {
  const newestFirst = () =>
    hardwareEvents
      .find(({ eventType, serial }) => eventType === 'TRIGGER' && !!serial)
      .reverse()
      .map(({ _id, createdAt, serial, local, user }) => ({ _id, createdAt, actuator: serial, key: local, user }));
  app.get('/actuators.json', async () => newestFirst());
  app.get('/actuators', async (_request, reply) => {
    const list = newestFirst().map(
      ({ createdAt, actuator, key, user }) => `<article>
        <h2>${escapeHtml(actuator ?? '')}</h2>
        <p class="note">${timeOf(createdAt)}</p>
        <p>Chave "${escapeHtml(key ?? '')}", ${escapeHtml(fullName(users.get(user)))}</p>
      </article>`,
    );
    return page(reply, 'Acionamentos', list.join('') || '<p>Nada foi acionado ainda.</p>');
  });
}
