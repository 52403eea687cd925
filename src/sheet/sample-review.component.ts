/*
 * A sample client review that fills the panel's status, tools, bar, body and footer slots at once.
 * The pills and the tabs are bound both ways to signals, so a click writes the new choice back and
 * a change of the signal moves the control. The body doesn't read either signal, so it stays the
 * same whichever view or tab is chosen. The footer buttons have no click handlers.
 */
import { Component, signal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioCardComponent } from '@brio/card.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';

/** The widest panel, with everything that its frame can hold. */
@Component({
  imports: [
    BrioButtonComponent,
    BrioCardComponent,
    BrioPanelComponent,
    BrioPillsComponent,
    BrioTabDirective,
    BrioTabsComponent,
  ],
  template: `
    <br-panel heading="Halden Marine Supplies" flush>
      <ng-container panelStatus>
        <span class="br-badge br-badge-warning">Medium risk</span>
        <span class="text-sm text-ink-soft">Client 48231</span>
      </ng-container>
      <br-pills panelTools label="View" [options]="views" [(value)]="view" />
      <br-tabs panelBar label="Client" [(active)]="tab">
        <br-tab heading="Profiles" />
        <br-tab heading="Onboarding" />
        <br-tab heading="Account Details" />
      </br-tabs>
      <div class="flex min-h-full max-md:flex-col">
        <div class="min-w-0 flex-1 p-6">
          <br-card heading="Checks">Two checks are open.</br-card>
        </div>
        <aside class="border-line p-6 max-md:border-t md:w-84 md:border-l">Account manager: Ines Duarte</aside>
      </div>
      <ng-container panelFooter>
        <p class="mr-auto text-sm text-ink-soft">Two checks are open. You can approve when all have passed.</p>
        <br-button variant="quiet-danger" label="Reject" />
        <br-button variant="secondary" label="Request information" />
        <br-button disabled label="Approve client" />
      </ng-container>
    </br-panel>
  `,
})
export class SampleReviewComponent {
  /**
   * Only Notes has a badge, so the pills appear both with and without a count.
   */
  protected readonly views = [
    { name: 'User Details', value: 'details' },
    { name: 'Notes', value: 'notes', badge: 3 },
    { name: 'Messages', value: 'messages' },
  ];
  /**
   * Has to equal one of the `value` entries above for a pill to start as the chosen one.
   */
  protected readonly view = signal('details');
  /**
   * Starts on the second tab by using its heading as the key, so renaming that heading in the
   * template means changing this text too. The type also admits numbers because the two-way
   * binding can write back either kind.
   */
  protected readonly tab = signal<string | number>('Onboarding');
}
