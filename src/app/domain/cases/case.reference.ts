/** The kinds of record that a case can look up. */
export type CaseEntity = 'order' | 'transfer' | 'user';

const kinds: Record<string, CaseEntity> = { EN: 'order', TO: 'transfer', LU: 'user' };

/** Returns the kind of record that a reference belongs to; `undefined` if cases can't look it up. */
export function entityOf(reference: string): CaseEntity | undefined {
  return kinds[reference.slice(0, 2)];
}
