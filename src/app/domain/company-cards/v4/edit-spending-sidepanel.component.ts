/*
 * Edits two sets of limits, each in its own draft, and saves them one section at a time. Typing
 * changes only the draft. A save sends the draft through the card actions, then puts the returned
 * card into selectedCard and its limit back into the draft. The panel counts as saved when both
 * drafts match the card's limits, and the switches share the same card through two-way binding.
 */
import { Component, computed, inject, input, linkedSignal, model, signal } from '@angular/core';

import { readTypedAmount } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { cardCurrency } from '@app/domain/company-cards/card.currency';
import type { CardLimit, CorporateCard } from '@app/domain/company-cards/corporate.card';
import { ECorporateCardTransactionMode as Mode } from '@app/domain/company-cards/lumra.cards';
import { cardActions } from '@app/domain/company-cards/card.actions';
import { decimalsByCode } from '@app/domain/currencies/decimals.by.code';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { CardSwitchesComponent } from './card-switches.component';

/**
 * The names are keys of a limit. Their order matters too, because updateCardSpendingLimits unpacks
 * the amounts by position.
 */
const periods = [
  { name: 'dailyLimit', label: 'Per day' },
  { name: 'weeklyLimit', label: 'Per week' },
  { name: 'monthlyLimit', label: 'Per month' },
] as const;

/** Edits a card's limits for cash machines and online payments, and what it can be used for. */
@Component({
  selector: 'v-edit-spending-sidepanel',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent, CardSwitchesComponent],
  template: `
    <br-panel heading="Edit limits" [busy]="busy()" [done]="isSaved()">
      @for (section of sections; track section.mode) {
        <section class="border-b border-line pb-6">
          <h3 class="font-bold">
            {{ section.heading }}
            @if (currencyOf(selectedCard()); as code) {
              <span class="font-normal text-ink-soft">in {{ code }}</span>
            }
          </h3>
          @if (section.draft(); as limit) {
            <form class="mt-3" (submit)="$event.preventDefault(); section.update()">
              <div class="grid gap-4 sm:grid-cols-3">
                @for (period of periods; track period.name) {
                  <br-input
                    [figure]="decimalsOf(currencyOf(selectedCard()))"
                    [label]="period.label"
                    [value]="figureOf(limit[period.name])"
                    (valueChange)="updateDraft(section.draft, period.name, $event)"
                  />
                }
              </div>
              <br-button
                class="mt-4"
                type="submit"
                variant="secondary"
                [label]="'Save ' + section.shortName + ' limits'"
                [busy]="busy() && savingMode() === section.mode"
              />
            </form>
          } @else {
            <p class="mt-1 text-ink-soft">This card has no limits of its own {{ section.placeText }}.</p>
          }
        </section>
      }
      <section>
        <h3 class="mb-4 font-bold">This card may</h3>
        <v-card-switches [(card)]="selectedCard" />
      </section>
    </br-panel>
  `,
})
export class EditSpendingSidepanelComponent {
  /**
   * Written both by a saved limit and by the switches, so isSaved always compares with the latest
   * card held here.
   */
  readonly selectedCard = model.required<CorporateCard>();
  readonly atmSpendingLimit = input<CardLimit>();
  readonly onlineSpendingLimit = input<CardLimit>();

  private readonly toaster = inject(ToasterService);
  private readonly actions = cardActions();
  protected readonly busy = this.actions.busy;
  /**
   * Keeps its value after a save has ended, which is why the template also checks busy() before
   * marking a button as busy.
   */
  protected readonly savingMode = signal<Mode | null>(null);
  protected readonly periods = periods;
  protected readonly currencyOf = cardCurrency();
  protected readonly decimalsOf = decimalsByCode();
  /** Limits are stored as strings or as numbers. */
  protected readonly figureOf = (limit: number | string) =>
    typeof limit === 'number' ? limit : (readTypedAmount(limit) ?? null);

  // The typed values stay here until the back end has accepted them.
  private readonly atm = linkedSignal(() => this.atmSpendingLimit());
  /**
   * Both drafts can be edited locally, but a new value of their input replaces what was typed.
   */
  private readonly online = linkedSignal(() => this.onlineSpendingLimit());
  protected readonly isSaved = computed(() =>
    [this.atm(), this.online()].every((draft) => {
      // Limits are matched by type, so their order on the card doesn't matter.
      const savedLimit = this.selectedCard().limits?.find(({ type }) => type === draft?.type);
      // Compared as text, since either side may be a string or a number: 500 equals '500', but
      // '500.00' differs from '500'. A section without a draft has nothing to save and counts as
      // saved.
      return !draft || periods.every(({ name }) => `${draft[name]}` === `${savedLimit?.[name]}`);
    }),
  );
  /**
   * Each section holds the draft signal itself rather than its value, so the template can read the
   * current amounts and pass the signal to updateDraft.
   */
  protected readonly sections = [
    {
      mode: Mode.ATM,
      heading: 'Cash machines',
      shortName: 'cash',
      placeText: 'at cash machines',
      draft: this.atm,
      update: () => this.updateATM(),
    },
    {
      mode: Mode.ONLINE,
      heading: 'Online payments',
      shortName: 'online',
      placeText: 'online',
      draft: this.online,
      update: () => this.updateOnline(),
    },
  ];

  protected updateDraft(
    draft: typeof this.atm,
    period: (typeof periods)[number]['name'],
    amount: number | string | null,
  ): void {
    // A missing draft stays missing. A cleared field arrives as null and is kept as '', while NaN
    // passes through and is stopped when saving.
    draft.update((current) => current && { ...current, [period]: amount ?? '' });
  }

  protected updateATM(): Promise<void> {
    // The draft is present because the form that calls this is only rendered when there is one.
    // The type is set last, so it overrides the draft's own.
    return this.updateCardSpendingLimits({ ...this.atm()!, type: Mode.ATM });
  }

  protected updateOnline(): Promise<void> {
    return this.updateCardSpendingLimits({ ...this.online()!, type: Mode.ONLINE });
  }

  private async updateCardSpendingLimits({ type, ...typed }: CardLimit): Promise<void> {
    // Both sections share busy, so only one save runs at a time. Number.isNaN is true only for the
    // number NaN, so strings and empty fields get through.
    if (this.busy() || periods.some(({ name }) => Number.isNaN(typed[name]))) return;
    this.savingMode.set(type);
    // Picked once before the request, so the answer goes back to the section it was sent from.
    const draft = type === Mode.ATM ? this.atm : this.online;
    // Amounts become strings, and one that readTypedAmount finds no value for becomes ''.
    const [dailyLimit, weeklyLimit, monthlyLimit] = periods.map(({ name }) => `${readTypedAmount(typed[name]) ?? ''}`);
    try {
      const limit = { type, dailyLimit, weeklyLimit, monthlyLimit };
      // Includes a colleague's changes, which may be why the limits are refused.
      const card = await this.actions.setLimits(this.selectedCard, limit, (sent) => draft.set(sent));
      // Without a returned card, both the card and the draft stay as they are.
      if (!card) return;
      this.selectedCard.set(card);
      // If the card no longer has a limit of this type, the draft becomes undefined and the
      // section shows its text instead of the form. The other section's draft isn't touched here.
      draft.set(card.limits?.find((savedLimit) => savedLimit.type === type));
    } catch (failure) {
      // The draft isn't reset here, so the user can correct the amounts and try again.
      this.toaster.error(messageOf(failure));
    }
  }
}
