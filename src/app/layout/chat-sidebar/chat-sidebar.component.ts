import {
  Component,
  DestroyRef,
  type WritableSignal,
  computed,
  effect,
  inject,
  linkedSignal,
  signal,
  untracked,
} from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import type { MarketplaceOffer, OfferMessage } from '@app/domain/orders/offer';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { writtenSince } from '@app/core/format/written.since';
import { decimalsOf } from '@app/domain/currencies/currency';
import { boughtFor } from '@app/domain/marketplace/bid.terms';
import { OfferService } from '@app/domain/marketplace/offers.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { MoneyKey } from '@app/core/requests/money.request';
import type { Seen } from '@app/core/requests/seen';
import { isSame } from '@app/core/helpers/changes';
import { UpdateOffer } from '@app/domain/people/admin.action';
import { AppendChatMessage, SetChatMessages } from '@app/domain/marketplace/chat.action';
import { getUserProfileData } from '@app/core/session/session.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { now } from '@brio/now';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { getChat } from '@app/domain/marketplace/chat.state';
import { moneyActions } from '@app/domain/wallets/money.action';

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
  private readonly offering = moneyActions();
  private readonly user = this.store.selectSignal(getUserProfileData);
  /** The offers that a message has reached which did not reach all. */
  private reached: { text?: string; ids: MarketplaceOffer['id'][] } = { ids: [] };

  protected readonly decimalsOf = decimalsOf;
  protected readonly chat = this.store.selectSignal(getChat);
  protected readonly targets = computed(() => (this.chat().offer ? [this.chat().offer!] : this.chat().offers));
  protected readonly openOffers = computed(() => this.targets().filter(({ state }) => state === 'offered').length);
  protected readonly rate = this.typedOver(() => this.chat().offer?.rate ?? this.chat().order?.rate);
  protected readonly amount = this.typedOver(() => this.chat().offer?.amount);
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
      const open = this.targets().filter(({ state }) => state === 'offered');
      const revised = open.map((offer) => {
        const amount = this.chat().offer ? this.amount()! : offer.amount;
        return { ...offer, rate, amount, amountTo: boughtFor({ amount, rate }, offer.destinationOrder) };
      });
      const told = open.length > 1 ? 'Your rate went to all bidders.' : 'Your offer went to the bidder.';
      await this.offering.run<unknown, Seen<MarketplaceOffer['id']>[]>({
        record: ['bid', ...revised.map(({ id }) => id)],
        check: () => Promise.all(open.map((offer) => this.service.stillOffered(offer))),
        send: (ids, move) => Promise.all(ids.map((id, place) => this.revise(id, revised[place], move))),
        doneByAnyone: async () => {
          const now = await Promise.all(revised.map(({ id }) => firstValueFrom(this.service.getOfferDetails(id))));
          return now.every(({ offer }, place) => isSame(termsOf(offer), termsOf(revised[place]))) || undefined;
        },
        told,
      });
      for (const offer of revised) this.store.dispatch(UpdateOffer(offer));
      this.toaster.success(told);
    });
  }

  /** Shown at once: where another one fails, this one has its new terms. */
  private async revise(
    id: Seen<MarketplaceOffer['id']>,
    offer: MarketplaceOffer & { amountTo: number },
    move: MoneyKey,
  ): Promise<void> {
    await move(this.service.updateOffer(id, offer.rate, offer.amount, offer.amountTo));
    this.store.dispatch(UpdateOffer(offer));
  }

  /** What the bid says by now, until something is typed: that stays, whatever becomes of the bids. */
  private typedOver(given: () => number | undefined): WritableSignal<number | null> {
    return linkedSignal<{ subject: string; given: number | null }, number | null>({
      source: computed(() => ({
        subject: `${this.chat().order?.id}/${this.chat().offer?.id}`,
        given: given() ?? null,
      })),
      computation: (now, last) => {
        const isTyped = last?.source.subject === now.subject && last.value !== last.source.given;
        return isTyped ? last.value : now.given;
      },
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
      const sent = { id: now(), message: text, senderUserRecordId: id, createdAt: new Date(now()).toISOString() };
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

const termsOf = ({ state, rate, amount }: MarketplaceOffer) => [state, Number(rate), Number(amount)];

function timeOf({ createdAt }: OfferMessage): number {
  return new Date(createdAt ?? 0).getTime();
}
