import { WritableSignal, computed, signal } from '@angular/core';

import type { PageQuery } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { type PagedResponse, isSameQuery } from './paged.list';

interface LayerState<Subject> {
  /** What the rows belong to. */
  subject?: Subject;
  page: number;
  pageSize: number;
}

const INITIAL_STATE = { page: 1, pageSize: 5 };

/** The place of one widget among those that share a list. */
export interface ListLayer<Subject> {
  show(subject: Subject): void;
  leave(): void;
}

/**
 * A store list that several widgets show in turn. The one opened last has it; when that closes, the one below gets its own rows
 * again. Changing the subject empties the list immediately, and late responses for the previous one are dropped.
 */
export abstract class LayeredList<T, Subject extends object> {
  readonly total = signal(0);
  readonly loading = signal(false);
  readonly failure = signal<string | null>(null);
  private readonly layers = signal<readonly WritableSignal<LayerState<Subject>>[]>([
    signal<LayerState<Subject>>(INITIAL_STATE),
  ]);
  private readonly topLayer = computed(() => this.layers().at(-1)!);
  readonly subject = computed(() => this.topLayer()().subject);
  readonly page = computed(() => this.topLayer()().page);
  readonly pageSize = computed(() => this.topLayer()().pageSize);
  private latestRequest = 0;
  private changeCount = 0;

  protected abstract request(subject: Subject, query: PageQuery): Promise<Partial<PagedResponse<T>>>;
  protected abstract setItems(items: T[]): void;
  protected abstract appendItems(items: T[]): void;

  addLayer(): ListLayer<Subject> {
    const layer = signal<LayerState<Subject>>(INITIAL_STATE);
    this.layers.update((layers) => [...layers, layer]);
    return {
      show: (subject) => {
        layer.set({ ...INITIAL_STATE, subject });
        if (this.topLayer() === layer) this.restart();
      },
      leave: () => {
        const wasOnTop = this.topLayer() === layer;
        this.layers.update((layers) => layers.filter((other) => other !== layer));
        if (wasOnTop) this.restart();
      },
    };
  }

  /** Changes the subject of the list without loading its rows yet. */
  protected setSubject(subject: Subject): void {
    if (isSameQuery(subject, this.subject())) return;
    this.topLayer().set({ ...INITIAL_STATE, subject });
    this.empty();
  }

  show(page: number, pageSize = this.pageSize()): Promise<void> {
    this.topLayer().update((state) => ({ ...state, page, pageSize }));
    return this.refresh();
  }

  refresh(): Promise<void> {
    return this.load((items) => this.setItems(items));
  }

  /** Loads another page and appends its rows. */
  protected appendPage(page: number): Promise<void> {
    this.topLayer().update((state) => ({ ...state, page }));
    return this.load((items) => this.appendItems(items));
  }

  /** Call this after changing the list on screen: a response from before the change is then requested again. */
  protected markChanged(): void {
    this.changeCount++;
  }

  private async load(applyItems: (items: T[]) => void): Promise<void> {
    const subject = this.subject();
    if (!subject) return;
    const requestNumber = ++this.latestRequest;
    const { changeCount } = this;
    this.loading.set(true);
    this.failure.set(null);
    try {
      const { items = [], metadata } = await this.request(subject, {
        page: this.page(),
        customPageSize: this.pageSize(),
      });
      if (requestNumber !== this.latestRequest) return;
      if (changeCount !== this.changeCount) return await this.load(applyItems);
      this.total.set(metadata?.total ?? 0);
      this.loading.set(false);
      // The last page may have lost its rows in the meantime.
      if (!items.length && this.total() && this.page() > 1) await this.show(1);
      else applyItems([...items]);
    } catch (failure) {
      if (requestNumber !== this.latestRequest) return;
      this.loading.set(false);
      this.failure.set(messageOf(failure));
    }
  }

  private restart(): void {
    this.empty();
    void this.refresh();
  }

  private empty(): void {
    this.latestRequest++;
    this.total.set(0);
    this.loading.set(false);
    this.failure.set(null);
    this.setItems([]);
  }
}
