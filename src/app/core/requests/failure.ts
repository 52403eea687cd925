interface Failure {
  status?: number;
  error?: { message?: unknown } | null;
}

/** For errors that only we can fix. */
export const GENERIC_ERROR = 'We are sorry, but an error has occurred. We are looking into it.';

const UNREACHABLE = 'We cannot reach Lumra. Check your connection and try again.';

/** Statuses of a broken connection, and of gateways that have stopped waiting. */
const lostStatuses = [0, 408, 502, 504];

/** Whether a request may have been carried out although its response was lost. */
export function isResponseLost(failure: unknown): boolean {
  const { status = -1 } = (failure ?? {}) as Failure;
  // A response that broke off midway keeps its success status.
  return lostStatuses.includes(status) || (status >= 200 && status < 300);
}

/** Whether a complete response arrived that isn't JSON. Some servers return a page for an unknown URL. */
export function isUnreadable(failure: unknown): boolean {
  return typeof (failure as { error?: { text?: unknown } } | undefined)?.error?.text === 'string';
}

/** Tells the user how an action ended whose response was lost or empty. Callers can handle it like a failed request. */
export class ConnectionFailure extends Error {
  readonly error = { message: this.message };

  constructor(
    message: string,
    /** `true` if nobody knows whether the action was carried out. */
    readonly mayBeDone = false,
  ) {
    super(message);
  }
}

/**
 * An action was stopped, usually because a colleague was quicker. The default text expects the current state to be on screen.
 * Callers can handle it like a failed request.
 */
export class ConflictError extends Error {
  readonly error = { message: this.message };

  constructor(
    recordLabel: string,
    text = `Looks like someone updated this ${recordLabel} recently. You now see its current status.`,
  ) {
    super(text);
  }
}

/** The record doesn't exist: the back end's response didn't contain it. Callers can handle it like a 404. */
export class MissingRecordError extends Error {
  readonly status = 404;
  readonly error = { message: this.message };

  constructor() {
    super('Nothing was found here. It may no longer exist.');
  }
}

export function isNotFound(failure: unknown): boolean {
  return (failure as Failure | undefined)?.status === 404;
}

/** Whether a valid code or a permission was missing. Callbacks of code dialogs pass this on, so that the dialog stays open. */
export function isForbidden(failure: unknown): boolean {
  return (failure as Failure | undefined)?.status === 403;
}

/** Whether the back end refused this for the record in its current state, and not for lack of a session, permission or code. */
export function isRefused(failure: unknown): boolean {
  const { status = 0 } = (failure ?? {}) as Failure;
  return status >= 400 && status < 500 && ![401, 403, 408, 418].includes(status);
}

/** Returns `undefined` if the response didn't contain the record. Other failures are passed on, including a 404 status. */
export async function undefinedIfMissing<T>(request: Promise<T>): Promise<T | undefined> {
  try {
    return await request;
  } catch (failure) {
    if (failure instanceof MissingRecordError) return undefined;
    throw failure;
  }
}

/** Returns the given text, unless the connection was lost or a colleague was quicker: these failures have their own wording. */
export function connectionErrorOr(failure: unknown, text: string): string {
  const hasOwnText = failure instanceof ConnectionFailure || failure instanceof ConflictError;
  return isResponseLost(failure) || hasOwnText ? messageOf(failure) : text;
}

/** The server's message for a failed request, or our own text if there is none or the response was lost. */
export function messageOf(failure: unknown, fallback = 'Something went wrong. Please try again.'): string {
  if (isResponseLost(failure)) return UNREACHABLE;
  const { error } = (failure ?? {}) as Failure;
  return typeof error?.message === 'string' && error.message ? error.message : fallback;
}

/** Like `messageOf`, for forms: without the server's prefix. */
export function reasonOf(failure: unknown, fallback?: string): string {
  return messageOf(failure, fallback).replace('Error: ', '');
}
