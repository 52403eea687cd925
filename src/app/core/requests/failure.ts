interface Failure {
  status?: number;
  error?: { message?: unknown } | null;
}

/** Where only we can mend what went wrong. */
export const SORRY = 'We are sorry, but an error has occurred. We are looking into it.';

/** What the server says of a failed request, else a text of our own. */
export function messageOf(failure: unknown, fallback = 'Something went wrong. Please try again.'): string {
  const { status, error } = (failure ?? {}) as Failure;
  // Without an answer, the browser's own words stand in its place.
  return status !== 0 && typeof error?.message === 'string' && error.message ? error.message : fallback;
}

/** The same as a form shows it: without the server's prefix, and telling a lost connection. */
export function reasonOf(failure: unknown, fallback?: string): string {
  const isLost = (failure as Failure | null)?.status === 0;
  const text = isLost ? 'We cannot reach Lumra. Check your connection and try again.' : fallback;
  return messageOf(failure, text).replace('Error: ', '');
}
