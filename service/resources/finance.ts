import type { FastifyInstance } from 'fastify';
import { spend } from '../engine/allowance';
import { isDate, localTime } from '../engine/days';
import { badRequest, firstTryCounts, notFound, switchedOff } from '../engine/failure';
import { checkNeeded, isObject } from '../engine/fields';
import { newId } from '../engine/store';
import {
  type CheckingAccount,
  checkingAccounts,
  constantFields,
  customParams,
  type FinanceTransaction,
  financeTransactions,
  optionalFields,
  seesBooks,
} from '../records/finance';
import { has, MANAGERS } from '../records/roles';
import type { Context } from '../serving/context';
import { madeBy } from '../serving/once';
import { serve } from '../serving/resource';
import { postOf, type Right } from '../serving/rights';

const reader: Right = (ctx) => {
  const isOpen = seesBooks(ctx, ctx.params['condo']);
  // Residents may have the books open while these are closed to them.
  if (!isOpen && has(ctx.user, ctx.params['condo'], 'USER')) throw switchedOff();
  return isOpen;
};
const rights = { list: [reader], create: MANAGERS, update: MANAGERS, remove: MANAGERS };

/** Up to here, the sum of a condo's amounts is exact to the cent. */
const MOST_REAIS = 1e10;
/** Ten years of weeks. */
const MOST_INSTALMENTS = 520;

const centsOf = (reais = 0): number => Math.round(reais * 100);

/** What the account holds now: what isn't paid yet doesn't count. */
function balanceOf({ _id, initialBalance }: CheckingAccount): number {
  let cents = centsOf(initialBalance);
  for (const { paid, direction, value } of financeTransactions.by('checkingAccount', _id)) {
    if (paid) cents += direction === 'IN' ? centsOf(value) : -centsOf(value);
  }
  return cents / 100;
}

function checkTransaction({ value = 0, checkingAccount }: Partial<FinanceTransaction>, stored?: FinanceTransaction): void {
  if (value < 0 || value > MOST_REAIS) throw badRequest('"value" is less than nothing or too much');
  const isMoved = checkingAccount !== undefined && checkingAccount !== stored?.checkingAccount;
  if (isMoved && checkingAccounts.get(checkingAccount)?.deleted) throw notFound('The account');
}

/** How often a transaction may repeat itself. */
const PERIODS: Record<string, [count: number, unit: 'day' | 'week' | 'month' | 'year']> = {
  P1W: [1, 'week'],
  P15D: [15, 'day'],
  P1M: [1, 'month'],
  P2M: [2, 'month'],
  P3M: [3, 'month'],
  P6M: [6, 'month'],
  P1Y: [1, 'year'],
};

/** Records a transaction as often as the body says. Only the first, which it yields, can be paid already. */
function createSeries(ctx: Context): FinanceTransaction {
  const { transaction, period, numberOfTimes } = ctx.body;
  const [count, unit] = PERIODS[String(period).toUpperCase()] ?? [];
  const times = Number(numberOfTimes);
  if (!count) throw badRequest('"period" is none of those in which transactions repeat themselves');
  if (!Number.isInteger(times) || times < 1 || times > MOST_INSTALMENTS)
    throw badRequest(`"numberOfTimes" goes from 1 to ${MOST_INSTALMENTS}`);
  const first = ctx.cast(financeTransactions.fields, undefined, isObject(transaction) ? transaction : {});
  checkTransaction(first);
  checkNeeded(financeTransactions.fields, first);

  /**
   * The same day so many periods later; a month without that day gives its last one. A day arrives as its midnight on the
   * sender's phone: half a day later, the date is the same in UTC, wherever the phone is.
   */
  const later = (date: string | undefined, index: number): string | undefined => {
    const moment =
      date &&
      localTime(date, 'UTC')
        .add(12, 'hour')
        .add(index * count, unit)
        .subtract(12, 'hour')
        .toDate();
    if (moment && !isDate(moment)) throw badRequest('The last of them lies too far away');
    return moment && moment.toISOString();
  };
  spend(ctx.user._id, 'records', times);
  const series = newId();
  const instalments = Array.from({ length: times }, (_, index) =>
    financeTransactions.insert({
      ...first,
      condo: ctx.condo._id,
      series,
      date: later(first.date, index),
      competenceDate: later(first.competenceDate, index),
      paid: first.paid && index === 0,
      createdBy: ctx.user._id,
      createdAs: postOf(ctx),
    }),
  );
  return instalments[0]!;
}

/** Sent again with another amount or number of times, the form means the new ones alone. What somebody else has worked on meanwhile stays, and nothing is recorded twice. */
function takeBack(first: FinanceTransaction): false {
  const { condo, series } = first;
  const former = series ? financeTransactions.by('condo', condo).filter((one) => one.series === series) : [first];
  const isOwn = ({ updatedBy, createdBy }: FinanceTransaction): boolean => !updatedBy || updatedBy === createdBy;
  if (!former.every(isOwn)) throw firstTryCounts();
  for (const { _id } of former) financeTransactions.remove(_id);
  return false;
}

export function serveFinance(app: FastifyInstance): void {
  serve(app, {
    collection: checkingAccounts,
    paths: 'condos/:condo/checking-accounts',
    rights,
    order: 'name',
    keepRemoved: true,
    check: (_ctx, values, account) => {
      const { name, initialBalance = 0 } = { ...account, ...values };
      if (!name) throw badRequest('An account needs a name');
      if (Math.abs(initialBalance) > MOST_REAIS) throw badRequest('"initialBalance" is too much');
    },
    actions: {
      'GET :id/balance': { rights: [reader], run: (_ctx, account) => ({ _id: account._id, balance: balanceOf(account) }) },
    },
  });

  serve(app, {
    collection: financeTransactions,
    paths: 'condos/:condo/finance-transactions',
    rights,
    check: (ctx, values, stored) => {
      checkTransaction(values, stored);
      // The form sends the whole transaction, without the fields that are empty in it.
      const isWhole = Object.keys(constantFields).every((name) => name in ctx.body);
      if (!stored || !isWhole) return;
      for (const name of Object.keys(optionalFields) as (keyof typeof optionalFields)[]) if (!(name in values)) values[name] = undefined;
    },
    correcting: (_ctx, former) => !former.series || takeBack(former),
    actions: {
      'POST recurrent': {
        rights: MANAGERS,
        run: (ctx) =>
          ctx.show(
            financeTransactions,
            madeBy(ctx, financeTransactions, () => createSeries(ctx), takeBack),
          ),
      },
    },
  });

  serve(app, {
    collection: customParams,
    paths: 'condos/:condo/custom-params',
    rights: { list: [reader], update: MANAGERS, remove: MANAGERS },
    check: (_ctx, values) => {
      delete values.type;
    },
    actions: {
      // Two people may begin the same list.
      POST: {
        rights: MANAGERS,
        run: (ctx) => {
          const { type, values: added = [] } = ctx.cast(customParams.fields);
          if (!type) throw badRequest('"type" is missing');
          const key = { condo: ctx.condo._id, type };
          const { _id, values: before } = customParams.one(key) ?? customParams.insert({ ...key, createdBy: ctx.user._id });
          // The app writes the whole list back: it must not outgrow that.
          const { values } = ctx.cast(customParams.fields, undefined, { values: [...new Set([...before, ...added])] });
          return ctx.show(customParams, customParams.set(_id, { values, updatedAt: new Date().toISOString() }));
        },
      },
    },
  });
}
