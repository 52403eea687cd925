import { Component, input, output } from '@angular/core';

/** A section of a card's panel, with a heading. If it failed to load, the reason replaces its content. */
@Component({
  selector: 'v-card-section',
  host: { class: 'block' },
  template: `
    <div class="flex min-h-8 items-center justify-between gap-3">
      <h3 class="font-bold">{{ heading() }}</h3>
      <ng-content select="[sectionTools]" />
    </div>
    <div class="mt-2">
      @if (failure(); as text) {
        <p role="alert" class="text-control text-ink-soft">
          {{ text }} <button type="button" class="br-link" (click)="retry.emit()">Try again</button>
        </p>
      } @else {
        <ng-content />
      }
    </div>
  `,
})
export class CardSectionComponent {
  readonly heading = input.required<string>();
  readonly failure = input<string | null | undefined>();
  readonly retry = output<void>();
}
