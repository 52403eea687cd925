/*
 * Renders a list of links in the given order, with an arrow before each entry except the first.
 * The arrows are hidden from screen readers, and the last entry is plain text marked as the
 * current page.
 */
import { Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';

import { BrioIconComponent } from './icon.component';

/** The path to the current page, which is the last entry. */
@Component({
  selector: 'br-breadcrumb',
  imports: [BrioIconComponent, RouterLink],
  template: `
    <nav aria-label="Breadcrumb">
      <ol class="flex flex-wrap items-center gap-1 text-sm">
        @for (entry of entries(); track $index) {
          @if (!$first) {
            <li aria-hidden="true" class="flex text-ink-faint"><br-icon name="chevron_right" class="size-4!" /></li>
          }
          @if ($last) {
            <li aria-current="page" class="font-bold">{{ entry.title }}</li>
          } @else {
            <li>
              <a class="rounded-sm text-ink-soft hover:text-ink hover:underline" [routerLink]="entry.path">
                {{ entry.title }}
              </a>
            </li>
          }
        }
      </ol>
    </nav>
  `,
})
export class BrioBreadcrumbComponent {
  /**
   * The path is read only for entries before the last, so the current page can omit it.
   */
  readonly entries = input.required<readonly { title: string; path?: string }[]>();
}
