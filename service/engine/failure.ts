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
export const notFound = (what = 'Record'): Failure => new Failure(404, `${what} not found`);
