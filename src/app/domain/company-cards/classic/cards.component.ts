/*
 * Lays out the cards page as two tabs, with a button to order a card for users who hold the write
 * permission. The inputs `isAdmin` and `overrideUser` are handed down to the tab that is shown,
 * and the client is also copied into this page's own filters object, through which an order
 * starts. Both order buttons, one for wide and one for narrow screens, lead to the same method.
 */
import { Component, OnInit, effect, inject, input, signal } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { UserRecord } from '@app/core/session/user.record';
import { LumraCardsFilters } from '@app/domain/company-cards/cards.filters';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { CorporateCardsComponent } from './corporate-cards.component';
import { UserCardsComponent } from './user-cards.component';

/** The user's own cards and the company's. Operators see those of one client. */
@Component({
  selector: 'app-cards',
  imports: [BrioButtonComponent, BrioTabDirective, BrioTabsComponent, CorporateCardsComponent, UserCardsComponent],
  host: { class: 'relative flex flex-1 flex-col px-gutter py-4' },
  template: `
    @if (writeCardsPermission) {
      <br-button
        class="absolute top-4 right-gutter z-sticky max-md:hidden"
        label="Order card"
        (onClick)="openTermsCondition()"
      />
    }
    <br-tabs label="Cards" [active]="activeTab()" (onSelect)="selectTab($event)">
      <br-tab heading="My cards">
        <ng-template><app-user-cards [isAdmin]="isAdmin()" [overrideUser]="overrideUser()" /></ng-template>
      </br-tab>
      <br-tab heading="Company cards">
        <ng-template>
          <app-corporate-cards cardOwner="company" [isAdmin]="isAdmin()" [overrideUser]="overrideUser()" />
        </ng-template>
      </br-tab>
    </br-tabs>
    @if (writeCardsPermission) {
      <div class="br-bar -mx-gutter mt-auto -mb-4 md:hidden">
        <br-button size="lg" label="Order card" (onClick)="openTermsCondition()" />
      </div>
    }
  `,
})
export class CardsComponent implements OnInit {
  readonly isAdmin = input(false);
  /** The client whose cards an operator is viewing. */
  readonly overrideUser = input<UserRecord>();

  private readonly titles = inject(TitleService);
  private readonly cardsFilters = new LumraCardsFilters();
  /**
   * Checked once, when the component is created.
   */
  protected readonly writeCardsPermission = inject(AppDataService).checkIfPermissionExist(CorePermission.writeCardMenu);
  /**
   * Holds a tab's heading, not an index, so this text has to match a `heading` in the template.
   */
  protected readonly activeTab = signal('My cards');

  constructor() {
    // Inputs aren't set yet in the constructor. The effect runs once they are, and again when the
    // operator switches to another client.
    effect(() => (this.cardsFilters.overrideUser = this.overrideUser()));
  }

  ngOnInit(): void {
    // For operators the page title and dashboard header are left as they were.
    if (this.isAdmin()) return;
    this.titles.set('Cards');
    this.titles.setDashboardHeader('Cards');
  }

  protected selectTab({ heading }: { heading: string }): void {
    this.activeTab.set(heading);
  }

  protected openTermsCondition(): void {
    this.cardsFilters.showTermsConditions();
  }
}
