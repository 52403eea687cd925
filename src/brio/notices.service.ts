import { Service, Signal, computed, signal } from '@angular/core';

import type { Notice } from './notice.component';

/** Draws the notices. */
export interface NoticeTray {
  count: Signal<number>;
  show(key: string, notice: Notice): void;
  /** Closes all notices if there is no key. */
  close(key?: string): void;
}

/**
 * Shows short notices above everything else. They disappear by themselves, but not while the pointer is on them. The code that
 * draws them loads after the first page, and notices wait until then.
 */
@Service()
export class NoticesService {
  private readonly tray = signal<NoticeTray | undefined>(undefined);
  private readonly waitingNotices = signal(new Map<string, Notice>());
  /** The number of notices, on screen or still waiting. */
  readonly count = computed(() => this.tray()?.count() ?? this.waitingNotices().size);
  /** The text of the latest notice, even after it has disappeared. */
  lastText = '';
  private shownCount = 0;

  /** Returns the key that closes the notice. */
  show(notice: Notice): string {
    const key = `notice-${++this.shownCount}`;
    this.lastText = notice.text;
    const tray = this.tray();
    if (tray) tray.show(key, notice);
    else this.waitingNotices.update((waiting) => new Map(waiting).set(key, notice));
    return key;
  }

  close(key: string): void {
    this.waitingNotices.update((waiting) => new Map([...waiting].filter(([other]) => other !== key)));
    this.tray()?.close(key);
  }

  clear(): void {
    this.waitingNotices.set(new Map());
    this.tray()?.close();
  }

  setTray(tray: NoticeTray): void {
    for (const [key, notice] of this.waitingNotices()) tray.show(key, notice);
    this.waitingNotices.set(new Map());
    this.tray.set(tray);
  }
}
