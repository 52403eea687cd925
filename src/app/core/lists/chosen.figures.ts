import { computed, signal } from '@angular/core';

import { messageOf } from '@app/core/requests/failure';

/**
 * Figures for what the user has chosen, such as a period or a page. The latest choice wins. If its figures fail to load, those on
 * screen stay, and their choice is marked again.
 */
export class ChosenFigures<Choice extends object, T> {
  private readonly marked;
  private readonly shown = signal<{ choice: Choice; data: T } | undefined>(undefined);
  private newest = 0;

  readonly choice;
  /** `undefined` until the first figures have loaded. */
  readonly data = computed(() => this.shown()?.data);
  readonly loading = signal(false);
  readonly failure = signal('');

  constructor(
    first: Choice,
    private readonly request: (choice: Choice) => Promise<T>,
  ) {
    this.marked = signal(first);
    this.choice = this.marked.asReadonly();
  }

  async ask(change: Partial<Choice> = {}): Promise<void> {
    const choice = { ...this.marked(), ...change };
    const asked = ++this.newest;
    this.marked.set(choice);
    this.loading.set(true);
    this.failure.set('');
    try {
      const data = await this.request(choice);
      if (asked === this.newest) this.shown.set({ choice, data });
    } catch (failure) {
      if (asked !== this.newest) return;
      this.failure.set(messageOf(failure));
      this.marked.set(this.shown()?.choice ?? choice);
    } finally {
      if (asked === this.newest) this.loading.set(false);
    }
  }
}
