import type { ValidatorFn } from '@angular/forms';

/**
 * Returns a number in the format that its rule expects: people also type spaces, hyphens and lower case. `undefined` if it
 * doesn't fit. Without a valid rule, the number is returned as typed, and the back end decides.
 */
export function formatByRule(typed: string, rule: unknown): string | undefined {
  const compact = typed.replace(/[\s-]/g, '');
  const matches = matcherOf(rule);
  return [typed, compact, compact.toUpperCase()].find(matches);
}

export function matchesRule(rule: () => unknown): ValidatorFn {
  return ({ value }) => (!value || formatByRule(value, rule()) !== undefined ? null : { form: true });
}

function matcherOf(rule: unknown): (text: string) => boolean {
  if (typeof rule !== 'string' || !rule) return () => true;
  try {
    const pattern = new RegExp(`^(?:${rule})$`);
    return (text) => pattern.test(text);
  } catch {
    return () => true;
  }
}
