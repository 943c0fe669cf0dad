/*
 * Runs the residents' gate codes through the real HTTP routes: a code is fetched for a named
 * person, shown to the reader, and judged by the status that comes back. The tests share one
 * service and depend on their order: the second removes Carla, and the last leaves the codes
 * switched off.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { condos } from '../records/condos';
import { HOME, start } from '../testing';

const service = await start({});
const { as } = service;
condos.set(HOME, {
  linear: { enabled: true, residentQrCode: true, residentQrCodeTime: 5, residentQrCodeCredits: 1, receivers: [{ name: 'Portão social' }] },
});
const codeOf = async (name: string): Promise<string> => (await as(name).get(`condos/${HOME}/linear/fastQrCode`)).body.result.qr_code;
const show = async (code: string) => (await fetch(`${service.url}/reader?code=${code}`, { method: 'POST' })).status;
const entries = async () => (await as('bruno').get(`condos/${HOME}/residences/u101/hardware-events`)).body;

afterEach(() => void vi.useRealTimers());

it('opens the gate once, and writes the entry down for the unit', async () => {
  const [first, second] = [await codeOf('bruno'), await codeOf('bruno')];
  expect(first).not.toBe(second);
  // The former one is good for as long as it was.
  expect([await show(first), await show(first), await show('0'), await show(second)]).toEqual([200, 403, 403, 200]);
  const entry = {
    eventType: 'RESIDENT',
    deviceType: 'QR',
    local: 'Portão social',
    user: { firstName: 'Bruno' },
    residence: { identification: '101' },
  };
  // The array must match in length too, so the two refused showings have left no entry.
  expect(await entries()).toMatchObject([entry, entry]);
  expect((await as('carla').get(`condos/${HOME}/residences/u101/hardware-events`)).status).toBe(403);
});

it('is worth nothing after its time, or to somebody who has left the condo', async () => {
  const [old, left] = [await codeOf('bruno'), await codeOf('carla')];
  await as('ana').delete(`condos/${HOME}/users/carla`);
  expect(await show(left)).toBe(403);
  // The code lasts 5 minutes, 300,000 ms, so this is one second too late. Only `Date` is faked;
  // real timers keep the requests running.
  vi.useFakeTimers({ now: Date.now() + 301_000, toFake: ['Date'] });
  expect(await show(old)).toBe(403);
});

it('is nothing for a unit whose residents may not use codes', async () => {
  const code = await codeOf('bruno');
  const allow = (residentCanUseQRCode: boolean) => as('ana').put(`condos/${HOME}/residences/u101`, { params: { residentCanUseQRCode } });
  await allow(false);
  // The refusal comes before the route clears out codes that are no longer good, so the earlier
  // one survives to be shown again below.
  expect((await as('bruno').get(`condos/${HOME}/linear/fastQrCode`)).status).toBe(403);
  expect(await show(code)).toBe(403);
  await allow(true);
  expect(await show(code)).toBe(200);
});

it('lasts as long as the condo says, where it wants any', async () => {
  const config = `condos/${HOME}/linear/config`;
  expect((await as('ana').put(config, { residentQrCodeTime: 1e300 })).status).toBe(400);
  // `enabled` is not among the settings this route accepts, so the codes keep working; two credits
  // go 2, 1, 0, and the third showing fails.
  await as('ana').put(config, { residentQrCodeCredits: 2, enabled: false });
  const code = await codeOf('bruno');
  expect([await show(code), await show(code), await show(code)]).toEqual([200, 200, 403]);
  const late = await codeOf('bruno');
  await as('ana').put(config, { residentQrCode: false });
  expect(await show(late)).toBe(403);
  expect((await as('bruno').get(`condos/${HOME}/linear/fastQrCode`)).status).toBe(403);
});
