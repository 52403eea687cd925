/** What the server says of a failed request, else a text of our own. */
export function messageOf(failure: unknown, fallback = 'Something went wrong. Please try again.'): string {
  const { error } = (failure ?? {}) as { error?: { message?: unknown } | null };
  return typeof error?.message === 'string' && error.message ? error.message : fallback;
}
