import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  OnInit,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { EnteredRecipient, ProceededOrder } from '@app/domain/order-steps/order-add-recipient.component';
import { type OrderWithApproval, approvalLookup } from '@app/domain/orders/approval.lookup';
import type { Order } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TransferRequestService } from '@app/domain/payments/transfer.request.service';
import { paymentOptions } from '@app/domain/payments/payment.options';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { fixed, readAmount } from '@app/core/format/amount';
import { decimalsOf } from '@app/domain/currencies/currency';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { fetchAllRows } from '@app/core/requests/responses';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { onceOnly } from '@app/core/requests/once.only';
import { ensureUnchanged } from '@app/core/requests/seen';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { Workflow, WorkflowName } from '@app/domain/wallets/send.workflow';
import type { UsageClaim, Wallet } from '@app/domain/wallets/wallet';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioStepperComponent } from '@brio/stepper.component';
import { ChooseAmountComponent } from './choose-amount/choose-amount.component';
import { defaultOf } from './choose-amount/wallet.choice';
import { ConfirmationComponent } from './confirmation/confirmation.component';
import { finishLaterQuestion } from './finish.later.question';
import { FundingSourceComponent } from './funding-source.component';
import { OrderRecipientComponent } from './order-recipient.component';
import { SelectRecipientComponent } from './select-recipient/select-recipient.component';
import { SendMoneyStatusComponent } from './send-money-status.component';
import { StepKey, StepLayout, firstSteps, stepsOf } from './send.steps';
import {
  ConversionSourceType,
  FundSource,
  SameCurrencyPayload,
  SendStep,
  UnifiedRequestPayload,
  canPay,
} from './send.types';

const titles: Record<StepKey, string> = {
  chooseAmount: 'Amount',
  selectRecipient: 'Recipient',
  fundingSource: 'Funding',
  confirmation: 'Track',
};
const headings: Partial<Record<WorkflowName, string>> = {
  'new-send-money-within-wallets': paymentOptions.betweenWallets.title,
  'new-wallet': paymentOptions.fromWallet.title,
  'new-beneficiary-same-currency': paymentOptions.fromWallet.title,
  'existing-payment': paymentOptions.fromWallet.title,
};
export const headingOf = (workflow: WorkflowName) => headings[workflow] ?? paymentOptions.atLumraRate.title;

/** Sends and converts money in up to four steps: amount, recipient, funding and tracking. */
@Component({
  selector: 'v-send-money-core',
  imports: [
    BrioBannerComponent,
    BrioPanelComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioStepperComponent,
    ChooseAmountComponent,
    ConfirmationComponent,
    FundingSourceComponent,
    NgTemplateOutlet,
    OrderRecipientComponent,
    SelectRecipientComponent,
    SendMoneyStatusComponent,
  ],
  // Nothing can be paid while its order is being archived or reloaded.
  host: { '[inert]': 'action.busy()' },
  templateUrl: './send-money-core.component.html',
})
export class SendMoneyCoreComponent implements OnInit {
  readonly workflow = input.required<Workflow>();
  readonly isSidepanel = input(false, { transform: booleanAttribute });

  private readonly orders = inject(OrderService);
  private readonly requests = inject(TransferRequestService);
  private readonly wallets = inject(WalletService);
  private readonly withApproval = approvalLookup();
  private readonly toaster = inject(ToasterService);
  protected readonly action = oneAtATime();
  private readonly archiving = onceOnly();
  private readonly hasLeftPage = watchPageLeave();
  /** The step on screen. The hidden one comes later in the template. */
  protected readonly step = viewChild<SendStep>('step');
  protected readonly canPay = canPay();
  protected readonly colleaguesOnlyText =
    'This order is waiting for its payment. Only colleagues who may send money can continue with it.';

  /** The workflow in progress, which changes once something is booked. */
  protected readonly currentWorkflow = signal<Workflow>({ name: 'new-send-money' });
  /** Whether everything has loaded, so that the steps can be shown. */
  protected readonly shouldRender = signal(false);
  protected readonly failure = signal('');
  protected readonly layout = signal<StepLayout>({ steps: firstSteps });
  protected readonly order = signal<OrderWithApproval | undefined>(undefined);
  protected readonly request = signal<Partial<TransferRequest> | undefined>(undefined);
  protected readonly source = signal<FundSource | undefined>(undefined);
  protected readonly sameCurrencyPayload = signal<SameCurrencyPayload>({});
  protected readonly unifiedRequestPayload = signal<UnifiedRequestPayload | undefined>(undefined);
  /** The plan usage reserved for the recipient of this order until it's paid. */
  protected readonly claimResponse = linkedSignal<Order['id'] | undefined, UsageClaim | undefined>({
    source: computed(() => this.order()?.id),
    computation: () => undefined,
  });

