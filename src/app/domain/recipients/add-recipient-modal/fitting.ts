import type { ValidatorFn } from '@angular/forms';

/**
 * A number as its rule wants it: people also type blanks, hyphens and small letters. Nothing when it does not fit.
 * Without a rule, or with one that cannot be read, the back end judges.
 */
export function fitting(typed: string, rule: unknown): string | undefined {
  const compact = typed.replace(/[\s-]/g, '');
  const matches = matcherOf(rule);
  return [typed, compact, compact.toUpperCase()].find(matches);
}

export function fits(rule: () => unknown): ValidatorFn {
  return ({ value }) => (!value || fitting(value, rule()) !== undefined ? null : { form: true });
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
