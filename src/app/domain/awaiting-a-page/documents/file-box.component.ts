/*
 * Shows a file's name, size and optional progress bar, whose value is simulated rather than
 * measured. An interval started on initialisation calls advance, which moves progressValue at a
 * pace set by the current uploadState. The interval ends at 100 or when the component is
 * destroyed. The remove button depends on whether the removals subject has an observer.
 */
import { Component, DestroyRef, OnInit, booleanAttribute, inject, input, signal } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';

import { formatFileSize } from '@app/core/format/file.text';
import { BrioFileNameComponent } from '@brio/file-name.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioProgressBarComponent } from '@brio/progress-bar.component';

/** A file to show in a row. Its name is a link if there's a `url`. */
export interface FilePreview {
  name: string;
  size?: number;
  type?: string;
  url?: string | null;
}

/**
 * Milliseconds between two steps of the progress bar.
 */
const TICK = 40;

/** One file in a row, with an optional progress bar. Listening to `onRemove` adds a button to remove it. */
@Component({
  selector: 'br-file-box',
  imports: [BrioFileNameComponent, BrioIconButtonComponent, BrioIconComponent, BrioProgressBarComponent],
  host: { class: 'flex min-h-10 items-center gap-3' },
  template: `
    @if (file(); as file) {
      <br-icon name="description" class="size-6! text-ink-soft" />
      <div class="min-w-0 flex-1">
        <div class="flex items-baseline gap-3">
          @if (file.url; as url) {
            <a class="flex min-w-0 rounded-sm font-bold underline-offset-4 hover:underline" target="_blank" [href]="url"
              ><br-file-name [name]="file.name"
            /></a>
          } @else {
            <br-file-name class="font-bold" [name]="file.name" />
          }
          @if (file.size) {
            <span class="ml-auto text-sm whitespace-nowrap text-ink-soft">{{ formatFileSize(file.size) }}</span>
          }
        </div>
        @if (hasProgressBar()) {
          <br-progress-bar class="mt-2" [label]="file.name" [value]="progressValue()" />
        }
      </div>
      @if (removals.observed) {
        <br-icon-button icon="delete" size="sm" [label]="'Remove ' + file.name" (onClick)="removals.next(file)" />
      }
    }
  `,
})
export class FileBoxComponent implements OnInit {
  readonly file = input<FilePreview>();
  readonly hasProgressBar = input(false, { transform: booleanAttribute });
  /** If this becomes empty, the progress bar waits at 80. */
  readonly uploadState = input<'zero' | 'uploading' | 'finished' | ''>('zero');
  /**
   * A Subject rather than a plain output because the template reads its observed flag: a listener
   * on onRemove subscribes to it, and only then is the button shown.
   */
  protected readonly removals = new Subject<FilePreview>();
  readonly onRemove = outputFromObservable(this.removals);

  protected readonly progressValue = signal(0);
  protected readonly formatFileSize = formatFileSize;
  private timer?: ReturnType<typeof setInterval>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearInterval(this.timer));
  }

  /**
   * Inputs have no bound values yet in the constructor, so the state is read here. It's read once:
   * the interval starts only if the state is 'uploading' at this point.
   */
  ngOnInit(): void {
    if (this.uploadState() === 'finished') this.progressValue.set(100);
    if (this.uploadState() === 'uploading') this.timer = setInterval(() => this.advance(), TICK);
  }

  /**
   * While uploading, a step adds 1, so the bar needs 100 ticks or 4 seconds to fill. Once
   * finished, a step adds 5, so the way from 50 to 100 takes 10 ticks or 400 ms.
   */
  private advance(): void {
    const state = this.uploadState();
    // The interval keeps running while the bar waits, so a later 'finished' takes it on from 80 to
    // 100.
    if (!state && this.progressValue() >= 80) return;
    // The cap matters to the check for exactly 100 below: 98 plus 5 would otherwise skip it and
    // leave the interval running.
    this.progressValue.update((value) => Math.min(100, value + (state === 'finished' ? 5 : 1)));
    if (this.progressValue() === 100) clearInterval(this.timer);
  }
}
