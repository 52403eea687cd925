import { Component, DestroyRef, computed, effect, inject, linkedSignal, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import type { MarketplaceOffer, OfferMessage } from '@app/domain/orders/offer';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { writtenSince } from '@app/core/format/written.since';
import { decimalsOf } from '@app/domain/currencies/currency';
import { boughtFor } from '@app/domain/marketplace/bid.terms';
import { OfferService } from '@app/domain/marketplace/offers.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { AppendChatMessage, SetChatMessages, SetChatOffer, SetChatOffers } from '@app/domain/marketplace/chat.action';
import { getUserProfileData } from '@app/core/session/session.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { getChat } from '@app/domain/marketplace/chat.state';

/** An operator negotiates with the bidders of an order: one offer by rate and amount, all of them by rate alone. */
@Component({
  selector: 'app-chat-sidebar',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioTextareaComponent,
    FormatTimePipe,
  ],
  templateUrl: './chat-sidebar.component.html',
})
export class ChatSidebarComponent {
  private readonly store = inject(Store);
  private readonly service = inject(OfferService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly user = this.store.selectSignal(getUserProfileData);
  /** The offers that a message has reached which did not reach all. */
  private reached: { text?: string; ids: MarketplaceOffer['id'][] } = { ids: [] };

  protected readonly decimalsOf = decimalsOf;
  protected readonly chat = this.store.selectSignal(getChat);
  protected readonly targets = computed(() => (this.chat().offer ? [this.chat().offer!] : this.chat().offers));
  protected readonly openOffers = computed(() => this.targets().filter(({ state }) => state === 'offered').length);
  protected readonly rate = linkedSignal<number | null>(
    () => this.chat().offer?.rate ?? this.chat().order?.rate ?? null,
  );
  protected readonly amount = linkedSignal<number | null>(() => this.chat().offer?.amount ?? null);
  protected readonly message = signal('');
  protected readonly loading = signal(true);
  protected readonly failure = signal('');
  protected readonly busy = signal<'rate' | 'message' | undefined>(undefined);
  protected readonly canOffer = computed(
    () => !!this.openOffers() && !!this.rate() && (!this.chat().offer || !!this.amount()),
  );

  constructor() {
    const ids = computed(() =>
      this.targets()
        .map(({ id }) => id)
        .join(),
    );
    effect(() => {
      ids();
      untracked(() => void this.load());
    });
  }

  protected async load(): Promise<void> {
    this.loading.set(true);
    this.failure.set('');
    try {
      const answers = await Promise.all(this.targets().map(({ id }) => this.service.getMessages(id)));
      // By now the chat may belong to another order.
      if (this.destroyRef.destroyed) return;
      const messages = answers.flatMap((answer) => answer.messages);
      this.store.dispatch(SetChatMessages(messages.sort((one, other) => timeOf(one) - timeOf(other))));
    } catch (failure) {
      this.failure.set(messageOf(failure));
    } finally {
      this.loading.set(false);
    }
  }

  protected isOwn({ senderUserRecordId }: OfferMessage): boolean {
    return senderUserRecordId === this.user()?.id;
  }

  /** Sends the new rate to everybody who is negotiated with. */
  protected offer(): Promise<void> {
    return this.run('rate', async () => {
      const rate = this.rate()!;
      // The others are handed over for what was written about them.
      const seen = await Promise.all(
        this.targets().map(async (offer) => ({
          offer,
          id: offer.state === 'offered' && (await this.service.stillOffered(offer)),
        })),
      );
      const revised = await Promise.all(
        seen.map(async ({ offer, id }) => {
          if (!id) return offer;
          const amount = this.chat().offer ? this.amount()! : offer.amount;
          const amountTo = boughtFor({ amount, rate }, offer.destinationOrder);
          await this.service.updateOffer(id, rate, amount, amountTo);
          return { ...offer, rate, amount, amountTo };
        }),
      );
      if (this.chat().offer) this.store.dispatch(SetChatOffer(revised[0]));
      else this.store.dispatch(SetChatOffers(revised));
      this.toaster.success(this.openOffers() > 1 ? 'Your rate went to all bidders.' : 'Your offer went to the bidder.');
    });
  }

  protected send(): Promise<void> {
    return this.run('message', async () => {
      const written = this.message();
      const text = written.trim();
      const { id } = this.user()!;
      if (this.reached.text !== text) this.reached = { text, ids: [] };
      const { ids } = this.reached;
      const missing = this.targets().filter((offer) => !ids.includes(offer.id));
      const post = (offer: MarketplaceOffer) =>
        this.service.postMessage(offer.id, id, text).then(() => void ids.push(offer.id));
      const failed = (await Promise.allSettled(missing.map(post))).find(({ status }) => status === 'rejected');
      if (failed) throw (failed as PromiseRejectedResult).reason;
      this.reached = { ids: [] };
      const sent = { id: Date.now(), message: text, senderUserRecordId: id, createdAt: new Date().toISOString() };
      this.store.dispatch(AppendChatMessage(sent));
      this.message.update((now) => writtenSince(written, now));
    });
  }

  private async run(task: 'rate' | 'message', action: () => Promise<void>): Promise<void> {
    if (this.busy()) return;
    this.busy.set(task);
    try {
      await action();
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    } finally {
      this.busy.set(undefined);
    }
  }
}

function timeOf({ createdAt }: OfferMessage): number {
  return new Date(createdAt ?? 0).getTime();
}
