/*
 * Plays maintenance plans, their actions and the executions of these through requests, and runs
 * the alerts by calling them directly. A fresh plan is made before each test, and `action` hangs
 * its actions on it; executions then move `nextExecution`, which the tests read back. The clock
 * stands at 20 May 2026, 15:00 UTC, until a test moves it, and the dates expected follow from
 * that. Server and condo are shared, so records and settings are reset after each test.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { condos } from '../records/condos';
import { maintenanceActions, maintenancePlans, maintenanceTasks } from '../records/maintenance';
import { notifications } from '../records/notifications';
import { notify } from '../serving/notify';
import { ELSEWHERE, HOME, start } from '../testing';
import { alertOfDueActions } from './maintenance';

const { as, pushesTo } = await start();
const path = (kind: string, ...rest: string[]) => [`condos/${HOME}/maintenance-${kind}`, ...rest].join('/');
/**
 * Due on the 10th of each month at 12:00 UTC. On 20 May the dates of March, April and May have
 * passed.
 */
const MONTHLY = { freq: 1, interval: 1, dtstart: '2026-03-10T12:00:00.000Z' };

let plan: string;
/** A new action of the plan, as the app knows it. */
async function action(values: object = {}) {
  // `values` goes last, so a test can replace the rule, or take it away with `rrule: undefined`.
  const answer = await as('ana').post(path('action'), { name: 'Cabos', maintenancePlan: plan, rrule: MONTHLY, ...values });
  expect(answer.status).toBe(200);
  return answer.body;
}
/**
 * Done now unless `values` says otherwise. Without a `referenceExecutedAt` the service picks the
 * date that is answered.
 */
const execute = (who: string, maintenanceAction: string, values: object = {}) =>
  as(who).post(path('task'), { maintenanceAction, executedAt: new Date().toISOString(), ...values });
const read = async (id: string) => (await as('davi').get(path('action', id))).body;
const referenceDates = async (id: string) => (await as('davi').get(path('action', id, 'referenceDates'))).body;
/**
 * The hour isn't padded, so it needs two digits: `day('05-20', 14)` is 2026-05-20T14:00:00.000Z.
 */
const day = (date: string, hour = 12) => `2026-${date}T${hour}:00:00.000Z`;

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-20T15:00:00Z') });
  plan = (await as('ana').post(path('plan'), { name: 'Elevadores', description: 'Todos' })).body._id;
});
afterEach(() => {
  vi.useRealTimers();
  // Tests switch maintenance off and move the condo to another time zone.
  condos.set(HOME, { params: { maintenance: 'ENABLED' }, timeZone: 'America/Sao_Paulo' });
  for (const collection of [maintenancePlans, maintenanceActions, maintenanceTasks, notifications]) collection.clear();
});

