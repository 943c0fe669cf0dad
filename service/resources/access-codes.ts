import type { FastifyInstance } from 'fastify';
import { randomBytes } from 'node:crypto';
import { lasting } from '../engine/disk';
import { badRequest, switchedOff } from '../engine/failure';
import { date, flag, number, ref, text } from '../engine/fields';
import { page } from '../engine/page';
import type { RecordOf } from '../engine/store';
import { escapeHtml, fullName } from '../engine/text';
import { Collection } from '../records/collection';
import { type Condo, condos } from '../records/condos';
import { has, MANAGERS, RESIDENTS } from '../records/roles';
import { enter, users } from '../records/users';
import type { Context } from '../serving/context';
import { announceChange } from '../serving/notify';
import { route } from '../serving/resource';
import { needsDoors, opensDoors } from './household';
import { letIn, receiversOf } from './qr-codes';
import { letVisitorIn, visitorCodes } from './visitor-keys';

/** The most codes of one person that wait to be used. A further one replaces the oldest. */
const MOST = 10;

const fields = { condo: ref('condos'), user: ref('users'), code: text(), until: date(), credits: number() };
type AccessCode = RecordOf<typeof fields>;

/** Codes with which residents open the gate by themselves, for some minutes and a few times. */
const accessCodes = new Collection('access-codes', fields, { index: ['user'], unique: [{ fields: ['code'] }], readable: () => false });

const makesCodes = ({ linear }: Condo): boolean => !!linear?.enabled && !!linear['residentQrCode'];

const isGood = ({ until, credits, user, condo }: AccessCode): boolean =>
  credits! > 0 &&
  until! > new Date().toISOString() &&
  makesCodes(condos.get(condo)!) &&
  has(users.get(user)!, condo, ...RESIDENTS) &&
  opensDoors(users.get(user)!, condo, 'residentCanUseQRCode');

export function serveAccessCodes(app: FastifyInstance): void {
  route(app, 'GET', 'condos/:condo/linear/fastQrCode', {
    rights: RESIDENTS,
    run: ({ condo, user }) => {
      if (!makesCodes(condo)) throw switchedOff();
      needsDoors(user, condo._id, 'residentCanUseQRCode');
      const { residentQrCodeTime: minutes, residentQrCodeCredits: credits } = condo.linear!;
      const waiting = accessCodes.by('user', user._id).filter((one) => isGood(one) || void accessCodes.remove(one._id));
      for (const { _id } of waiting.slice(0, 1 - MOST)) accessCodes.remove(_id);
      const { code } = accessCodes.insert({
        condo: condo._id,
        user: user._id,
        code: randomBytes(16).toString('hex'),
        until: new Date(Date.now() + Number(minutes) * 60_000).toISOString(),
        credits: Number(credits),
      });
      return { result: { resp_qr_code: 'OK', qr_code: code } };
    },
  });
  route(app, 'PUT', 'condos/:condo/linear/config', { rights: MANAGERS, run: configure });
}

/** How long a code may last, in minutes, and how often it may serve. */
const LONGEST = 1440;
const MOST_USES = 100;

/** What a condo decides about the codes; the rest of the hardware's settings is its makers' business. */
const settings = { residentQrCode: flag(), residentQrCodeTime: number(), residentQrCodeCredits: number() };

function configure(ctx: Context): void {
  const linear = { ...ctx.condo.linear, ...ctx.cast(settings) };
  const isBetween = (value: unknown, most: number): boolean => Number(value) >= 1 && Number(value) <= most;
  if (!isBetween(linear.residentQrCodeTime, LONGEST)) throw badRequest(`"residentQrCodeTime" must lie between 1 and ${LONGEST}`);
  if (!isBetween(linear.residentQrCodeCredits, MOST_USES)) throw badRequest(`"residentQrCodeCredits" must lie between 1 and ${MOST_USES}`);
  condos.set(ctx.condo._id, { linear });
}

/** Opens the gate for whoever shows the code: a resident or a visitor. */
function open(code: string): ReturnType<typeof letVisitorIn> {
  const found = accessCodes.one({ code });
  if (!found || !isGood(found)) return letVisitorIn(code);
  const { credits } = accessCodes.set(found._id, { credits: found.credits! - 1 });
  const user = users.get(found.user)!;
  // The phone still shows it, and its owner may want to go out again.
  if (!credits) void announceChange([user._id], { type: 'ACCESS-CODES-CHANGED' });
  enter(found.condo, user);
  letIn(user, found.condo!, receiversOf(condos.get(found.condo)!)[0]);
  return { name: user.firstName };
}

/**
 * Stands for the reader at the gate, which no machine has at hand: it shows the codes on the phones of residents and
 * visitors, to be held against it.
 */
export function serveReader(app: FastifyInstance): void {
  app.get('/reader', async (_request, reply) => {
    const ofResidents = [...accessCodes.all()].filter(isGood).reverse();
    const codes = [...ofResidents.map(({ code, user, condo }) => ({ code, name: fullName(users.get(user)), condo })), ...visitorCodes()];
    const list = codes.map(
      ({ code, name, condo }) => `<article>
        <h2>${escapeHtml(name)}</h2>
        <p class="note">${escapeHtml(condos.get(condo)!.name ?? '')}</p>
        <form method="post" action="/reader?code=${code}"><button>Apresentar ao leitor</button></form>
      </article>`,
    );
    return page(reply, 'Leitor da portaria', list.join('') || '<p>Nenhum celular mostra um código de acesso agora.</p>');
  });
  app.post<{ Querystring: { code?: string } }>('/reader', async ({ query }, reply) => {
    const { name, refusal = 'Ele já foi usado ou venceu.' } = await lasting(() => open(String(query.code)));
    if (!name) reply.code(403);
    const text = name ? `Pode entrar, ${escapeHtml(name)}!` : refusal;
    return page(reply, name ? 'Acesso liberado' : 'Código recusado', `<p>${text}</p><p><a href="/reader">Voltar ao leitor</a></p>`);
  });
}
