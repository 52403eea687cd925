/*
 * Shows the history of a case page by page, with the writer, the day and the change for each
 * entry. `list` holds the rows and the failure, and the template follows it: a failure shows a
 * message with a retry, missing rows a skeleton, and an empty page a note that nothing has changed
 * yet. Loading starts in `ngOnInit`, and a retry calls the same `load`.
 */
import { Component, OnInit, inject, input } from '@angular/core';

import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { RowsPage } from '@app/core/lists/rows.page';
import type { CaseHistoryEntry } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { nameForOperators } from '@app/domain/cases/person.stamp';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { pageOf, rowRangeOf } from './row.range';
import { getFriendlyPropertyName, getFriendlyPropertyValue, sentenceOf } from './history.text';

/** Who changed what in a case, newest first. */
@Component({
  selector: 'app-ticket-history',
  imports: [BrioPanelComponent, BrioSkeletonComponent, BrioStateComponent, FormatTimePipe, ListPagesComponent],
  template: `
    <br-panel heading="Case history">
      @if (list.failure(); as text) {
        <br-state kind="failed" heading="The history did not load" [text]="text" (action)="list.load()" />
      } @else {
        <ol class="divide-y divide-line">
          @for (entry of list.rows(); track entry.id) {
            <li class="py-3">
              <p class="flex items-baseline gap-3">
                <b class="mr-auto min-w-0 truncate">{{ writerOf(entry) }}</b>
                <time class="shrink-0 text-sm text-ink-soft">{{ entry.createdAt | formatTime: 'day' }}</time>
              </p>
              @if (sentenceOf(entry); as sentence) {
                <p class="wrap-anywhere first-letter:uppercase">{{ sentence }}</p>
              } @else {
                <p class="wrap-anywhere first-letter:uppercase">
                  {{ nameOfProperty(entry.property) }}:
                  <span class="text-ink-soft line-through">{{ valueOf(entry.property, entry.oldValue) }}</span>
                  {{ valueOf(entry.property, entry.value) }}
                </p>
              }
            </li>
          } @empty {
            @if (list.rows()) {
              <br-state
                icon="schedule"
                heading="No changes yet"
                [filtered]="false"
                text="Changes to this case will appear here."
              />
            } @else {
              <br-skeleton rows="4" />
            }
          }
        </ol>
        <app-list-pages label="changes" [list]="list" />
      }
    </br-panel>
  `,
})
export class TicketHistoryComponent implements OnInit {
  /** The `ticketId`, not the `id`, of the case. */
  readonly ticketId = input.required<string>();

  private readonly cases = inject(CaseManagementService);
  /**
   * The callback reads `ticketId` on each load rather than when this field is created, as a
   * required input has no value yet at that point.
   */
  protected readonly list = new RowsPage<CaseHistoryEntry>(async (query) => {
    // The service takes a limit and a number of rows to skip, so the page query is converted on
    // the way in and the response is turned back into a page with the same query.
    const { limit, skip } = rowRangeOf(query);
    return pageOf(await this.cases.viewHistory(this.ticketId(), limit, skip), query);
  });
  /**
   * Templates can only reach members of the class, hence this and the next two fields. An entry
   * for which this returns an empty result is shown as the property name, the old value struck
   * through and the new value.
   */
  protected readonly sentenceOf = sentenceOf;
  protected readonly nameOfProperty = getFriendlyPropertyName;
  protected readonly valueOf = getFriendlyPropertyValue;

  ngOnInit(): void {
    // The promise isn't awaited, so the panel renders at once and shows the skeleton in the
    // meantime.
    void this.list.load();
  }

  /**
   * Entries without an author get a fixed name, so that the line is never left without a writer.
   */
  protected writerOf({ author }: CaseHistoryEntry): string {
    return author ? nameForOperators(author) : 'Lumra';
  }
}