describe('an execution', () => {
  it('moves its action on, and back when it is removed', async () => {
    const { _id, nextExecution } = await action();
    expect(nextExecution).toBe(day('03-10'));
    // Missed dates run backwards from now, which puts first the one that an execution without a
    // date answers. The date to come closes the list.
    expect(await referenceDates(_id), 'the one that is due before those that were missed').toEqual([
      day('05-10'),
      day('04-10'),
      day('03-10'),
      day('06-10'),
    ]);

    const first = await execute('davi', _id, { executedAt: day('05-20', 14), referenceExecutedAt: day('03-10') });
    expect(first.body).toMatchObject({ referenceExecutedAt: day('03-10'), createdBy: 'davi', condo: HOME });
    // Caio names no date and gets 10 May, the first of those still open.
    expect((await execute('caio', _id, { executedAt: day('05-19') })).body.referenceExecutedAt).toBe(day('05-10'));
    // Each mark is the latest of its own kind: `checkedAt` comes from davi's execution,
    // `referenceCheckedAt` from caio's. April is passed over, because the next date follows the
    // latest one answered.
    expect(await read(_id)).toMatchObject({
      checkedAt: day('05-20', 14),
      referenceCheckedAt: day('05-10'),
      nextExecution: day('06-10'),
    });
    expect(await referenceDates(_id)).toEqual([day('06-10')]);

    const { body: history } = await as('ana').get(path('task') + `?maintenanceAction=${_id}&$sort=-executedAt`);
    expect(history.map(({ createdBy }: { createdBy: string }) => createdBy)).toEqual(['davi', 'caio']);
    // The second in the list is caio's, so davi is neither its author nor a manager.
    expect((await as('davi').delete(path('task', history[1]._id))).status).toBe(403);
    expect((await as('ana').delete(path('task', history[1]._id))).status).toBe(200);
    // With 10 May unanswered again, 10 March is the latest, and April comes next.
    expect((await read(_id)).nextExecution).toBe(day('04-10'));
  });

  it('answers a date once, and none far ahead', async () => {
    const { _id } = await action();
    const referenceExecutedAt = day('03-10');
    // Sent at the same time for the same date: one is stored, the other gets the conflict.
    const answers = await Promise.all(['davi', 'caio'].map((who) => execute(who, _id, { referenceExecutedAt })));
    expect(answers.map(({ status }) => status).sort()).toEqual([200, 409]);
    // The open dates end with 10 June, the one to come, and 10 July lies beyond it.
    expect((await execute('davi', _id, { referenceExecutedAt: day('07-10') })).status).toBe(400);
    await as('ana').delete(path('action', _id));
    expect((await execute('davi', _id)).status).toBe(400);
  });

  it('holds the whole checklist with the notes', async () => {
    const checklistItems = Array.from({ length: 200 }, (_, n) => `Item ${n}`);
    const { _id } = await action({ checklistItems });
    // 201 items, one more than the action lists; the first is not done and bears a note.
    const items = [...checklistItems, 'Extra'].map((item, n) => ({ item, status: n > 0, obs: n ? '' : 'Gasto' }));
    const { body } = await execute('davi', _id, { checklist: { items, status: 'NOT_CONFORMITY' } });
    expect(body.checklist).toEqual({ items, status: 'NOT_CONFORMITY' });
  });
});

it('is done for the day, whoever writes it down as well, and whatever hour or day it comes on from then on', async () => {
  const daily = { freq: 3, dtstart: day('05-18') };
  const { _id } = await action({ rrule: daily });
  await execute('davi', _id);
  // Davi's execution has answered 20 May. Caio's is of the same day and names tomorrow, so it is
  // stored without a date and 21 May stays open.
  expect((await execute('caio', _id, { referenceExecutedAt: day('05-21') })).body.referenceExecutedAt).toBeUndefined();
  expect((await read(_id)).nextExecution).toBe(day('05-21'));
  // Today's 14:00 lies after the 12:00 that was answered, yet 20 May counts as done and doesn't
  // come due again.
  await as('ana').put(path('action', _id), { rrule: { ...daily, dtstart: day('05-18', 14) } });
  expect((await read(_id)).nextExecution, 'at another hour').toBe(day('05-21', 14));

  const weekly = { freq: 2, dtstart: day('05-13') };
  const behind = await action({ rrule: weekly });
  // Done today, but for 13 May, so the date of 20 May must survive the change of hour.
  await execute('davi', behind._id, { referenceExecutedAt: day('05-13') });
  await as('ana').put(path('action', behind._id), { rrule: { ...weekly, dtstart: day('05-13', 16) } });
  expect((await read(behind._id)).nextExecution, 'still today, after last week was made up for').toBe(day('05-20', 16));

  const evening = await action({ rrule: { ...daily, dtstart: day('05-18', 21) } });
  // Tonight's date is still ahead but falls on the day of the work, so it is answered although
  // another execution was written down today.
  for (const date of ['05-19', '05-20']) await execute('davi', evening._id, { referenceExecutedAt: day(date, 21) });
  expect((await read(evening._id)).nextExecution, 'after those of yesterday and tonight').toBe(day('05-21', 21));

  const late = await action();
  await execute('davi', late._id, { referenceExecutedAt: day('03-10') });
  await as('ana').put(path('action', late._id), { rrule: { ...MONTHLY, freq: 2 } });
  // Weekly dates from 10 March fall on 19 and 26 May. The weeks before today's execution aren't
  // asked for.
  expect((await read(late._id)).nextExecution, 'by the week').toBe(day('05-26'));
  const { body: history } = await as('ana').get(path('task') + `?maintenanceAction=${late._id}`);
  await as('ana').delete(path('task', history[0]._id));
  expect((await read(late._id)).nextExecution, 'after it was removed').toBe(day('03-10'));
});

