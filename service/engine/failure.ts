/** A refusal that the caller gets to read: the status and the `error` text of the answer. */
export class Failure extends Error {
  constructor(
    readonly status: number,
    message: string,
  ) {
    super(message);
  }
}

export const badRequest = (message: string): Failure => new Failure(400, message);
export const forbidden = (message = 'You are not allowed to do this'): Failure => new Failure(403, message);

/*
 * What changed while a page stood open. The app knows each by the code before its colon and has words for it, whatever
 * the family: no second try helps.
 */
export const notFound = (what = 'Record'): Failure => new Failure(404, `RECORD_GONE: ${what} not found`);
export const closed = (why = 'Nothing changes in the record any more'): Failure => new Failure(409, `RECORD_CLOSED: ${why}`);
/** A list that is written as a whole was changed since it was read: the sender makes the change again on the present one. */
export const outdated = (): Failure => new Failure(409, 'RECORD_CHANGED: Others have changed the record since it was read');
/** The sender was taken out of the unit while the form stood open. */
export const leftUnit = (): Failure => new Failure(403, 'UNIT_LEFT: The residence is not yours');
export const tooLong = (name: string, most: number): Failure => new Failure(400, `TOO_LONG: "${name}" is too long: ${most} is the most`);
/** The date is wrong because the phone's clock is, or because the form stood open past midnight. */
export const wrongDay = (why: string): Failure => new Failure(400, `WRONG_DAY: ${why}`);
/** Whoever is to own a unit may still be refused by the condo: then it would belong to nobody. */
export const stillWaits = (): Failure => new Failure(403, 'PERSON_WAITS: The condo has not approved the person yet');
/** The resident has left the unit, so nobody would answer a message. */
export const residentLeft = (): Failure => new Failure(409, 'RESIDENT_LEFT: The person has left the residence');
/** A form that was corrected after its answer got lost can't take back its first try: somebody else has gone on with that. */
export const firstTryCounts = (): Failure => new Failure(409, 'FIRST_TRY_COUNTS: Others have changed what the first try has made');
export const switchedOff = (): Failure => new Failure(403, 'FEATURE_OFF: The condo has switched this off');