  /** Name of the recipient, if the money has just been sent. */
  protected readonly sentTo = signal('');
  /** ID of the payment that was last opened, or of the order that replaced it, so that a failed reload retries the same one. */
  private openedId?: Workflow['id'];

  protected readonly footer = computed(() => (this.shouldRender() ? this.step()?.footer() : undefined));
  protected readonly isFromWallet = computed(
    () => this.workflow().name === 'new-wallet' || !!this.workflow().fromWallet,
  );
  protected readonly isSameCurrency = computed(() =>
    ['new-wallet', 'new-beneficiary-same-currency'].includes(this.workflow().name),
  );
  /** What was booked or entered before, to prefill the amount step when the client edits the amount. */
  private readonly previousPreset = signal<Preset | undefined>(undefined);
  protected readonly preset = computed((): Preset => ({ ...presetOf(this.workflow()), ...this.previousPreset() }));
  protected readonly whitelistedCurrencies = computed(() =>
    this.workflow().name === 'new-beneficiary-same-currency' ? [this.preset().currencyFrom ?? ''] : [],
  );
  protected readonly title = computed(() => this.workflow().title ?? headingOf(this.workflow().name));
  protected readonly activeStep = computed(() => {
    const { steps } = this.layout();
    return (Object.keys(titles) as StepKey[]).find((key) => steps[key] === 'active');
  });
  /** Whether the client was choosing a recipient when they went back to the amount. */
  private readonly wasChoosingRecipient = signal(false);
  /** Whether the client typed what the recipient gets, so that editing the amount starts with it. */
  protected readonly isTargetTyped = signal(false);
  /**
   * Whether there is a step for the recipient of money from a wallet. While the client edits the amount, it's only hidden, so
   * that it keeps what was entered.
   */
  protected readonly hasRecipientStep = computed(() => {
    if (this.activeStep() === 'chooseAmount') return this.wasChoosingRecipient();
    const isFromWallet = !this.order() || (this.canPay && !!this.source()?.sourceWallet);
    return this.activeStep() === 'selectRecipient' && isFromWallet;
  });
  private readonly orderRecipient = viewChild(OrderRecipientComponent);
  /** What was entered for an order that no wallet covered, before the client edited the amount. A wallet pays the new order. */
  protected readonly entered = signal<EnteredRecipient | undefined>(undefined);
  protected readonly leaveQuestion = computed(() => {
    const [order, step] = [this.order(), this.activeStep()];
    const isUnpaid = step === 'selectRecipient' || step === 'fundingSource';
    if (!order || !isUnpaid || this.step()?.isFinal()) return undefined;
    return finishLaterQuestion(order, step === 'fundingSource');
  });
  protected readonly steps = computed(() => {
    const { steps } = this.layout();
    return (Object.keys(titles) as StepKey[]).map((id) => ({
      id,
      title: titles[id],
      active: steps[id] === 'active',
      completed: steps[id] === 'completed',
      // Money from a wallet needs no funding.
      hidden: steps[id] === 'hidden' || (id === 'fundingSource' && !steps[id]),
    }));
  });

  constructor() {
    onMoneyMoved(() => void this.reloadBalances());
  }

  ngOnInit(): void {
    this.onForceReload();
  }

  /** Reloads an existing payment, or starts a new one. */
  protected onForceReload(): void {
    const { name } = this.workflow();
    const id = (this.openedId = this.order()?.id ?? this.openedId ?? this.workflow().id);
    this.currentWorkflow.set(this.workflow());
    this.layout.set({ steps: firstSteps });
    for (const state of [this.order, this.request, this.source, this.unifiedRequestPayload, this.entered])
      state.set(undefined);
    this.sameCurrencyPayload.set({});
    this.previousPreset.set(undefined);
    this.wasChoosingRecipient.set(false);
    this.isTargetTyped.set(false);
    this.sentTo.set('');
    this.shouldRender.set(false);
    if (name === 'existing-fx') void this.load(async () => this.openOrder(await this.readOrder(id!)));
    else if (name === 'existing-payment') void this.load(async () => this.onUpdateRequest(await this.readRequest(id!)));
    else this.render();
  }

