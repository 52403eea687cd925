/*
 * Shows navigation and status components side by side: tabs, pills, breadcrumbs, steppers,
 * banners, an accordion, a card and side menus. Most of the data is constant and flows one way
 * into the template. Two parts react to the user through this class: the selected pill, bound both
 * ways to account, and the steps, which openStep rewrites when a step is chosen. Several
 * components read the same data, so a change to steps or offerings shows in more than one place.
 */
import { Component, signal } from '@angular/core';

import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioBreadcrumbComponent } from '@brio/breadcrumb.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCardComponent } from '@brio/card.component';
import { BrioPill, BrioPillsComponent } from '@brio/pills.component';
import { BrioSideMenuComponent, BrioSideMenuEntry } from '@brio/side-menu.component';
import { BrioStep, BrioStepperComponent } from '@brio/stepper.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';

@Component({
  selector: 'sheet-wayfinding',
  host: { class: 'mb-8 block border-b border-line pb-8' },
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioBannerComponent,
    BrioBreadcrumbComponent,
    BrioButtonComponent,
    BrioCardComponent,
    BrioPillsComponent,
    BrioSideMenuComponent,
    BrioStepperComponent,
    BrioTabDirective,
    BrioTabsComponent,
  ],
  template: `
    <h2 class="mb-6 text-xl font-black">Wayfinding and status</h2>
    <div class="grid items-start gap-x-12 gap-y-8 lg:grid-cols-2">
      <br-tabs class="min-w-0" label="Transactions">
        <br-tab heading="All"><ng-template>Everything that moved.</ng-template></br-tab>
        <br-tab heading="Money in"><ng-template>What came in.</ng-template></br-tab>
        <br-tab heading="Money out"><ng-template>What went out.</ng-template></br-tab>
        <br-tab heading="Waiting for you" [badge]="2"><ng-template>What waits.</ng-template></br-tab>
        <br-tab heading="Cards" disabled />
      </br-tabs>
      <div class="flex min-w-0 flex-col gap-6">
        <br-pills label="Accounts" [options]="accounts" [(value)]="account" />
        <br-breadcrumb [entries]="breadcrumbs" />
      </div>
      <div class="flex min-w-0 flex-col gap-8">
        <br-stepper revisable [steps]="steps()" (onSelect)="openStep($event)" />
        <div class="max-w-80"><br-stepper revisable [steps]="steps()" (onSelect)="openStep($event)" /></div>
      </div>
      <br-stepper vertical [steps]="stages" />
      <div class="flex flex-col gap-2">
        <br-banner kind="warning" text="Your company check needs one more document." action="Add document" />
        <br-banner kind="error" text="Transfers in PLN are paused until 14:00." action="See status" />
        <br-banner kind="info" text="Two requests wait for your approval." action="Review" closable />
        <br-banner kind="success" text="Your business is verified." closable />
      </div>
      <br-accordion>
        <br-accordion-item heading="What does a transfer cost?" [open]="true">
          The spread is inside the rate. There is no other fee.
        </br-accordion-item>
        <br-accordion-item heading="How long does it take?">Most transfers arrive within a day.</br-accordion-item>
        <br-accordion-item heading="Company documents">
          <span itemStatus class="br-badge br-badge-warning">Missing</span>
          The certificate of incorporation is missing.
        </br-accordion-item>
        <br-accordion-item heading="Limits" disabled>Set by your plan.</br-accordion-item>
      </br-accordion>
      <br-card heading="Documents">
        <br-button cardTools variant="quiet" size="sm" icon="upload" label="Upload" />
        Nothing has been asked of you.
      </br-card>
      <div class="flex flex-wrap gap-6">
        <nav aria-label="Products" class="w-rail bg-rail px-1.5 py-3 text-rail-ink-soft">
          <br-side-menu background="rail" [entries]="products" />
        </nav>
        <nav aria-label="Collect & Hold" class="w-offerings bg-surface px-2 py-3">
          <br-side-menu [entries]="offerings" />
        </nav>
        <nav aria-label="Settings" class="w-offerings py-3">
          <br-side-menu background="raised" [entries]="offerings" />
        </nav>
      </div>
    </div>
  `,
})
export class WayfindingSectionComponent {
  /**
   * Values must be unique, as the selection is stored by value; the set covers a plain pill, one
   * with a badge and a disabled one.
   */
  protected readonly accounts: BrioPill<string>[] = [
    { name: 'All active', value: 'ALL' },
    { name: 'Local', value: 'LOCAL' },
    { name: 'Global', value: 'GLOBAL' },
    { name: 'Pending requests', value: 'PENDING', badge: 2 },
    { name: 'Archived', value: 'ARCHIVED', disabled: true },
  ];
  /**
   * Has to equal the value of one of the pills, here the first.
   */
  protected readonly account = signal('ALL');
  /**
   * The last entry goes without a path, since it names the place the trail ends at.
   */
  protected readonly breadcrumbs = [
    { title: 'Partners', path: '/kit' },
    { title: 'Accounts', path: '/kit' },
    { title: 'Northgate Trading' },
  ];
  /**
   * One signal feeds both horizontal steppers, the wide one and the one held to a narrow width, so
   * choosing a step in either moves both. The entries cover the completed, failed, hidden, active
   * and untouched cases. The hidden step stays in the list and keeps its position.
   */
  protected readonly steps = signal<BrioStep[]>([
    { id: 'amount', title: 'Amount', completed: true },
    { id: 'recipient', title: 'Recipient', failed: true },
    { id: 'purpose', title: 'Purpose', hidden: true },
    { id: 'funding', title: 'Funding', active: true },
    { id: 'confirm', title: 'Confirm' },
  ]);
  /**
   * A plain array, not a signal, because the vertical stepper has no select handler and its
   * progress never changes. Ids are numbers here and strings in steps.
   */
  protected readonly stages: BrioStep[] = [
    { id: 1, title: 'Created', detail: '03 Jun 2026', completed: true },
    { id: 2, title: 'Sent to the payer', detail: '04 Jun 2026', active: true },
    { id: 3, title: 'Paid' },
  ];
  /**
   * Exactly one entry is selected, and it is the one that also brings a separate icon for that
   * state.
   */
  protected readonly products: BrioSideMenuEntry[] = [
    { title: 'Customer Hub', icon: 'home' },
    {
      title: 'Collect & Hold',
      icon: 'account_balance_wallet',
      selectedIcon: 'account_balance_wallet-fill',
      selected: true,
    },
    { title: 'Pay', icon: 'send' },
  ];
  /**
   * Bound to two menus, one on the default background and one on the raised one, so both must make
   * sense with the same entries. The nested pair has one child with a path and one without.
   */
  protected readonly offerings: BrioSideMenuEntry[] = [
    { title: 'Accounts', path: '/kit', selected: true },
    { title: 'Corporate Cards', children: [{ title: 'Physical cards', path: '/kit' }, { title: 'Virtual cards' }] },
    { title: 'Payment Links', path: '/kit' },
  ];

  /**
   * Makes the chosen step the only active one. Picking 'recipient' while 'funding' is active turns
   * the first on and the second off, while completed, failed and hidden stay as they were, so the
   * recipient step is then both failed and active. Matching goes by id and not by object, because
   * each update replaces all step objects with copies. Ids therefore have to be unique, and an id
   * not in the list would leave no step active.
   */
  protected openStep(target: BrioStep): void {
    // New objects in a new array let the signal see a change; editing the steps in place would
    // keep the same reference and notify nobody.
    this.steps.update((steps) => steps.map((step) => ({ ...step, active: step.id === target.id })));
  }
}
