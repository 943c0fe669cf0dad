import type { FastifyInstance } from 'fastify';
import { randomBytes } from 'node:crypto';
import { renderSVG } from 'uqr';
import { localDay, localNow } from '../engine/days';
import { badRequest, forbidden } from '../engine/failure';
import { code, number, ref, text } from '../engine/fields';
import { page } from '../engine/page';
import { type RecordOf, Table } from '../engine/store';
import { escapeHtml, fullName } from '../engine/text';
import { condos, wordsOf } from '../records/condos';
import { CONTACT_TYPES, contacts } from '../records/contacts';
import { type Occurrence, occurrences, WEEK } from '../records/occurrences';
import { residences } from '../records/residences';
import { has, MEMBERS, STAFF } from '../records/roles';
import { userContacts } from '../records/user-contacts';
import { users } from '../records/users';
import { route } from '../serving/resource';
import { accesses } from './accesses';

const fields = {
  condo: ref('condos', { fixed: true }),
  type: code(['QR', 'SN', 'VEHICLE_PLATE']),
  serial: text(),
  condoContact: ref('contacts'),
  userContact: ref('user-contacts'),
  /** The liberation for which a resident sent it. */
  permission: ref('occurrences'),
  residence: ref('residences'),
  condoVehicle: ref('vehicles'),
  accessType: code(CONTACT_TYPES),
  approvedByName: text(),
  obs: text(),
  /** How often a code of the gate still opens. */
  credits: number({ fixed: true }),
};

type VisitorKey = RecordOf<typeof fields>;

/**
 * What opens the gate for a visitor: a QR code, a password or the plate of a car. Nobody reads them again: whoever asks
 * for one gets its serial once.
 */
const visitorKeys = new Table('visitor-keys', fields, { index: ['serial'] });

const newSerial = (): string => randomBytes(16).toString('hex');

const isInForce = ({ subType, status, endDate = '' }: Occurrence): boolean =>
  subType === 'ACCESS' && status === 'OPENED' && new Date().toISOString() < endDate;

const isGuest = ({ condoContacts, userContacts }: Occurrence, { condoContact, userContact }: Partial<VisitorKey>): boolean =>
  condoContact ? condoContacts.includes(condoContact) : userContacts.includes(userContact ?? '');

/** Whether the unit may send its guests keys. */
const sharesKeys = ({ residence }: Occurrence): boolean => residences.get(residence)?.params?.residentCanShareVisitorQRCode !== false;

const guestOf = ({ condoContact, userContact }: VisitorKey) => contacts.get(condoContact) ?? userContacts.get(userContact);

/** Days on end for the guests of a liberation; what the gate made itself serves as long and as often as the condo says, while its maker works there. */
function isGood(key: VisitorKey): boolean {
  const { condo, condoContact, permission, type, credits, createdBy, createdAt } = key;
  if (contacts.get(condoContact)?.deleted) return false;
  const liberation = occurrences.get(permission);
  if (permission) return !!liberation && isInForce(liberation) && isGuest(liberation, key) && sharesKeys(liberation);
  const minutes = Number(condos.get(condo)!.hardwareParams?.['visitorsQRCodeFromGatekeeperDefaultTime'] ?? 1440);
  const isInTime = Date.now() < Date.parse(createdAt) + minutes * 60_000;
  return type === 'QR' && isInTime && credits !== 0 && has(users.get(createdBy)!, condo, ...STAFF);
}

/** On the days and in the hours that the resident has chosen. */
function isNow({ startDate = '', daysAllowed }: Occurrence, zone?: string): boolean {
  const [now, time] = [localNow(zone), new Date().toISOString()];
  const hour = now.format('HH:mm');
  return time >= startDate && daysAllowed.some((one) => one.day === WEEK[now.day()] && one.startTime! <= hour && hour <= one.endTime!);
}

/** The codes that visitors can hold against the reader, with the names of their owners, the newest first. */
export const visitorCodes = () =>
  [...visitorKeys.all()]
    .filter(isGood)
    .map((key) => ({ code: key.serial!, name: fullName(guestOf(key)), condo: key.condo! }))
    .reverse();

/** Lets in whoever holds such a code against the reader, and writes the entry down; yields their name, or why the gate stays shut. */
export function letVisitorIn(serial: string): { name?: string; refusal?: string } {
  const key = visitorKeys.by('serial', serial).find(isGood);
  if (!key) return {};
  const condo = condos.get(key.condo)!;
  const liberation = occurrences.get(key.permission);
  if (liberation && !isNow(liberation, condo.timeZone)) return { refusal: 'A liberação não vale neste dia ou horário.' };
  const { condoContact, userContact, residence, condoVehicle, accessType, obs, credits } = key;
  if (credits) visitorKeys.set(key._id, { credits: credits - 1 });
  const approvedBy = liberation?.createdBy ?? key.createdBy;
  accesses.insert({
    condo: condo._id,
    condoContact,
    userContact,
    residence,
    condoVehicle,
    obs,
    type: accessType ?? guestOf(key)?.type,
    source: liberation ? 'OCCURRENCE' : 'GATE',
    occurrence: liberation?._id,
    inDate: new Date().toISOString(),
    approvedBy,
    approvedByName: key.approvedByName ?? fullName(users.get(approvedBy)),
    createdBy: key.createdBy,
  });
  return { name: guestOf(key)?.firstName };
}