  /** After a failure, reads the booked order again. Starting over would forget the selected recipient. */
  protected retry(): void {
    if (this.order()) void this.continueOrder(undefined);
    else this.onForceReload();
  }

  protected setFundSource(source: FundSource): void {
    this.source.set(source);
  }

  protected selectSourceWallet(sourceWallet: Wallet): void {
    this.source.update((source) => ({ ...source!, sourceWallet }));
  }

  protected updateFxRequestPayload(payload: UnifiedRequestPayload): void {
    this.unifiedRequestPayload.set(payload);
  }

  protected onSelectSameCurrencyAmount(payload: SameCurrencyPayload): void {
    this.order.set(undefined);
    this.sameCurrencyPayload.set(payload);
    const steps = { chooseAmount: 'completed', selectRecipient: 'active', fundingSource: 'hidden' } as const;
    this.layout.set({ steps, visible: true, editable: true });
  }

  protected onUpdateOrder(order: OrderWithApproval): void {
    if (order.clientRequest) return this.show(order, stepsOf('existing-payment'));
    this.order.set(order);
    this.openedId = order.id;
    // An earlier amount without conversion must not be paid along with this order.
    this.sameCurrencyPayload.set({});
    this.currentWorkflow.set({ name: 'existing-fx', id: order.id });
    this.render();
  }

  protected onUpdateRequest(request: Partial<TransferRequest>): void {
    this.request.set(request);
    this.order.set(undefined);
    this.currentWorkflow.set({ name: 'existing-payment', id: request.id });
    this.render();
  }

  /** Returns to the amount, and archives the order that was booked for it. */
  protected async archiveOrder(): Promise<void> {
    const order = this.order();
    if (!order) return this.onClickEdit();
    await this.action.run(async () => {
      try {
        const reason = 'Order archived by client, creating new order';
        const message = `Order ${order.reference} was cancelled.`;
        await this.archiving.run({
          record: ['order', order.id],
          check: () =>
            ensureUnchanged(
              order.id,
              this.orders.changeCheck(order, (current) => this.reopenOrder(current)),
            ),
          send: (id) => firstValueFrom(this.orders.archiveOrder(id, reason, true)),
          resultIfDoneByAnyone: async () => (await this.readOrder(order.id)).archive || undefined,
          message,
        });
        // Whoever has left has already been told.
        if (this.hasLeftPage()) return;
        this.toaster.info(`${message} A new order gets the current rate.`);
        this.onClickEdit();
      } catch (failure) {
        this.toaster.error(messageOf(failure, GENERIC_ERROR));
      }
    });
  }

  protected proceed({ claimResponse }: ProceededOrder): Promise<void> {
    this.claimResponse.set(claimResponse);
    // The finished step would look as if it had to be done again.
    this.shouldRender.set(false);
    return this.continueOrder(undefined);
  }

  /**
   * Continues with the order after it has changed, reading it again unless `current` is given. The previous step can't be used
   * in the meantime.
   */
  protected continueOrder(current: Order | undefined): Promise<void> {
    return this.action.run(() => this.reopenOrder(current));
  }

  private reopenOrder(current: Order | undefined): Promise<void> {
    return this.load(async () => this.openOrder(current ?? (await this.readOrder(this.order()!.id))));
  }

  private onClickEdit(): void {
    const [order, payload] = [this.order(), this.sameCurrencyPayload()];
    const orderPreset = order && {
      currencyFrom: order.currencyFrom.currencyName,
      currencyTo: order.currencyTo.currencyName,
      amount: this.isTargetTyped()
        ? fixed(order.amountTo, decimalsOf(order.currencyTo))
        : fixed(fxAmount(order), decimalsOf(order.currencyFrom)),
      wallet: this.source()?.sourceWallet,
    };
    this.previousPreset.set(
      orderPreset ?? { currencyFrom: payload.currency, amount: payload.amount, wallet: payload.wallet },
    );
    this.currentWorkflow.set(this.workflow());
    this.wasChoosingRecipient.set(this.hasRecipientStep());
    this.entered.set(this.orderRecipient()?.entered());
    this.layout.set({ steps: { chooseAmount: 'active', selectRecipient: null } });
  }

