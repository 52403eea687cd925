/*
 * Shows the cards it is given as a radio list and passes selection and edit requests on through
 * outputs, so the parent decides which row is highlighted. Refreshing dispatches an action to the
 * store. Deleting starts with a confirmation dialog, whose action runs `deleteCard`; after a
 * success, an action removes the card from the store. The component never edits its own list, so a
 * change shows up once the parent passes new `savedCards`.
 */
import { Component, inject, input, output } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { refreshSavedCards, removeSavedCard } from '@app/domain/cards/saved.cards.action';
import type { SavedCard } from '@app/domain/wallets/saved.card.record';
import { CardNetworkPipe } from '@app/domain/cards/card-network.pipe';
import { connectionErrorOr } from '@app/core/requests/failure';
import { ToasterService } from '@app/core/notices/toaster.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { onceOnly } from '@app/core/requests/once.only';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';

/** The saved cards, to pay with, change or delete. */
@Component({
  selector: 'v-show-existing-cards',
  imports: [BrioIconButtonComponent, CardNetworkPipe],
  template: `
    <div class="mb-2 flex items-center justify-between">
      <h3 class="font-bold">Saved cards</h3>
      <br-icon-button size="sm" icon="refresh" label="Refresh saved cards" (onClick)="refresh()" />
    </div>
    <div role="radiogroup" aria-label="Saved cards" class="flex flex-col gap-2">
      @for (card of savedCards(); track card.id) {
        <div
          class="flex items-center gap-1 rounded-md border pr-2"
          [class]="card.id === selectedCardId() ? 'border-brand bg-brand-soft/40' : 'border-line'"
        >
          <label class="br-choice flex-1 cursor-pointer items-center! px-4 py-3">
            <input
              type="radio"
              name="saved-card"
              class="size-4.5 accent-brand"
              [checked]="card.id === selectedCardId()"
              (change)="selectExistingCard.emit(card)"
            />
            <span>
              <b>{{ card.cardNumber | cardNetwork }}</b> {{ card.cardNumber }}
            </span>
          </label>
          <br-icon-button size="sm" icon="edit" label="Change billing address" (onClick)="editSavedCard.emit(card)" />
          <br-icon-button
            size="sm"
            icon="delete"
            label="Delete card"
            [busy]="busy()"
            (onClick)="confirmDeletion(card)"
          />
        </div>
      }
    </div>
  `,
})
export class ShowExistingCardsComponent {
  readonly savedCards = input<readonly SavedCard[]>([]);
  readonly selectedCardId = input<SavedCard['id']>();
  readonly selectExistingCard = output<SavedCard>();
  readonly editSavedCard = output<SavedCard>();

  private readonly store = inject(Store);
  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(PanelService);
  private readonly action = oneAtATime();
  private readonly deletion = onceOnly();
  /**
   * One flag is bound to the delete button of each row, so a running deletion isn't shown just on
   * the card concerned.
   */
  protected readonly busy = this.action.busy;

  protected refresh(): void {
    this.store.dispatch(refreshSavedCards());
  }

  protected confirmDeletion({ id, cardNumber }: SavedCard): void {
    this.panels.openDialog(
      () => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent),
      {
        inputs: {
          heading: 'Delete this saved card?',
          text: `To pay with ${cardNumber} again, you’ll have to re-enter it.`,
          confirmLabel: 'Delete card',
          cancelLabel: 'Keep card',
          danger: true,
          // A closure, so nothing is deleted until the dialog calls it. Its promise tells the
          // dialog whether the card is gone.
          action: () => this.deleteCard(id),
        },
      },
    );
  }

  /** Returns whether the card was deleted. A notice says why if it wasn't. */
  private async deleteCard(id: SavedCard['id']): Promise<boolean> {
    // Declared outside the callback, because the outcome has to leave it. Stays false if the
    // callback fails, is refused or doesn't run at all.
    let isDeleted = false;
    await this.action.run(async () => {
      try {
        const { success, error } = await this.deletion.run<{ success: boolean; error?: string }>({
          record: ['saved card', id],
          send: () => this.wallets.deleteAcquiredSavedCard(id),
          // Answers whether the card is already gone, from a freshly read list rather than the
          // `savedCards` input, which may be out of date. For id 7, a list with ids 3 and 9 gives
          // a success, while 3 and 7 gives undefined, as the card still exists.
          resultIfDoneByAnyone: async () => {
            const { savedCards } = await firstValueFrom(this.wallets.getAcquiredSavedCards());
            return savedCards.some((card) => card.id === id) ? undefined : { success: true };
          },
        });
        // A refusal arrives as a normal response, not as a rejection, so it's handled here.
        // Returning skips the store update and leaves the result false.
        if (!success) return this.toaster.error(error ?? 'Failed to delete card. Please contact your admin.');
        this.toaster.success('Card deleted successfully.');
        this.store.dispatch(removeSavedCard({ id }));
        isDeleted = true;
      } catch (failure) {
        // Turns a rejection into a notice, so that the dialog's action can still resolve to false.
        this.toaster.error(connectionErrorOr(failure, 'Failed to delete card. Please contact your admin.'));
      }
    });
    return isDeleted;
  }
}