it('counts an interval from the last execution, or from the beginning', async () => {
  // An interval of seven days in milliseconds, without a rule: it runs from now to 27 May, and
  // there are no dates to choose from.
  const { _id, nextExecution } = await action({ rrule: undefined, frequency: 7 * 86_400_000 });
  expect([nextExecution, await referenceDates(_id)]).toEqual([day('05-27', 15), []]);
  // Counts from when the work was done, not from when it was written down: 18 May and seven days
  // make 25 May.
  await execute('davi', _id, { executedAt: day('05-18') });
  expect((await read(_id)).nextExecution).toBe(day('05-25'));
  expect((await execute('caio', _id, { executedAt: day('05-22') })).status, 'what is still to come').toBe(400);
});

it("keeps the hours of the condo's clock when the clocks change", async () => {
  condos.set(HOME, { timeZone: 'America/Santiago' });
  // At four hours behind UTC; from September on it's three.
  const rrule = { ...MONTHLY, freq: 4, byhour: [2], byweekday: [6], dtstart: '2026-05-20T12:00:00.000Z', byeaster: null, own: 1 };
  const { _id, nextExecution } = await action({ rrule });
  // 2:00 UTC on Monday is 22:00 on Sunday in Santiago: hours are sent in UTC, but weekday 6 goes
  // by the condo's clock.
  expect(nextExecution, '22h on Sunday').toBe('2026-05-25T02:00:00.000Z');
  // `own` means nothing to the service and is still given back.
  expect((await read(_id)).rrule).toMatchObject({ byhour: [2], own: 1 });
  vi.setSystemTime(new Date('2026-09-21T12:00:00Z'));
  // The hour on the condo's clock stays 22:00, which is now 1:00 in UTC.
  expect((await read(_id)).rrule.byhour).toEqual([1]);
  const [due, ...others] = await referenceDates(_id);
  expect([due, others.at(-1)]).toEqual(['2026-09-21T01:00:00.000Z', '2026-09-28T01:00:00.000Z']);
});

it.each([
  ['never comes true', { freq: 4, interval: 24, byhour: [3] }, /^MAINTENANCE_NEVER_DUE: /],
  ['has no unit', { freq: 7 }, /freq/],
  ['stands still', { interval: 0 }, /interval/],
  ['begins in another age', { dtstart: '9998-01-01' }, /dtstart/],
  ['is none', 'daily', /freq/],
])('refuses a rule that %s', async (_case, rule, error) => {
  // Spread over MONTHLY, a string would leave its valid `freq` in place, so it is sent as it is.
  const rrule = typeof rule === 'string' ? rule : { ...MONTHLY, ...rule };
  const answer = await as('ana').post(path('action'), { name: 'Cabos', maintenancePlan: plan, rrule });
  expect([answer.status, answer.body.error]).toEqual([400, expect.stringMatching(error)]);
});

it('takes its actions and their executions along when a plan goes', async () => {
  const { _id } = await action();
  await execute('davi', _id);
  expect((await as('davi').delete(path('plan', plan))).status).toBe(403);
  await as('gil').delete(path('plan', plan));
  // Executions hang on actions, not on the plan, so they have to be cleared by way of these.
  expect([maintenanceActions.size, maintenanceTasks.size]).toEqual([0, 0]);
});

it('gives way to a corrected form only as long as nobody has built on it', async () => {
  // `marks` goes into the query as written, so "b&instead=a" brings a second parameter along.
  const send = async (marks: string, name: string) => (await as('davi').post(`${path('plan')}?once=${marks}`, { name })).body._id;
  await send('a', 'Bombas');
  plan = await send('b&instead=a', 'Bombas de água');
  // The plan made before the test and the corrected one; the first try is gone.
  expect(maintenancePlans.size).toBe(2);
  const { _id } = await action();
  // The plan has an action by now, so c becomes a plan of its own and the action keeps the one it
  // had.
  await send('c&instead=b', 'Bombas');
  expect(maintenanceActions.get(_id)?.maintenancePlan).toBe(plan);
});

it('shows no action to another condo', async () => {
  const { _id } = await action();
  expect((await as('olga').get(`condos/${ELSEWHERE}/maintenance-action/${_id}`)).status).toBe(404);
});

