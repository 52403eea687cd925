interface Failure {
  status?: number;
  error?: { message?: unknown } | null;
}

/** Where only we can mend what went wrong. */
export const GENERIC_ERROR = 'We are sorry, but an error has occurred. We are looking into it.';

const UNREACHABLE = 'We cannot reach Lumra. Check your connection and try again.';

/** Statuses of gateways that have given up waiting, and of a connection that broke. */
const lost = [0, 408, 502, 504];

/** Whether a request may have been done although its answer did not arrive. */
export function isAnswerLost(failure: unknown): boolean {
  const { status = -1 } = (failure ?? {}) as Failure;
  // One that broke off in the middle keeps the status of success.
  return lost.includes(status) || (status >= 200 && status < 300);
}

/** Whether an answer arrived whole, but is not written as data: some servers show a page for an address they do not have. */
export function isUnreadable(failure: unknown): boolean {
  return typeof (failure as { error?: { text?: unknown } } | undefined)?.error?.text === 'string';
}

/** How an action ended whose answer was lost, in words for the user. It is read like a failed request. */
export class ConnectionFailure extends Error {
  readonly error = { message: this.message };

  constructor(
    message: string,
    /** Nobody knows whether it was done. */
    readonly mayBeDone = false,
  ) {
    super(message);
  }
}

/** Someone else was quicker: what holds by now is shown, and nothing was sent. It is read like a failed request. */
export class ConflictError extends Error {
  readonly error = { message: this.message };

  constructor(
    what: string,
    text = `Looks like someone updated this ${what} recently. You now see its current status.`,
  ) {
    super(text);
  }
}

/** The record is not there: the back end has answered with nothing, or says so by its status. */
export class NothingFound extends Error {
  readonly status = 404;
  readonly error = { message: this.message };

  constructor() {
    super('Nothing was found here. It may no longer exist.');
  }
}

export function isNotFound(failure: unknown): boolean {
  return (failure as Failure | undefined)?.status === 404;
}

/** For want of a code that holds, or of a right. Questions that take a code stay open then: theirs pass it on. */
export function isForbidden(failure: unknown): boolean {
  return (failure as Failure | undefined)?.status === 403;
}

/** Whether the back end does not do this to the record as it is by now; a missing right or code says nothing of that. */
export function isRefused(failure: unknown): boolean {
  const { status = 0 } = (failure ?? {}) as Failure;
  return status >= 400 && status < 500 && ![401, 403, 408, 418].includes(status);
}

/** The answer, or nothing where the record does not exist. */
export async function orNothing<T>(request: Promise<T>): Promise<T | undefined> {
  try {
    return await request;
  } catch (failure) {
    if (failure instanceof NothingFound) return undefined;
    throw failure;
  }
}

/** The fixed text of a failure, unless the connection was lost or a colleague was quicker: that is told in its own words. */
export function connectionErrorOr(failure: unknown, text: string): string {
  const isTold = failure instanceof ConnectionFailure || failure instanceof ConflictError;
  return isAnswerLost(failure) || isTold ? messageOf(failure) : text;
}

/** What the server says of a failed request, else a text of our own. */
export function messageOf(failure: unknown, fallback = 'Something went wrong. Please try again.'): string {
  if (isAnswerLost(failure)) return UNREACHABLE;
  const { error } = (failure ?? {}) as Failure;
  return typeof error?.message === 'string' && error.message ? error.message : fallback;
}

/** The same as a form shows it: without the server's prefix. */
export function reasonOf(failure: unknown, fallback?: string): string {
  return messageOf(failure, fallback).replace('Error: ', '');
}
