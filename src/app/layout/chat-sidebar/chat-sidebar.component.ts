/*
 * Merges the messages of the shown bids into one conversation and lets the owner's side answer
 * with new terms or a text. The chat state in the store supplies the order and either one chosen
 * offer or a list of them, and computed signals derive the recipients, summaries and field values
 * from it. A change in the set of bid ids reloads the messages. Sending terms and sending a text
 * both go through `run`, which admits one task at a time and turns a failure into a warning.
 * Updated offers and sent messages go back to the store, which refreshes the signals.
 */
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
import { textAddedSince } from '@app/core/format/text.added.since';
import { decimalsOf } from '@app/domain/currencies/currency';
import { bidText, boughtAmount, offerQuestion } from '@app/domain/marketplace/bid.terms';
import { OfferService } from '@app/domain/marketplace/offer.service';
import { bidEnd, tradeEnd, endText, isBidOn, isOpenBid, turnOf } from '@app/domain/marketplace/turn.rules';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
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
  private readonly money = moneyActions();
  private readonly user = this.store.selectSignal(getUserProfileData);
  /** The offers that the message has reached, if it failed to reach all of them. */
  private delivered: { text?: string; ids: MarketplaceOffer['id'][] } = { ids: [] };

  protected readonly decimalsOf = decimalsOf;
  protected readonly chat = this.store.selectSignal(getChat);
  /** Excludes bids that this order made on others, as those are answered there. */
  protected readonly bids = computed(() => {
    const { order, offer, offers } = this.chat();
    return (offer ? [offer] : offers).filter((bid) => isBidOn(order, bid));
  });
  /**
   * The empty object stands in while no order is set, so that the turn rules still get an object.
   */
  private readonly trade = computed(() => this.chat().order ?? {});
  /** Bids that the owner can counter now. A new rate on any other would speak for the bidder. */
  private readonly negotiableBids = computed(() =>
    this.bids().filter((bid) => turnOf(bid, false, this.trade()).canNegotiate),
  );
  /**
   * A chosen offer's own rate comes before the order's rate, which is the starting point when all
   * bidders are addressed.
   */
  protected readonly rate = this.typedOrCurrent(() => this.chat().offer?.rate ?? this.chat().order?.rate);
  protected readonly amount = this.typedOrCurrent(() => this.chat().offer?.amount);
  protected readonly message = signal('');
  /** Rate and amount as last sent. */
  private readonly sentTerms = signal<readonly unknown[]>([]);
  /** Whether the bidders have received everything in the fields. */
  protected readonly hasSentEverything = computed(
    () => !this.message() && isSame(this.sentTerms(), [this.rate(), this.amount()]),
  );
  /**
   * Starts as true because the first load runs from an effect, after construction.
   */
  protected readonly loading = signal(true);
  protected readonly failure = signal('');
  protected readonly busy = signal<'rate' | 'message' | undefined>(undefined);
  /**
   * A rate of null or 0 blocks the offer. The amount counts only for a chosen offer: a rate of
   * 1.17 without an amount can go to a list of bids, but not to a single one.
   */
  protected readonly canOffer = computed(
    () => !!this.negotiableBids().length && !!this.rate() && (!this.chat().offer || !!this.amount()),
  );
  /** What each open bid means in money, at the new rate if it gets one. */
  protected readonly bidSummaries = computed(() => {
    // `withNewTerms` reads the rate and, for a chosen offer, the amount as non-null, so bids get
    // new terms here only if `canOffer` has found both.
    const hasNewTerms = this.canOffer();
    return this.bids()
      .filter((bid) => isOpenBid(bid) && !bidEnd(bid, this.trade()))
      .map((bid) => {
        const { canNegotiate, showWaitingMessage: awaitsBidder } = turnOf(bid, false, this.trade());
        return {
          id: bid.id,
          awaitsBidder,
          text: bidText(canNegotiate && hasNewTerms ? this.withNewTerms(bid) : bid, this.chat().order!),
        };
      });
  });
  protected readonly recipientsText = computed(() => {
    const { length } = this.negotiableBids();
    const end = tradeEnd(this.trade());
    // An ended trade comes first, because the later texts would still speak of bids that can get a
    // rate.
    if (end) return `${endText(end)} Nobody can accept a bid on it any more.`;
    if (!length)
      return this.bidSummaries().every(({ awaitsBidder }) => awaitsBidder)
        ? 'Every bidder has your latest terms, and has to answer first.'
        : 'No bid can get a new rate now.';
    if (this.chat().offer) return 'The bidder gets the new rate and amount.';
    return length > 1
      ? `${length} bids get the new rate; their amounts stay the same.`
      : 'One bid gets the new rate; its amount stays the same.';
  });

  constructor() {
    // A joined string such as `1,2` compares by value. New terms on a bid create new arrays but
    // the same string, so they don't reload the messages.
    const ids = computed(() =>
      this.bids()
        .map(({ id }) => id)
        .join(),
    );
    effect(() => {
      ids();
      // `load` reads `bids` before its first `await`. If that were tracked, the effect would
      // depend on the bids themselves and run again at each change of their terms.
      untracked(() => void this.load());
    });
  }

  protected async load(): Promise<void> {
    this.loading.set(true);
    this.failure.set('');
    try {
      // One failed request rejects them all, so the store is left as it was rather than given a
      // conversation with gaps.
      const responses = await Promise.all(this.bids().map(({ id }) => this.service.getMessages(id)));
      // By now, the chat may belong to another order.
      if (this.destroyRef.destroyed) return;
      const messages = responses.flatMap((response) => response.messages);
      // Each response covers one bid, so only sorting by time makes the joined list read as one
      // conversation.
      this.store.dispatch(SetChatMessages(messages.sort((a, b) => timeOf(a) - timeOf(b))));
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
  protected senderNameOf({ senderUserRecord: sender }: OfferMessage): string | undefined {
    const userRecords = [this.chat().order, ...this.bids()].map((party) => party?.userRecord);
    // Records without a company id are left out of the comparison, so they can't lend their name
    // to a sender.
    const match = userRecords.find((record) => record?.companyId && isSameId(record.companyId, sender?.companyId));
    return sender?.company?.companyName ?? match?.company?.companyName;
  }

  /** Sends the new rate to each bid that awaits the owner's response. */
  protected offer(): Promise<void> {
    return this.run('rate', async () => {
      // Bids and terms are captured before the confirmation opens, so what is confirmed is also
      // what is sent, even if the fields change meanwhile.
      const bids = this.negotiableBids();
      const revisedBids = bids.map((bid) => this.withNewTerms(bid));
      const terms = [this.rate(), this.amount()];
      const code = await this.confirmation.codeFor({
        ...offerQuestion(this.chat().order!, revisedBids),
        confirmLabel: 'Send rate',
      });
      if (code === undefined) return;
      const message = bids.length > 1 ? `Your rate went to ${bids.length} bidders.` : 'Your offer went to the bidder.';
      const updatedBids = await this.money.run<(MarketplaceOffer | undefined)[], Seen<MarketplaceOffer['id']>[]>({
        record: ['bid', ...revisedBids.map(({ id }) => id)],
        // Checks the bids as they were before the revision. The resulting ids keep the order of
        // `bids`, which lets `send` pair them with `revisedBids` by index.
        check: () => Promise.all(bids.map((bid) => this.service.ensureOfferUnchanged(bid))),
        send: (ids, sendMoneyRequest) =>
          Promise.all(ids.map((id, index) => this.revise(id, revisedBids[index], code, sendMoneyRequest))),
        // The terms count as already in place only if each bid can be accepted by its bidder now
        // and has the revised terms. A single bid that differs makes the result undefined.
        resultIfDoneByAnyone: async () => {
          const responses = await Promise.all(
            revisedBids.map(({ id }) => firstValueFrom(this.service.getOfferDetails(id))),
          );
          const current = responses.map(({ offer }) => offer);
          const hasNewTerms = (bid: MarketplaceOffer, index: number) =>
            turnOf(bid, true, undefined).canAccept && isSame(termsOf(bid), termsOf(revisedBids[index]));
          return current.every(hasNewTerms) ? current : undefined;
        },
        message,
      });
      // Offers found by `resultIfDoneByAnyone` haven't passed through `revise`, so this is where
      // they reach the store.
      for (const offer of updatedBids) if (offer) this.store.dispatch(UpdateOffer(offer));
      this.sentTerms.set(terms);
      this.toaster.success(message);
    });
  }

  /**
   * Needs a rate and, with a chosen offer, an amount. `amountTo` has to be worked out again
   * because it depends on the rate: 23,290 EUR buys 20,000 GBP at 1.1645, but 19,905.98 GBP at
   * 1.17.
   */
  private withNewTerms(offer: MarketplaceOffer): MarketplaceOffer & { amountTo: number } {
    const rate = this.rate()!;
    const amount = this.chat().offer ? this.amount()! : offer.amount;
    return { ...offer, rate, amount, amountTo: boughtAmount({ amount, rate }, this.chat().order!) };
  }

  /** Updates the store immediately: even if another bid fails, this one has its new terms and waits for its bidder. */
  private async revise(
    id: Seen<MarketplaceOffer['id']>,
    { rate, amount, amountTo }: ReturnType<typeof this.withNewTerms>,
    code: ConfirmationCode,
    sendMoneyRequest: MoneyKey,
  ): Promise<MarketplaceOffer | undefined> {
    const { offer } = await sendMoneyRequest(this.service.updateOffer(id, { rate, amount, amountTo }, code));
    if (offer) this.store.dispatch(UpdateOffer(offer));
    return offer;
  }

  /** The current value of the bid or order until something is typed, which then stays whatever happens to the bids. */
  private typedOrCurrent(currentValue: () => number | undefined): WritableSignal<number | null> {
    // The subject combines both ids, such as `7/undefined` for all bids on order 7. Choosing
    // another offer changes it, which drops what was typed for the previous one.
    return linkedSignal<{ subject: string; currentValue: number | null }, number | null>({
      source: computed(() => ({
        subject: `${this.chat().order?.id}/${this.chat().offer?.id}`,
        currentValue: currentValue() ?? null,
      })),
      computation: (source, previous) => {
        // A value counts as typed if it differs from the last current value. With 1.17 as the
        // current rate, a typed 1.2 survives a change to 1.18, while an untouched field moves to
        // 1.18.
        const isTyped = previous?.source.subject === source.subject && previous.value !== previous.source.currentValue;
        return isTyped ? previous.value : source.currentValue;
      },
    });
  }

  protected send(): Promise<void> {
    return this.run('message', async () => {
      const typed = this.message();
      const text = typed.trim();
      const { id } = this.user()!;
      // The record of reached offers holds for one text only. An edited text goes to all bidders
      // again.
      if (this.delivered.text !== text) this.delivered = { text, ids: [] };
      const { ids } = this.delivered;
      const remaining = this.bids().filter((offer) => !ids.includes(offer.id));
      // `ids` is the array inside `delivered`, so each success is recorded at once and a retry
      // skips that offer.
      const post = (offer: MarketplaceOffer) =>
        this.service.postMessage(offer.id, id, text).then(() => void ids.push(offer.id));
      // Waits for all posts, even after a failure. `Promise.all` would end the task at the first
      // rejection, and a retry could then post twice to a bidder whose request was still under
      // way.
      const failed = (await Promise.allSettled(remaining.map(post))).find(({ status }) => status === 'rejected');
      if (failed) throw (failed as PromiseRejectedResult).reason;
      // Forgets the reached offers after full success, so the same text can be sent to everyone
      // again later.
      this.delivered = { ids: [] };
      const message = { id: now(), message: text, senderUserRecordId: id, createdAt: new Date(now()).toISOString() };
      this.store.dispatch(AppendChatMessage(message));
      // The field may have changed during the requests, so it is compared with the sent text
      // instead of being emptied.
      this.message.update((current) => textAddedSince(typed, current));
    });
  }

  private async run(task: 'rate' | 'message', action: () => Promise<void>): Promise<void> {
    // A second task is dropped, not queued. `busy` is set before the first `await`, so two quick
    // clicks can't both get past this check.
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

/**
 * A message without a time counts as 1970 and sorts before the dated ones.
 */
function timeOf({ createdAt }: OfferMessage): number {
  return new Date(createdAt ?? 0).getTime();
}
