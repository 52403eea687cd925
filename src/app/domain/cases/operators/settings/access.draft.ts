import { type Signal, computed, signal } from '@angular/core';

import type { AccessEntry, AccessLevel } from '@app/domain/cases/case';

interface Removal {
  clientReference?: string;
  /** All levels if omitted. */
  accessLevel?: AccessLevel;
}

/**
 * Unsaved changes to who can access a case, applied to the current record so that changes by others are kept. The owner can't be
 * removed.
 */
export class AccessDraft {
  private readonly added = signal<readonly AccessEntry[]>([]);
  private readonly removed = signal<readonly Removal[]>([]);
  readonly list = computed(() => this.appliedTo(this.savedEntries()));
  readonly isChanged = computed(() => !!this.added().length || !!this.removed().length);

  constructor(private readonly savedEntries: Signal<readonly AccessEntry[] | undefined>) {}

  /** Applies the changes to an access list, which may be newer than the record here. */
  appliedTo(entries: readonly AccessEntry[] = []): AccessEntry[] {
    const isIncluded = (entry: AccessEntry) => entries.some((other) => isSameEntry(entry, other));
    return [
      ...entries.filter((entry) => !this.isRemoved(entry)),
      ...this.added().filter((entry) => !isIncluded(entry) || this.isRemoved(entry)),
    ];
  }

  add(entry: AccessEntry): void {
    this.added.update((added) => [...added, entry]);
  }

  remove(removal: Removal): void {
    this.added.update((added) => added.filter((entry) => !covers(removal, entry)));
    if (this.savedEntries()?.some((entry) => covers(removal, entry)))
      this.removed.update((removed) => [...removed, removal]);
  }

  clear(): void {
    this.added.set([]);
    this.removed.set([]);
  }

  private isRemoved(entry: AccessEntry): boolean {
    return this.removed().some((removal) => covers(removal, entry));
  }
}

function covers({ clientReference, accessLevel }: Removal, entry: AccessEntry): boolean {
  if (entry.accessLevel === 'owner' || entry.user.clientReference !== clientReference) return false;
  return !accessLevel || accessLevel === entry.accessLevel;
}

function isSameEntry(a: AccessEntry, b: AccessEntry): boolean {
  return a.accessLevel === b.accessLevel && a.user.clientReference === b.user.clientReference;
}
