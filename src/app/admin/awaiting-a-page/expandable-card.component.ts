/*
 * Clips projected content to a fixed height and offers a button to show the rest. A ResizeObserver
 * measures the content and sets isLong, which decides whether there is a button, while isExpanded
 * lifts the height limit.
 */
import {
  Component,
  ElementRef,
  afterNextRender,
  booleanAttribute,
  inject,
  DestroyRef,
  input,
  signal,
  viewChild,
} from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';

/** Maximum height of the collapsed content, in pixels. */
const COLLAPSED_HEIGHT = 160;

/** A card for long content: shows the beginning, and the rest on demand. */
@Component({
  selector: 'app-expandable-card',
  imports: [BrioButtonComponent],
  host: {
    class: 'block rounded-lg border bg-raised p-4',
    '[class]': "highlight() ? 'border-warning' : 'border-line'",
  },
  template: `
    <div class="overflow-hidden" [style.max-height.px]="isExpanded() ? null : collapsedHeight">
      <div #content><ng-content /></div>
    </div>
    @if (isLong()) {
      <br-button
        class="mt-2 -ml-3"
        size="sm"
        variant="quiet"
        [label]="isExpanded() ? 'Show less' : 'Show more'"
        (onClick)="isExpanded.set(!isExpanded())"
      />
    }
  `,
})
export class ExpandableCardComponent {
  /** Whether the content needs attention. */
  readonly highlight = input(false, { transform: booleanAttribute });

  protected readonly collapsedHeight = COLLAPSED_HEIGHT;
  protected readonly isExpanded = signal(false);
  /**
   * False until the first measurement, so short content never flashes a button.
   */
  protected readonly isLong = signal(false);
  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');

  constructor() {
    // Injected outside the callback below, which runs later and without an injection context.
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const content = this.content().nativeElement;
      // The inner element is measured, as the clipped wrapper around it never exceeds the limit
      // while collapsed. A content height of 160 gives no button, 161 does, and the button remains
      // after expanding.
      const observer = new ResizeObserver(() => this.isLong.set(content.offsetHeight > COLLAPSED_HEIGHT));
      observer.observe(content);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }
}
