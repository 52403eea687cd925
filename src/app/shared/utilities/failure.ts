/** What the server says of a failed request, else a text of our own. */
export function messageOf(failure: unknown, fallback = 'Something went wrong. Please try again.'): string {
  const { error } = (failure ?? {}) as { error?: { message?: unknown } | null };
  return typeof error?.message === 'string' && error.message ? error.message : fallback;
}

/** The same as a form shows it: without the server's prefix, and telling a lost connection. */
export function reasonOf(failure: unknown, fallback?: string): string {
  const isLost = (failure as { status?: number } | null)?.status === 0;
  const text = isLost ? 'We cannot reach Lumra. Check your connection and try again.' : fallback;
  return messageOf(failure, text).replace('Error: ', '');
}
