import { computed, signal } from '@angular/core';

import { messageOf } from '@app/core/requests/failure';

/**
 * Figures for what the user has selected, such as a period or a page. The latest selection wins. If its figures fail to load,
 * those on screen stay, together with their selection.
 */
export class SelectedFigures<Selected extends object, T> {
  private readonly latestSelection;
  private readonly shown = signal<{ selection: Selected; data: T } | undefined>(undefined);
  private latestRequest = 0;

  readonly selection;
  /** `undefined` until the first figures have loaded. */
  readonly data = computed(() => this.shown()?.data);
  readonly loading = signal(false);
  readonly failure = signal('');

  constructor(
    initial: Selected,
    private readonly request: (selection: Selected) => Promise<T>,
  ) {
    this.latestSelection = signal(initial);
    this.selection = this.latestSelection.asReadonly();
  }

  async load(change: Partial<Selected> = {}): Promise<void> {
    const selection = { ...this.latestSelection(), ...change };
    const requestNumber = ++this.latestRequest;
    this.latestSelection.set(selection);
    this.loading.set(true);
    this.failure.set('');
    try {
      const data = await this.request(selection);
      if (requestNumber === this.latestRequest) this.shown.set({ selection, data });
    } catch (failure) {
      if (requestNumber !== this.latestRequest) return;
      this.failure.set(messageOf(failure));
      this.latestSelection.set(this.shown()?.selection ?? selection);
    } finally {
      if (requestNumber === this.latestRequest) this.loading.set(false);
    }
  }
}
