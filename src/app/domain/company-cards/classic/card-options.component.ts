import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { cardLists } from '@app/domain/company-cards/card.lists';
import { CardStatusDirective } from '@app/domain/company-cards/card.status.directive';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { isBlocked, revealRule } from '@app/domain/company-cards/card.actions';
import { isBlockedByLumra, isKnownStatus } from '@app/domain/company-cards/card.status';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { BrioSwitchComponent } from '@brio/switch.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { CardControlComponent } from './card-control.component';
import { CardDetailsComponent } from './card-details.component';
import { CardPinComponent } from './card-pin.component';
import { CardTransactionComponent } from './card-transaction.component';
import type { SpendingSettings } from './card.saves';
import { ReplaceCardComponent } from './replace-card.component';

/** The classic panel of a card, with all its actions. */
@Component({
  selector: 'app-card-options',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioPanelComponent,
    BrioSwitchComponent,
    BrioTabDirective,
    BrioTabsComponent,
    CardControlComponent,
    CardDetailsComponent,
    CardPinComponent,
    CardStatusDirective,
    CardTransactionComponent,
    ReplaceCardComponent,
  ],
  template: `
    <br-panel [heading]="heading()">
      <span panelStatus cardStatus [status]="card().status"></span>
      <app-card-details [selectedCard]="card()" [canReveal]="canReveal(card())" />
      <div class="flex items-start justify-between gap-2">
        @if (canChange()) {
          <div class="flex flex-wrap gap-2">
            <br-button variant="secondary" size="sm" label="Spending settings" (onClick)="openCardSpendingSettings()" />
            <br-button variant="secondary" size="sm" label="Name on the card" (onClick)="updateCardProperty()" />
            <br-button variant="secondary" size="sm" label="Card user" (onClick)="updateCustomerProfile()" />
          </div>
        }
        <br-icon-button
          class="ml-auto"
          size="sm"
          label="Refresh"
          icon="refresh"
          [busy]="refreshRequest.busy()"
          (onClick)="refresh()"
        />
      </div>
      @if (canChange()) {
        <br-switch
          label="Convert automatically"
          hint="Takes effect when you next save the spending settings."
          [checked]="!!card().allowAutoConvert"
          (onChange)="toggle($event)"
        />
      }
      <br-tabs label="Card" [(active)]="selectedAction">
        <br-tab id="activities" heading="Transactions">
          <ng-template><app-card-transaction [selectedCard]="card()" /></ng-template>
        </br-tab>
        @if (canChange()) {
          <br-tab id="controls" heading="Controls">
            <ng-template>
              <app-card-control
                [isAdmin]="isAdmin()"
                [isBlocked]="isBlocked(card().status)"
                [selectedCard]="card()"
                (saved)="latestCard.set($event)"
              />
            </ng-template>
          </br-tab>
          @if (isKnownStatus(card().status) && !isBlockedByLumra(card().status, isAdmin())) {
            <br-tab id="replace" heading="Replace">
              <ng-template><app-replace-card [isAdmin]="isAdmin()" [selectedCard]="card()" /></ng-template>
            </br-tab>
          }
        } @else if (canReveal(card()) && !card().isDeleted) {
          <br-tab id="pin" heading="PIN">
            <ng-template><app-card-pin class="block pt-4" [selectedCard]="card()" /></ng-template>
          </br-tab>
        }
      </br-tabs>
    </br-panel>
  `,
})
export class CardOptionsComponent {
  readonly selectedCard = input.required<CorporateCard>();
  readonly isAdmin = input(false);

  private readonly panel = inject(DialogRef);
  private readonly panels = inject(PanelService);
  private readonly service = inject(LumraCardsService);
  private readonly toaster = inject(ToasterService);
  private readonly lists = cardLists();
  private readonly writeCardsPermission = inject(AppDataService).checkIfPermissionExist(CorePermission.writeCardMenu);
  protected readonly refreshRequest = oneAtATime();

  /** The card from the latest response. */
  protected readonly latestCard = linkedSignal(() => this.selectedCard());
  /** The conversion switch if it was changed, until it's saved with the spending settings. */
  readonly edits = linkedSignal<CorporateCard, SpendingSettings>({
    source: this.selectedCard,
    computation: () => ({}),
  });
  protected readonly card = computed(() => ({ ...this.lists.withCurrentStatus(this.latestCard()), ...this.edits() }));
  protected readonly selectedAction = signal<string | number | undefined>('activities');
  protected readonly isBlocked = isBlocked;
  protected readonly isKnownStatus = isKnownStatus;
  protected readonly isBlockedByLumra = isBlockedByLumra;
  protected readonly canChange = computed(() => this.writeCardsPermission && !this.card().isDeleted);
  protected readonly canReveal = revealRule();
  protected readonly heading = computed(() => {
    const { cardHolderFirstName, cardHolderLastName } = this.card();
    return `${cardHolderFirstName} ${cardHolderLastName}'s card`;
  });

  protected toggle({ checked }: { checked: boolean }): void {
    this.edits.set({ allowAutoConvert: checked });
  }

  protected refresh(): Promise<void> {
    return this.refreshRequest.run(async () => {
      try {
        const { card } = await firstValueFrom(this.service.getCardDetails(this.card().reference));
        if (!card) return;
        this.lists.update(card);
        this.latestCard.set(card);
      } catch (failure) {
        this.toaster.error(messageOf(failure, 'Some error occurred, please try again after some time.'));
      }
    });
  }

  protected openCardSpendingSettings(): void {
    this.panels.open(() => lazy(import('./card-settings.component')).then((m) => m.CardSettingsComponent), {
      inputs: { selectedCard: this.card(), edits: this.edits() },
      outputs: {
        saved: (card: CorporateCard) => {
          this.latestCard.set(card);
          this.edits.set({});
        },
      },
    });
  }

  protected updateCardProperty(): void {
    this.panels.open(
      () => lazy(import('./card-properties.component')).then((m) => m.CardPropertiesComponent),
      this.editPanelOptions(),
    );
  }

  protected updateCustomerProfile(): void {
    this.panels.open(
      () => lazy(import('./card-user-details.component')).then((m) => m.CardUserDetailsComponent),
      this.editPanelOptions(),
    );
  }

  protected close(): void {
    this.panel.close();
  }

  private editPanelOptions() {
    return {
      inputs: { selectedCard: this.card() },
      outputs: { saved: (card: CorporateCard) => this.latestCard.set(card) },
    };
  }
}
