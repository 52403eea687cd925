/*
 * Shows a deal's log entries in a panel, with the last entry of the array on top, or a short
 * notice if there are none.
 */
import { Component, computed, input } from '@angular/core';

import { BrioCardComponent } from '@brio/card.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioStateComponent } from '@brio/state.component';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import type { OtcDeal } from '@app/domain/marketplace/otc.state';

/** The log of a deal, newest first. */
@Component({
  selector: 'v-otc-logs',
  imports: [BrioCardComponent, BrioPanelComponent, BrioStateComponent, FormatTimePipe],
  template: `
    <br-panel [heading]="'Log of ' + otcDealData().referenceId">
      @if (logs().length) {
        <br-card flush>
          <ol class="divide-y divide-line">
            @for (log of logs(); track $index) {
              <li class="flex flex-wrap items-baseline gap-x-4 px-4 py-3">
                <span class="mr-auto font-bold">{{ log.text }}</span>
                <span class="text-ink-soft">{{ log.at | formatTime: 'day' }}</span>
                <span class="w-full text-sm text-ink-soft">{{ log.by }}</span>
              </li>
            }
          </ol>
        </br-card>
      } @else {
        <br-state heading="No entries" text="Changes to this deal will appear here." />
      }
    </br-panel>
  `,
})
export class OtcLogsComponent {
  readonly otcDealData = input.required<OtcDeal>();

  /**
   * `reverse` works in place, so the array is copied first to leave the deal's own log untouched.
   * Nothing is sorted by time here: the newest entry is on top only because `logs` runs from
   * oldest to newest. A deal without `logs` gives an empty list and therefore the notice.
   */
  protected readonly logs = computed(() => [...(this.otcDealData().logs ?? [])].reverse());
}
