/*
 * Renders one of several states of a case list, checked in a fixed order: failure, loading, rows,
 * no search results, empty list. A failure comes first and hides rows that are already loaded;
 * CaseList sets it only for requests that start at 0, and reports a failed further page in a toast
 * instead. Reaching the end and pressing the button both call onScroll, which ignores calls during
 * a load, so they can't request the same page twice.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, computed, contentChild, input } from '@angular/core';

import { AtEndDirective } from '@app/core/lists/at-end.directive';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import type { CaseList } from './case.list';

/**
 * The cases of a list, which load as the user scrolls, or its search results. The projected template renders them; other
 * projected content appears if the list is empty.
 */
@Component({
  selector: 'app-case-scroll',
  imports: [AtEndDirective, BrioButtonComponent, BrioSkeletonComponent, BrioStateComponent, NgTemplateOutlet],
  host: { class: 'block min-h-0 flex-1 overflow-y-auto border-t border-line' },
  template: `
    @let list = caseList();
    @if (list.failure(); as text) {
      <br-state kind="failed" heading="Cases did not load" [text]="text" (action)="list.refresh()" />
    } @else if (!rows()) {
      <br-skeleton class="px-gutter" rows="5" />
    } @else if (rows()!.length) {
      <ng-container [ngTemplateOutlet]="template()" [ngTemplateOutletContext]="{ $implicit: rows() }" />
      @if (list.searchVisible() && rows()!.length < list.resultCount()) {
        <p class="px-gutter py-3 text-ink-soft">
          Showing the first {{ rows()!.length }} of {{ list.resultCount() }}. Refine your search to find others.
        </p>
      }
      @if (list.hasMore()) {
        <div class="grid place-items-center p-3" (appAtEnd)="list.onScroll()">
          <br-button variant="quiet" label="Show more cases" [busy]="list.loading()" (onClick)="list.onScroll()" />
        </div>
      }
    } @else if (list.searchVisible()) {
      <br-state kind="unmatched" heading="No cases match" text="Try other words." (action)="list.closeSearch()" />
    } @else {
      <ng-content />
    }
  `,
})
export class CaseScrollComponent {
  readonly caseList = input.required<CaseList>();

  /**
   * Required, so reading it without a projected template throws. The template receives the rows as
   * its implicit context value.
   */
  protected readonly template = contentChild.required<TemplateRef<unknown>>(TemplateRef);
  /**
   * Null and an empty array differ here: null shows the skeleton, an empty array one of the empty
   * states. With 50 results loaded of 73 found, the template adds "Showing the first 50 of 73".
   */
  protected readonly rows = computed(() =>
    this.caseList().searchVisible() ? this.caseList().searchTickets() : this.caseList().tickets(),
  );
}
