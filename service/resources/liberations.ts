import { isHour, localDay, localNow } from '../engine/days';
import { badRequest, wrongDay } from '../engine/failure';
import { contacts } from '../records/contacts';
import type { Occurrence } from '../records/occurrences';
import type { Context } from '../serving/context';

const MOST_DAYS_AHEAD = 180;
/** Days of a hundred years: a condo's own limit beyond that is a slip, and no date. */
const FARTHEST = 36_500;

/** The first moment of the first day and the last one of the last: a visit counts in whole days of the condo's own clock. */
function periodOf({ body, condo }: Context, stored: Occurrence | undefined): { startDate: string; endDate: string } {
  const { startDate, endDate } = body;
  const start = typeof startDate === 'string' && startDate ? localDay(startDate, condo.timeZone).toISOString() : stored?.startDate;
  const end = typeof endDate === 'string' && endDate ? localDay(endDate, condo.timeZone).endOf('day').toISOString() : stored?.endDate;
  if (!start || !end || end < start) throw badRequest('A visit needs a first and a last day');
  const wish = Number(condo.generalParams?.accessLiberation?.['maxDays']);
  if (end < new Date().toISOString()) throw wrongDay('the visit is over already');
  const ahead = wish > 0 && wish < FARTHEST ? wish : MOST_DAYS_AHEAD;
  if (end > localNow(condo.timeZone).add(ahead, 'day').endOf('day').toISOString()) throw badRequest(`A visit ends within ${ahead} days`);
  return { startDate: start, endDate: end };
}

/** Checks what a resident lets the gate do: whom to let in, in which period, on which days and at which hours. */
export function checkLiberation(ctx: Context, values: Partial<Occurrence>, stored: Occurrence | undefined): void {
  const isSent = (...names: (keyof Occurrence)[]): boolean => !stored || names.some((name) => name in values);

  if (isSent('startDate', 'endDate')) Object.assign(values, periodOf(ctx, stored));

  if (isSent('daysAllowed')) {
    if (!values.daysAllowed?.length) throw badRequest('A visit needs a day of the week');
    for (const { day, startTime = '', endTime = '' } of values.daysAllowed) {
      if (!day || !isHour(startTime) || !isHour(endTime)) throw badRequest('"daysAllowed" needs days and hours');
      if (startTime > endTime) throw badRequest('A visit ends after it begins');
    }
  }

  if (isSent('condoContacts', 'userContacts')) {
    const { condoContacts = [], userContacts = [] } = { ...stored, ...values };
    if (condoContacts.length + userContacts.length === 0) throw badRequest('A visit needs a visitor');
    const isNew = (id: string): boolean => !stored?.condoContacts.includes(id);
    const needsDocument = !!ctx.condo.generalParams?.accessLiberation?.['residentMustRegisterVisitorDocument'];
    if (needsDocument && condoContacts.filter(isNew).some((id) => !contacts.get(id)?.ids.length)) {
      throw badRequest('The condo wants a document of every visitor');
    }
  }
}
