import { WritableSignal, computed, signal } from '@angular/core';

import type { PageQuery } from '@app/core/requests/answers';
import { messageOf } from '@app/core/requests/failure';
import { type PagedAnswer, isSame } from './paged.list';

interface Shown<Subject> {
  /** What the rows belong to. */
  subject?: Subject;
  page: number;
  pageSize: number;
}

const START = { page: 1, pageSize: 5 };

/** The place of one widget among those that share a list. */
export interface ListPlace<Subject> {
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
  private readonly layers = signal<readonly WritableSignal<Shown<Subject>>[]>([signal<Shown<Subject>>(START)]);
  private readonly top = computed(() => this.layers().at(-1)!);
  readonly subject = computed(() => this.top()().subject);
  readonly page = computed(() => this.top()().page);
  readonly pageSize = computed(() => this.top()().pageSize);
  private newest = 0;

  protected abstract request(subject: Subject, query: PageQuery): Promise<Partial<PagedAnswer<T>>>;
  protected abstract keep(items: T[]): void;
  protected abstract append(items: T[]): void;

  enter(): ListPlace<Subject> {
    const own = signal<Shown<Subject>>(START);
    this.layers.update((layers) => [...layers, own]);
    return {
      show: (subject) => {
        own.set({ ...START, subject });
        if (this.top() === own) this.restart();
      },
      leave: () => {
        const wasOnTop = this.top() === own;
        this.layers.update((layers) => layers.filter((one) => one !== own));
        if (wasOnTop) this.restart();
      },
    };
  }

  /** Changes the subject of the list without loading its rows yet. */
  protected setSubject(subject: Subject): void {
    if (isSame(subject, this.subject())) return;
    this.top().set({ ...START, subject });
    this.empty();
  }

  show(page: number, pageSize = this.pageSize()): Promise<void> {
    this.top().update((shown) => ({ ...shown, page, pageSize }));
    return this.refresh();
  }

  refresh(): Promise<void> {
    return this.load((items) => this.keep(items));
  }

  /** Loads another page and appends its rows. */
  protected grow(page: number): Promise<void> {
    this.top().update((shown) => ({ ...shown, page }));
    return this.load((items) => this.append(items));
  }

  private async load(take: (items: T[]) => void): Promise<void> {
    const subject = this.subject();
    if (!subject) return;
    const asked = ++this.newest;
    this.loading.set(true);
    this.failure.set(null);
    try {
      const { items = [], metadata } = await this.request(subject, {
        page: this.page(),
        customPageSize: this.pageSize(),
      });
      if (asked !== this.newest) return;
      this.total.set(metadata?.total ?? 0);
      this.loading.set(false);
      // The last page may have lost its rows in the meantime.
      if (!items.length && this.total() && this.page() > 1) await this.show(1);
      else take([...items]);
    } catch (failure) {
      if (asked !== this.newest) return;
      this.loading.set(false);
      this.failure.set(messageOf(failure));
    }
  }

  private restart(): void {
    this.empty();
    void this.refresh();
  }

  private empty(): void {
    this.newest++;
    this.total.set(0);
    this.loading.set(false);
    this.failure.set(null);
    this.keep([]);
  }
}
