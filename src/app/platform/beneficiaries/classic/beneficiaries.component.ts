/*
 * Splits bank accounts into two tabs and shows the list for the active one. The active tab is kept
 * in the store: a click dispatches its id, and the selector brings it back to the template. Only
 * the active tab's list exists, so changing tabs destroys one list and creates the other. The same
 * page serves clients and operators, who differ in editing rights and in what is tracked.
 */
import { Component, OnInit, booleanAttribute, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { CorePermission } from '@app/core/permissions/core.permissions';
import type { UserRecord } from '@app/core/session/user.record';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { TitleService } from '@app/core/pages/title.service';
import { setActiveTab } from '@app/domain/recipients/beneficiaries.action';
import { getActiveBeneficiaryTab } from '@app/domain/recipients/beneficiaries.feature';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { RecipientAccountsComponent } from './recipient-accounts.component';

/**
 * The ids are what the store holds as the active tab, so the two have to agree.
 */
const tabsetData = [
  { id: 1, heading: 'My Accounts', isSelfAccount: true },
  { id: 2, heading: 'My Recipients', isSelfAccount: false },
];

/** The company's own bank accounts, and those of its recipients. */
@Component({
  selector: 'app-beneficiaries',
  imports: [BrioTabDirective, BrioTabsComponent, RecipientAccountsComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <br-tabs
      class="shrink-0 px-gutter pt-2"
      label="Kinds of bank accounts"
      [active]="activeTab()"
      (onSelect)="changeTab($event)"
    >
      @for (tab of tabsetData; track tab.id) {
        <br-tab [id]="tab.id" [heading]="tab.heading" />
      }
    </br-tabs>
    @for (tab of tabsetData; track tab.id) {
      @if (tab.id === activeTab()) {
        <app-recipient-accounts
          [selfAccounts]="tab.isSelfAccount"
          [isAdmin]="isAdmin()"
          [overrideUser]="overrideUser()"
          [allowEdit]="canEdit()"
        />
      }
    }
  `,
})
export class BeneficiariesComponent implements OnInit {
  /** Whether an operator is viewing a client's accounts. */
  readonly isAdmin = input(false, { transform: booleanAttribute });
  readonly overrideUser = input<UserRecord>();
  /** Whether an operator may edit and delete accounts. The permission is needed too. */
  readonly allowEdit = input(false, { transform: booleanAttribute });

  private readonly store = inject(Store);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly titles = inject(TitleService);
  /**
   * Read once on creation, so a permission that changes later has no effect on an open page.
   */
  private readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeBeneficiaryMenu);

  protected readonly tabsetData = tabsetData;
  protected readonly activeTab = this.store.selectSignal(getActiveBeneficiaryTab);
  /**
   * A client needs the write permission, while an operator depends on the allowEdit input alone at
   * this level.
   */
  protected readonly canEdit = computed(() => (this.isAdmin() ? this.allowEdit() : this.canWrite));

  /**
   * Runs here and not in the constructor because isAdmin isn't set until then. An operator's page
   * keeps its own header and isn't tracked.
   */
  ngOnInit(): void {
    if (this.isAdmin()) return;
    this.titles.setDashboardHeader('Beneficiaries');
    this.analytics.trackTab('Beneficiaries');
  }

  protected changeTab(tab: { id: string | number; heading: string }): void {
    if (!this.isAdmin()) this.analytics.selectTab(tab);
    // The id may come as text, and the template compares with ===, so "2" has to become 2 to match
    // a tab.
    this.store.dispatch(setActiveTab({ tab: Number(tab.id) }));
  }
}
