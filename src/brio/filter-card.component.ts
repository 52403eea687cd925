import { Component, Injector, afterNextRender, inject, input, output, viewChild } from '@angular/core';

import { BrioIconComponent } from './icon.component';
import { BrioPopoverDirective } from './popover.directive';

/** A filter with its own fields, such as two amounts. It turns teal while `text` says what is set. */
@Component({
  selector: 'br-filter-card',
  imports: [BrioIconComponent, BrioPopoverDirective],
  host: { class: 'block shrink-0' },
  template: `
    <span class="br-filter" [class.br-filter-set]="text()">
      <button type="button" [brPopover]="card">
        @if (text()) {
          {{ label() }}: <b>{{ text() }}</b>
        } @else {
          {{ label() }}<br-icon name="arrow_drop_down" />
        }
      </button>
      @if (text()) {
        <button type="button" [attr.aria-label]="'Clear ' + label().toLowerCase()" (click)="cleared.emit()">
          <br-icon name="close" class="size-4!" />
        </button>
      }
    </span>
    <ng-template #card>
      <div class="contents" (submit)="closeOnceSet()"><ng-content /></div>
    </ng-template>
  `,
})
export class BrioFilterCardComponent {
  readonly label = input.required<string>();
  readonly text = input('');
  readonly cleared = output<void>();

  private readonly injector = inject(Injector);
  private readonly popover = viewChild.required(BrioPopoverDirective);

  /** Closes the card, which covers the results, once the filter has changed. It stays open if the form was rejected. */
  protected closeOnceSet(): void {
    const previousText = this.text();
    afterNextRender(() => this.text() === previousText || this.popover().close(), { injector: this.injector });
  }
}
