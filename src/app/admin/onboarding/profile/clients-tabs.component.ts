/*
 * Shows one of three lists below a row of tabs and keeps the open tab in the URL's `tab`
 * parameter. The active tab follows the URL, while a click sets it directly and then updates the
 * URL. Only the active list exists, so switching tabs creates it anew.
 */
import { Component, inject, linkedSignal } from '@angular/core';
import { Router } from '@angular/router';

import { queryParam } from '@app/core/pages/query.param';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { ApplicantsComponent } from './applicants/applicants.component';
import { ClientsComponent } from './client-accounts/clients.component';
import { ClientChangesComponent } from './client-changes/client-changes.component';

const tabs = ['applicants', 'clients', 'changes'];

/** Tabs for applicants, clients, and the changes that clients have requested. */
@Component({
  selector: 'app-clients-tabs',
  imports: [ApplicantsComponent, BrioTabDirective, BrioTabsComponent, ClientChangesComponent, ClientsComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-tabs flush class="shrink-0" label="Clients" [active]="activeTab()" (onSelect)="open($event.id)">
      <br-tab id="applicants" heading="Applicants" />
      <br-tab id="clients" heading="Client Accounts" />
      <br-tab id="changes" heading="Client Changes" />
    </br-tabs>
    @switch (activeTab()) {
      @case ('applicants') {
        <app-applicants class="flex min-h-0 flex-1 flex-col" />
      }
      @case ('clients') {
        <app-clients />
      }
      @case ('changes') {
        <app-client-changes />
      }
    }
  `,
})
export class ClientsTabsComponent {
  /** From the URL. */
  protected readonly tab = queryParam('tab');

  /** A URL without a valid tab leaves the current one open. */
  protected readonly activeTab = linkedSignal<string | undefined, string | number>({
    source: this.tab,
    // `?tab=changes` opens "changes". With `?tab=other`, or no parameter, the previous tab stays,
    // or "applicants" if there is none yet.
    computation: (tab, previous) => (tabs.includes(`${tab}`) && tab) || previous?.value || tabs[0],
  });
  private readonly router = inject(Router);

  protected open(tab: string | number): void {
    // Switches the tab without waiting for the navigation. `replaceUrl` keeps tab changes out of
    // the browser's history, and other query parameters are dropped.
    this.activeTab.set(tab);
    void this.router.navigate([], { queryParams: { tab }, replaceUrl: true });
  }
}
