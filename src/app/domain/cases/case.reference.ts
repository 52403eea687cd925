/** What a case can be about. */
export type CaseEntity = 'order' | 'transfer' | 'user';

const kinds: Record<string, CaseEntity> = { EN: 'order', TO: 'transfer', LU: 'user' };

/** The kind of record that a reference names; nothing for one that cases can't look up. */
export function entityOf(reference: string): CaseEntity | undefined {
  return kinds[reference.slice(0, 2)];
}
