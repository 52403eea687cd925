/*
 * Decides whose company's cards are listed and hands one filters object to the listing. The user
 * determines the company id, and an effect writes that id into the filters and refreshes them,
 * both at the start and whenever the id changes.
 */
import { Component, OnInit, computed, effect, inject, input, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { TitleService } from '@app/core/pages/title.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { UserRecord } from '@app/core/session/user.record';
import { LumraCardsFilters } from '@app/domain/company-cards/cards.filters';
import { CardListingComponent } from './card-listing.component';

/** All cards of a company. Operators see those of one client. */
@Component({
  selector: 'v-corporate-card',
  imports: [CardListingComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: ` <v-card-listing [cardsFilters]="cardsFilters" [loggedInUser]="loggedInUser()" [isAdmin]="isAdmin()" /> `,
})
export class CorporateCardComponent implements OnInit {
  readonly isAdmin = input(false);
  /** The client whose cards an operator is viewing. */
  readonly overrideUser = input<UserRecord>();

  private readonly titles = inject(TitleService);
  private readonly profile = inject(Store).selectSignal(getUserProfileData);
  protected readonly cardsFilters = new LumraCardsFilters(10);
  /**
   * An operator without a chosen client falls back to their own profile.
   */
  protected readonly loggedInUser = computed(() => (this.isAdmin() && this.overrideUser()) || this.profile());
  /**
   * Because this yields just the id, a new profile object with the same company doesn't cause a
   * reload.
   */
  private readonly companyId = computed(() => this.loggedInUser()?.company?.id);

  constructor() {
    effect(() => {
      this.cardsFilters.setCompanyId(`${this.companyId() ?? ''}`);
      // Without untracked, signals read during the refresh would become dependencies and could run
      // this effect again.
      untracked(() => this.load());
    });
  }

  ngOnInit(): void {
    // An operator's view leaves the page titles as they are.
    if (this.isAdmin()) return;
    this.titles.set('Corporate Cards');
    this.titles.setDashboardHeader('Corporate Cards');
  }

  protected load(): void {
    this.cardsFilters.refresh();
  }
}
