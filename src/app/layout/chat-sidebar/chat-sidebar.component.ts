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

import { type MarketplaceOffer, type OfferMessage, termsOf } from '@app/domain/orders/offer';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { writtenSince } from '@app/core/format/written.since';
import { decimalsOf } from '@app/domain/currencies/currency';
import { bidText, boughtFor, offerQuestion } from '@app/domain/marketplace/bid.terms';
import { OfferService } from '@app/domain/marketplace/offers.service';
import { bidEnd, tradeEnd, endText, isBidOn, isOpenBid, turnOf } from '@app/domain/marketplace/turn.rules';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/coded.requests';
import { messageOf } from '@app/core/requests/failure';
import type { MoneyKey } from '@app/core/requests/money.request';
import type { Seen } from '@app/core/requests/seen';
import { isSame } from '@app/core/helpers/changes';
import { isSameId } from '@app/core/lists/by.id';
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

/** Lets an operator negotiate with the bidders of an order: rate and amount with one of them, only the rate with all. */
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
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly offering = moneyActions();
  private readonly user = this.store.selectSignal(getUserProfileData);
  /** The offers that the message has reached, if it failed to reach all of them. */
  private reached: { text?: string; ids: MarketplaceOffer['id'][] } = { ids: [] };

  protected readonly decimalsOf = decimalsOf;
  protected readonly chat = this.store.selectSignal(getChat);
  /** Excludes bids that this order made on others, as those are answered there. */
  protected readonly targets = computed(() => {
    const { order, offer, offers } = this.chat();
    return (offer ? [offer] : offers).filter((one) => isBidOn(order, one));
  });
  private readonly trade = computed(() => this.chat().order ?? {});
  /** Bids that await the owner's response. A new rate on any other would speak for the bidder. */
  private readonly answerable = computed(() =>
    this.targets().filter((one) => turnOf(one, false, this.trade()).canNegotiate),
  );
  protected readonly rate = this.typedOver(() => this.chat().offer?.rate ?? this.chat().order?.rate);
  protected readonly amount = this.typedOver(() => this.chat().offer?.amount);
  protected readonly message = signal('');
  /** Rate and amount as last sent. */
  private readonly sent = signal<readonly unknown[]>([]);
  /** Whether the bidders have received everything in the fields. */
  protected readonly isSent = computed(() => !this.message() && isSame(this.sent(), [this.rate(), this.amount()]));
  protected readonly loading = signal(true);
  protected readonly failure = signal('');
  protected readonly busy = signal<'rate' | 'message' | undefined>(undefined);
  protected readonly canOffer = computed(
    () => !!this.answerable().length && !!this.rate() && (!this.chat().offer || !!this.amount()),
  );
  /** What each open bid means in money, at the new rate if it gets one. */
  protected readonly lines = computed(() => {
    const isMoved = this.canOffer();
    return this.targets()
      .filter((one) => isOpenBid(one) && !bidEnd(one, this.trade()))
      .map((one) => {
        const waits = !this.answerable().includes(one);
        return { id: one.id, waits, text: bidText(waits || !isMoved ? one : this.revised(one), this.chat().order!) };
      });
  });
  protected readonly news = computed(() => {
    const { length } = this.answerable();
    const end = tradeEnd(this.trade());
    if (end) return `${endText(end)} Nobody can accept a bid on it any more.`;
    if (!length) return 'Every bidder has your latest terms, and has to answer first.';
    if (this.chat().offer) return 'The bidder gets the new rate and amount.';
    return length > 1
      ? `${length} bids get the new rate; their amounts stay the same.`
      : 'One bid gets the new rate; its amount stays the same.';
  });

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
      // By now, the chat may belong to another order.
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

  /** The business that wrote a message, which may contain only the company's id. */
  protected writerOf({ senderUserRecord: writer }: OfferMessage): string | undefined {
    const sides = [this.chat().order, ...this.targets()].map((one) => one?.userRecord);
    const side = sides.find((one) => one?.companyId && isSameId(one.companyId, writer?.companyId));
    return writer?.company?.companyName ?? side?.company?.companyName;
  }

  /** Sends the new rate to each bid that awaits the owner's response. */
  protected offer(): Promise<void> {
    return this.run('rate', async () => {
      const open = this.answerable();
      const revised = open.map((one) => this.revised(one));
      const typed = [this.rate(), this.amount()];
      const code = await this.confirmation.codeFor({
        ...offerQuestion(this.chat().order!, revised),
        verb: 'Send rate',
      });
      if (code === undefined) return;
      const told = open.length > 1 ? `Your rate went to ${open.length} bidders.` : 'Your offer went to the bidder.';
      const sent = await this.offering.run<(MarketplaceOffer | undefined)[], Seen<MarketplaceOffer['id']>[]>({
        record: ['bid', ...revised.map(({ id }) => id)],
        check: () => Promise.all(open.map((one) => this.service.stillOffered(one))),
        send: (ids, move) => Promise.all(ids.map((id, place) => this.revise(id, revised[place], code, move))),
        doneByAnyone: async () => {
          const answers = await Promise.all(revised.map(({ id }) => firstValueFrom(this.service.getOfferDetails(id))));
          const now = answers.map(({ offer }) => offer);
          const isSent = (one: MarketplaceOffer, place: number) =>
            turnOf(one, true, undefined).canAccept && isSame(termsOf(one), termsOf(revised[place]));
          return now.every(isSent) ? now : undefined;
        },
        told,
      });
      for (const offer of sent) if (offer) this.store.dispatch(UpdateOffer(offer));
      this.sent.set(typed);
      this.toaster.success(told);
    });
  }

  private revised(offer: MarketplaceOffer): MarketplaceOffer & { amountTo: number } {
    const rate = this.rate()!;
    const amount = this.chat().offer ? this.amount()! : offer.amount;
    return { ...offer, rate, amount, amountTo: boughtFor({ amount, rate }, this.chat().order!) };
  }

  /** Updates the store immediately: even if another bid fails, this one has its new terms and waits for its bidder. */
  private async revise(
    id: Seen<MarketplaceOffer['id']>,
    { rate, amount, amountTo }: ReturnType<typeof this.revised>,
    code: ConfirmationCode,
    move: MoneyKey,
  ): Promise<MarketplaceOffer | undefined> {
    const { offer } = await move(this.service.updateOffer(id, { rate, amount, amountTo }, code));
    if (offer) this.store.dispatch(UpdateOffer(offer));
    return offer;
  }

  /** The current value of the bid or order until something is typed, which then stays whatever happens to the bids. */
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

function timeOf({ createdAt }: OfferMessage): number {
  return new Date(createdAt ?? 0).getTime();
}