  private render(): void {
    this.layout.update((layout) => ({ ...layout, ...stepsOf(this.currentWorkflow().name, this.order()) }));
    this.shouldRender.set(true);
  }

  /** An order from the history lacks what the amount step passes on with a new one: the paying wallet and the amounts. */
  private async openOrder(order: Order): Promise<void> {
    // A cancelled payment can only be viewed.
    if (!stepsOf('existing-fx', order)) return this.show(order);
    const orderWithApproval = await this.withApproval(order);
    if (orderWithApproval.clientRequest) return this.show(orderWithApproval, stepsOf('existing-payment'));
    if (order.status === 'order_placed') {
      if (!this.source()?.sourceWallet) this.source.set(await this.coveringSourceOf(order));
      this.unifiedRequestPayload.set({
        sourceAmount: fxAmount(order),
        targetAmount: readAmount(order.amountTo),
        purposeId: order.paymentPurposeId!,
        lfxToken: order['lfx_token'],
        customPaymentReference: null,
      });
    }
    this.onUpdateOrder(order);
  }

  /** `undefined` if no wallet holds enough. The client then pays by bank transfer. */
  private async coveringSourceOf(order: Order): Promise<FundSource | undefined> {
    const source = await this.sourceOf(order);
    return source.offeredWallets?.some(({ balance }) => readAmount(balance) >= fxAmount(order)) ? source : undefined;
  }

  /** Orders don't say which wallet pays. It's the currency's default one, until the client selects another. */
  private async sourceOf({ currencyFrom: { id: currencyId } }: Order): Promise<FundSource> {
    const query = { currencyId, includeBalances: true };
    const offeredWallets = await fetchAllRows((page) => this.wallets.getAllWallets({ ...page, ...query }));
    const selectedWallet = this.source()?.sourceWallet;
    const sourceWallet =
      offeredWallets.find(({ id }) => id === selectedWallet?.id) ?? selectedWallet ?? defaultOf(offeredWallets);
    return { sourceType: ConversionSourceType.Wallet, sourceWallet, offeredWallets };
  }

  private async reloadBalances(): Promise<void> {
    const [order, source] = [this.order(), this.source()];
    if (!order || !source?.offeredWallets) return;
    const reloaded = await this.sourceOf(order).catch(() => source);
    // The client may have selected another wallet or amount in the meantime.
    if (source === this.source()) this.source.set(reloaded);
  }

  /** Shows an order that can't be continued now. */
  private show(order: OrderWithApproval, layout: StepLayout = { steps: {}, visible: true }): void {
    this.order.set(order);
    this.layout.set(layout);
    this.shouldRender.set(true);
  }

  private async readOrder(id: number | string): Promise<Order> {
    const { order } = await firstValueFrom(this.orders.getOrderByID(id));
    if (!order) throw new Error('No order');
    return order;
  }

  private async readRequest(id: number | string): Promise<TransferRequest> {
    const { request } = await firstValueFrom(this.requests.getRequestById(id));
    if (!request) throw new Error('No request');
    return request;
  }

  private async load(read: () => Promise<void>): Promise<void> {
    this.failure.set('');
    try {
      await read();
    } catch (failure) {
      this.failure.set(messageOf(failure, GENERIC_ERROR));
      this.shouldRender.set(false);
    }
  }
}

/** What the amount step starts with. */
type Preset = Pick<Workflow, 'currencyFrom' | 'currencyTo' | 'amount' | 'beneficiary'> &
  Pick<SameCurrencyPayload, 'wallet'>;

function presetOf({ name, currency, beneficiary, currencyFrom, currencyTo, amount }: Workflow): Preset {
  const beneficiaryCurrency = beneficiary?.currency?.currencyName;
  switch (name) {
    case 'new-send-money':
      return { currencyFrom, currencyTo, amount };
    case 'new-send-money-within-wallets':
      return { currencyFrom: currency, currencyTo, amount };
    case 'new-wallet':
      return { currencyFrom: currency, amount };
    case 'new-beneficiary':
      return { beneficiary, currencyTo: beneficiaryCurrency };
    case 'new-beneficiary-same-currency':
      return { beneficiary, currencyFrom: beneficiaryCurrency };
    default:
      return {};
  }
}
