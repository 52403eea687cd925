/*
 * Shows one card in a side panel and reveals its number and codes on request. A one-time code
 * fetches all four details together into a signal of this component, while a separate set records
 * which of them are visible. The displayed rows are computed from both, so hiding a detail only
 * brings back its mask and showing it again needs no new request. The card itself is the selected
 * one, with local changes and its current status applied, and the settings panel receives that
 * version.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { CaseRaising } from '@app/domain/cases/case.raising';
import { CardExpiryDateFormatterPipe } from '@app/domain/company-cards/card-expiry-formatter.pipe';
import { CardNumberFormatterPipe } from '@app/domain/company-cards/card-number-formatter.pipe';
import { CardStatusDirective } from '@app/domain/company-cards/card.status.directive';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import { cardLists } from '@app/domain/company-cards/card.lists';
import type { CardSecrets, CorporateCard } from '@app/domain/company-cards/corporate.card';
import { isBlocked, revealRule } from '@app/domain/company-cards/card.actions';
import { CardUserComponent } from '@app/domain/company-cards/card-user.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { CardSectionComponent } from './card-section.component';
import { CardSwitchesComponent } from './card-switches.component';
import { CardTransactionComponent } from './card-transaction.component';
import { SpendingSummaryComponent } from './spending-summary.component';
import { VelocitySummaryComponent } from './velocity-summary.component';

type Detail = keyof CardSecrets;
/**
 * The pipes are created by hand because they format text in code, outside a template.
 */
const numberPipe = new CardNumberFormatterPipe();
const expiryPipe = new CardExpiryDateFormatterPipe();
/**
 * Sets the order of the rows and which details are revealed. Each name must be a key of
 * `CardSecrets`, as it is used to look up both the value and the mask; a detail without a format
 * is shown as it came.
 */
const details: readonly { name: Detail; label: string; format?: (text: string) => string }[] = [
  { name: 'cardNumber', label: 'Card number', format: (text) => numberPipe.transform(text) },
  { name: 'expiryDate', label: 'Expiry date', format: (text) => expiryPipe.transform(text) },
  { name: 'cvc', label: 'Security code' },
  { name: 'pin', label: 'PIN' },
];
/**
 * Shared as the starting value by every panel, so it must not be changed; `toggle` builds a new
 * set instead.
 */
const noDetails: ReadonlySet<Detail> = new Set();

/** Everything about one card. Its number and codes are shown after a one-time code, and only kept until the panel closes. */
@Component({
  selector: 'v-card-sidepanel',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioPanelComponent,
    CardSectionComponent,
    CardStatusDirective,
    CardSwitchesComponent,
    CardTransactionComponent,
    CardUserComponent,
    SpendingSummaryComponent,
    VelocitySummaryComponent,
  ],
  templateUrl: './card-sidepanel.component.html',
})
export class CardSidepanelComponent {
  readonly selectedCard = input.required<CorporateCard>();
  readonly isAdmin = input(false);

  /**
   * Closes this panel alone, whereas `panels` opens the settings as a further one.
   */
  private readonly panel = inject(DialogRef);
  private readonly panels = inject(PanelService);
  protected readonly cases = inject(CaseRaising);
  private readonly codes = inject(OtpV2ModalService);
  private readonly service = inject(LumraCardsService);
  private readonly lists = cardLists();
  protected readonly writeCardsPermission = inject(AppDataService).checkIfPermissionExist(CorePermission.writeCardMenu);

  /** The card with the changes made here. */
  protected readonly latestCard = linkedSignal(() => this.selectedCard());
  protected readonly card = computed(() => this.lists.withCurrentStatus(this.latestCard()));
  /**
   * Goes by the current status rather than that of the selected card, so it follows a change made
   * while the panel is open.
   */
  protected readonly isBlocked = computed(() => isBlocked(this.card().status));
  protected readonly canReveal = revealRule();
  protected readonly getTitle = computed(() => {
    const { cardHolderFirstName, cardHolderLastName, cardType } = this.card();
    return `${cardHolderFirstName} ${cardHolderLastName}'s ${cardType} card`;
  });

  private readonly secrets = signal<CardSecrets | null>(null);
  private readonly shownDetails = signal(noDetails);
  /**
   * Tells whether the details have been loaded, not whether they are visible: it stays true after
   * they are hidden again.
   */
  protected readonly isRevealed = computed(() => !!this.secrets()?.cardNumber);
  protected readonly toggleLabel = computed(() => (this.shownDetails().size ? 'Hide details' : 'Show details'));
  protected readonly details = computed(() => {
    const masks: CardSecrets = {
      cardNumber: `•••• •••• •••• ${this.card().lastFourDigits}`,
      expiryDate: '••/••',
      cvc: '•••',
      pin: '••••',
    };
    // The `!` relies on a rule kept by the methods below: a name enters `shownDetails` only once
    // the secrets are loaded. For a card ending in 4417, a hidden number reads '•••• •••• ••••
    // 4417' and a shown one goes through its format.
    return details.map(({ name, label, format = (text) => text }) => {
      const isShown = this.shownDetails().has(name);
      return { name, label, isShown, text: isShown ? format(this.secrets()![name]) : masks[name] };
    });
  });

  /** Shows or hides a detail if it has been loaded. */
  protected toggle(name: Detail): void {
    // Also covers a detail that came back empty, which therefore keeps its present state.
    if (!this.secrets()?.[name]) return;
    // A signal compares by reference, so changing the existing set would not update the rows. With
    // `cvc` and `pin` shown, toggling `cvc` leaves `pin`, and toggling it again adds it back.
    this.shownDetails.update((shown) => {
      const others = [...shown].filter((other) => other !== name);
      return new Set(shown.has(name) ? others : [...others, name]);
    });
  }

  /**
   * Before the details are loaded the loop changes nothing, as `toggle` ignores missing values,
   * and the code dialog opens. Once the number is loaded the loop does all the work and no further
   * code is asked for.
   */
  protected revealPCIDetails(): void {
    for (const { name } of details) this.toggle(name);
    if (!this.isRevealed()) {
      const authorises = `see the number, expiry date and security code of the card that ends in ${this.card().lastFourDigits}`;
      void this.codes.open({ authorises, callbackFn: (code) => this.revealPCICallback(code) });
    }
  }

  /**
   * A deleted card has no settings to open. The inputs are the values at this moment, so the
   * settings panel doesn't follow later changes made here.
   */
  protected openCardSettings(): void {
    if (this.card().isDeleted) return;
    const inputs = { selectedCard: this.card(), isAdmin: this.isAdmin(), isBlocked: this.isBlocked() };
    this.panels.open(() => lazy(import('./card-settings.component')).then((m) => m.CardSettingsComponent), { inputs });
  }

  protected chatWithMilo(): void {
    this.close();
    this.cases.raise(this.card().reference);
  }

  protected close(): void {
    this.panel.close();
  }

  /**
   * If the request fails, the promise rejects to the code dialog, which called this, and the masks
   * stay. An empty answer also leaves everything hidden.
   */
  private async revealPCICallback(code: string): Promise<void> {
    const secrets = await firstValueFrom(this.service.getCardPCIDetails(this.card().reference, code));
    if (!secrets) return;
    // The secrets go in before the names, because `details` reads a secret for each name in the
    // set. This shows all the details at once, whatever was visible before.
    this.secrets.set(secrets);
    this.shownDetails.set(new Set(details.map(({ name }) => name)));
  }
}