it('tells the staff once of each date that comes due, be it while the service was off', async () => {
  const { _id } = await action({ rrule: { ...MONTHLY, dtstart: day('05-20', 16) } });
  const news = () => notifications.find(({ type }) => type === 'MAINTENANCE-ACTION-EXECUTION-ALERT').map(({ user }) => user);
  alertOfDueActions();
  expect(news()).toEqual([]);
  vi.setSystemTime(new Date('2026-05-22T08:00:00Z'));
  condos.set(HOME, { params: { maintenance: 'DISABLED' } });
  // What is skipped here isn't marked as told, so the run after switching on catches up.
  alertOfDueActions();
  expect(news(), 'while it is switched off').toEqual([]);
  condos.set(HOME, { params: { maintenance: 'ENABLED' } });
  alertOfDueActions();
  alertOfDueActions();
  expect(news().sort()).toEqual(['ana', 'davi', 'gil']);
  // 16:00 UTC is 13:00 in São Paulo.
  expect([...notifications.all()][0]).toMatchObject({ message: 'Elevadores: Cabos, 20/05 às 13:00' });
  vi.setSystemTime(new Date(day('07-25')));
  alertOfDueActions();
  alertOfDueActions();
  // The dates of June and July have both passed, but bring one alert to each of three people: 3 +
  // 3 = 6.
  expect(news(), 'though the one before stays undone').toHaveLength(6);
  await execute('davi', _id, { referenceExecutedAt: day('05-20', 16) });
  alertOfDueActions();
  expect(news(), 'of another late one').toHaveLength(6);
  // Names no date, so it answers 20 July, the latest missed; June is passed over and August comes
  // next.
  await execute('davi', _id);
  expect((await read(_id)).nextExecution).toBe(day('08-20', 16));
});

it('tells of many actions that are due at once part by part, with one banner for all, and keeps the newest news of each kind', async () => {
  // One more than a single run tells of, inserted directly and without a rule.
  for (let n = 0; n < 101; n++) maintenanceActions.insert({ condo: HOME, maintenancePlan: plan, name: `${n}` });
  const told = () => notifications.idsBy('user', 'davi').length;
  const heard = await pushesTo('davi');
  alertOfDueActions();
  expect(told()).toBe(100);
  const pushes = () => heard.filter(({ additionalData }) => additionalData['type'] === 'MAINTENANCE-ACTION-EXECUTION-ALERT');
  await expect.poll(() => pushes().length).toBe(100);
  // One push speaks for all; the other 99 have no body and drop out here.
  expect(pushes().flatMap(({ body }) => body ?? [])).toEqual(['100 ações de manutenção esperam por você']);
  alertOfDueActions();
  expect(told()).toBe(101);
  for (let n = 0; n < 500; n++) notify('OCCURRENCE-NEW', HOME, ['davi'], { heading: '', message: `${n}` });
  expect(told()).toBe(500);
  // The 500 that are kept are 101 alerts and 399 of the other kind, so its oldest, 0 to 100, have
  // gone although the alerts are older still.
  const newest = Array.from({ length: 399 }, (_, n) => `${n + 101}`);
  expect(notifications.by('user', 'davi').flatMap(({ type, message }) => (type === 'OCCURRENCE-NEW' ? message : []))).toEqual(newest);
});

it('reminds of what stays undone once a day, until somebody does it', async () => {
  const { _id } = await action({ rrule: { freq: 4, dtstart: day('05-20', 16) } });
  // An hourly rule looked at each hour: 30 runs, until 22:00 UTC on 21 May.
  for (let hour = 1; hour <= 30; hour++) {
    vi.setSystemTime(Date.parse(day('05-20', 16)) + hour * 3_600_000);
    alertOfDueActions();
  }
  const told = () => notifications.by('user', 'davi').map(({ message, read }) => [message, !!read]);
  // Days go by the condo's clock, whose midnight is 3:00 UTC: the first run tells, then the
  // eleventh, which marks the earlier news as read.
  expect(told()).toEqual([
    ['Elevadores: Cabos, 20/05 às 14:00', true],
    ['Elevadores: Cabos, 21/05 às 00:00', false],
  ]);
  // Caio's execution answers the latest hour, which leaves nothing due and settles the news for
  // davi as well.
  await execute('caio', _id);
  expect(told().at(-1), 'done by somebody else').toEqual([expect.anything(), true]);
});
