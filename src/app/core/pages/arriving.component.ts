import { NgComponentOutlet } from '@angular/common';
import { Component, Type, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { defer, retry, switchMap } from 'rxjs';

/** Loads a part that no page can do without, and retries until it has arrived. Its content is the placeholder. */
@Component({
  selector: 'app-arriving',
  imports: [NgComponentOutlet],
  host: { class: 'contents' },
  template: `
    @if (loaded(); as part) {
      <ng-container [ngComponentOutlet]="part" />
    } @else {
      <ng-content />
    }
  `,
})
export class ArrivingComponent {
  /** Has to load through `lazy`, as browsers don't request a failed module again. */
  readonly part = input.required<() => Promise<Type<unknown>>>();

  protected readonly loaded = toSignal(
    toObservable(this.part).pipe(switchMap((load) => defer(load).pipe(retry({ delay: 2000 })))),
  );
}
