/*
 * Frames a dashboard section around projected content. Elements marked `widgetTool` go beside the
 * heading, the rest goes below, and the link is rendered only if `path` is set.
 */
import { Component, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';

let count = 0;

/** A section of the dashboard: its heading, a link to its page, and its content. */
@Component({
  selector: 'app-widget',
  imports: [RouterLink],
  host: { class: 'block', role: 'region', '[attr.aria-labelledby]': 'id' },
  template: `
    <div class="mb-3 flex min-h-6 items-center gap-4">
      <h2 class="mr-auto text-lg font-black" [id]="id">{{ heading() }}</h2>
      @if (path(); as path) {
        <a class="br-link text-sm" [routerLink]="path" (click)="linkClicked.emit()">{{ link() }}</a>
      }
      <ng-content select="[widgetTool]" />
    </div>
    <ng-content />
  `,
})
export class WidgetComponent {
  readonly heading = input.required<string>();
  readonly link = input('');
  readonly path = input('');
  readonly linkClicked = output<void>();

  /**
   * Ties the region to its heading for screen readers, so it must be unique on the page:
   * `widget-1`, `widget-2` and so on.
   */
  protected readonly id = `widget-${++count}`;
}