/** The keys that let visitors in: a resident sends them to the guests of a liberation, the gate makes them for whoever stands there. */
export function serveVisitorKeys(app: FastifyInstance): void {
  const path = 'condos/:condo/accesses/generateVisitorDevice';

  // Residents read these refusals as they are.
  route(app, 'POST', `${path}/fromUser`, {
    rights: MEMBERS,
    run: (ctx) => {
      const { condoContact, userContact, permission } = ctx.cast(visitorKeys.fields);
      const liberation = ctx.find(occurrences, permission);
      const { _id: condo, hardwareParams, params } = ctx.condo;
      const usesKeys = hardwareParams?.['visitorsQRCodeFromUser'] === 'ENABLED' || hardwareParams?.['visitorPrintedQrCode'];
      if (!usesKeys || params?.accessLiberation === 'DISABLED') {
        throw forbidden(`Este(a) ${wordsOf(ctx.condo).place} não usa chaves de acesso para visitantes.`);
      }
      if (liberation.createdBy !== ctx.user._id) throw forbidden('Somente quem criou a liberação pode enviar a chave de acesso.');
      if (!sharesKeys(liberation))
        throw forbidden('Sem permissão: sua unidade não está liberada para enviar chaves de acesso. Procure a administração.');
      if (!isInForce(liberation)) throw forbidden('Esta liberação não está mais em vigor.');
      if (!isGuest(liberation, { condoContact, userContact }) || (condoContact && userContact))
        throw badRequest('Esta pessoa não faz parte da liberação.');
      const { residence } = liberation;
      const key = { condo, type: 'QR', serial: newSerial(), condoContact, userContact, permission, residence } as const;
      return { serial: visitorKeys.insert({ ...key, createdBy: ctx.user._id }).serial };
    },
  });

  route(app, 'POST', `${path}/fromGatekeeper`, {
    rights: STAFF,
    run: (ctx) => {
      if (ctx.condo.params?.accessControl === 'DISABLED')
        throw forbidden(`Este(a) ${wordsOf(ctx.condo).place} não usa o controle de acessos.`);
      const key = ctx.cast(visitorKeys.fields);
      if (!key.type || !key.condoContact) throw badRequest('A key needs a type and a visitor');
      const serial = key.type === 'QR' ? newSerial() : ctx.text('serial');
      const credits = Number(ctx.condo.hardwareParams?.['visitorsQRCodeFromGatekeeperDefaultCredits'] ?? 2);
      visitorKeys.insert({ ...key, permission: undefined, serial, credits, condo: ctx.condo._id, createdBy: ctx.user._id });
      return { serial };
    },
  });
}

/** "Segunda-feira, das 18:00 às 23:30" */
function hoursOf({ day, startTime, endTime }: Occurrence['daysAllowed'][number]): string {
  // The first of January 2023 was a Sunday.
  const name = new Date(Date.UTC(2023, 0, 1 + WEEK.indexOf(day!))).toLocaleDateString('pt-BR', { weekday: 'long', timeZone: 'UTC' });
  return `${name[0]!.toUpperCase()}${name.slice(1)}, das ${startTime} às ${endTime}`;
}

/** Where the link that a resident shares leads: the visitor shows the code to the reader at the gate. */
export function serveVisitorPage(app: FastifyInstance): void {
  // The link names a host and the serial alone: on this machine that is the address of the app itself.
  app.addHook('preHandler', async ({ query, url }, reply) => {
    const { serial } = query as { serial?: unknown };
    if (!url.startsWith('/?') || typeof serial !== 'string') return;
    const [key] = visitorKeys.by('serial', serial);
    const liberation = occurrences.get(key?.permission);
    // Who was taken off the list since stays outside.
    if (!liberation || !isGood(key!)) {
      return reply.code(404).send(page(reply, 'Esta chave não vale mais', '<p>Peça uma nova a quem convidou você.</p>'));
    }
    const { name = '', timeZone } = condos.get(liberation.condo)!;
    const [from, until] = [liberation.startDate!, liberation.endDate!].map((time) => localDay(time, timeZone).format('DD/MM/YYYY'));
    const code = renderSVG(serial, { ecc: 'M', border: 2 });
    return reply.send(
      page(
        reply,
        'Chave de acesso',
        `<article><h2>${escapeHtml(name)}</h2><p>${from === until ? `Vale em ${from}` : `Vale de ${from} a ${until}`}.</p>
<ul>${liberation.daysAllowed.map((day) => `<li>${escapeHtml(hoursOf(day))}</li>`).join('')}</ul>
${code}<p class="note">Apresente este código ao leitor da portaria.</p></article>`,
      ),
    );
  });
}
