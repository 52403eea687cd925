/*
 * Collects and sends a freeze, or the lifting of one, depending on isUnfreeze. When a type and a
 * reference are passed in, ngOnInit() preselects the account; otherwise the operator picks a kind,
 * and fetchAccounts() loads the accounts of that kind. When unfreezing, setting the kind also
 * starts the freezesToLift resource, so that the freezes in force can be listed before they're
 * lifted. submit() and unfreeze() hand their check and request to the same money action runner,
 * and runAndClose() wraps both with the busy state, the messages and the closing of the panel.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, resource, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom, map } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged, duplicateCheck } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { decimalsOf } from '@app/domain/currencies/currency';
import { EAdminActionEntity, EFreezeLevel, EUserAction } from '@app/domain/people/admin.action.request';
import { AdminService } from '@app/domain/people/admin.service';
import type { AdminAction, FreezableAccount, UnfreezeRequest } from '@app/domain/people/operator.records';
import { moneyActions } from '@app/domain/wallets/money.action';
import type { LockedAmount } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { plainAmount } from '@brio/plain-amount';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTextareaComponent } from '@brio/textarea.component';

const { AMOUNT_FREEZE, WALLET_FREEZE } = EFreezeLevel;

const explanations = {
  [AMOUNT_FREEZE]: {
    info: 'Freeze/Suspension of Threshold Amount in Wallet',
    message:
      'Threshold amount exceeding the available account balance of the wallet can be frozen up to a certain level. Anything received into the account over and above that threshold level can be used as normal. For example, if there is £100 in the account at the time of suspension, the ability to freeze up to a level of £1000 so that anything up to that level is captured to the extent that the client cannot deal with those monies. Anything exceeding that £1000 would then be available to the client to deal with as normal.',
  },
  [WALLET_FREEZE]: {
    info: 'Freeze/Suspension of Wallet',
    message:
      'Client loses access to the wallet suspended and cannot make any transactions out of the relevant wallet. All monies subsequently received would be captured but the client would not be able to action those funds. For example, if there was £100 in the client’s account, the client would not be able to transact with that £100 plus anything else that enters the account subsequent to the freezing.',
  },
};

const NOT_SEEN_YET = 'The freezes in force had not loaded. You see them now: press again to lift them.';

/**
 * Common shape of rows from two sources, the operators' freeze actions and the wallet's locked
 * amounts.
 */
type Freeze = Pick<LockedAmount, 'id' | 'reason'> & { amount?: number | string };

/** Freezes a client's money, either up to an amount or a whole wallet, and lifts freezes. */
@Component({
  selector: 'app-freezing-sidepanel',
  imports: [
    BrioAmountInputComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioTextareaComponent,
    FormsModule,
  ],
  template: `
    <form #form="ngForm" (ngSubmit)="isUnfreeze() ? unfreeze(form) : submit(form)">
      <br-panel inSteps [heading]="user()?.company?.companyName || actionName()" [busy]="busy()" [done]="isDone()">
        <span panelStatus class="text-ink-soft">
          {{ user()?.company?.companyName ? actionName() : '' }}
          {{ withdrawalReference() || user()?.company?.reference }}
        </span>
        <section>
          <h3 class="font-bold">{{ freezeDescriptionInfo().info }}</h3>
          <p class="mt-1 text-ink-soft">{{ freezeDescriptionInfo().message }}</p>
        </section>
        @if (freezesToLift.hasValue() && freezesToLift.value().length) {
          <section>
            <h3 class="font-bold">In force</h3>
            <ul>
              @for (freeze of freezesToLift.value(); track freeze.id) {
                <li class="mt-1 wrap-anywhere">
                  {{ freeze.reason || 'No reason given' }}{{ freeze.amount ? ', ' + amountText(freeze.amount) : '' }}
                </li>
              }
            </ul>
          </section>
        }
        @if (!isUnfreeze()) {
          <br-select
            required
            name="entity"
            label="Kind of account"
            [options]="kinds"
            [disabled]="isPreselected()"
            [error]="{ required: 'Choose a kind of account.' }"
            [ngModel]="kind()"
            (ngModelChange)="fetchAccounts($event)"
          />
          <br-select
            required
            name="account"
            label="Account"
            [options]="options()"
            [disabled]="isPreselected()"
            [loading]="loading()"
            [error]="{ required: 'Choose an account.' }"
            [(ngModel)]="account"
          />
        }
        @if (needsAmount()) {
          <br-amount-input
            required
            name="amount"
            [decimals]="decimals()"
            [label]="isUnfreeze() ? 'Amount' : 'Freeze up to'"
            [error]="{ required: 'Enter an amount.' }"
            [(ngModel)]="amount"
          >
            <b currency>{{ currency() }}</b>
          </br-amount-input>
        }
        @if (!isUnfreeze() || !isWallet()) {
          <br-textarea required name="reason" label="Reason" [error]="{ required: 'Say why.' }" [(ngModel)]="reason" />
        }
        <ng-container panelFooter>
          <br-button variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
          <br-button
            type="submit"
            [variant]="isUnfreeze() ? 'primary' : 'danger'"
            [label]="actionName()"
            [busy]="busy() || freezesToLift.isLoading()"
          />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class FreezingSidepanelComponent implements OnInit {
  /** Unset when the funds of a single locked transaction are released. */
  readonly user = input<UserRecord | null>();
  readonly entityType = input<EAdminActionEntity>();
  readonly entityReference = input<number | string>();
  readonly withdrawalReference = input<string>();
  readonly isUnfreeze = input(false);
  /**
   * Needed to find the freezes of a locked transaction when there's no client. With a client and a
   * wallet, its presence makes entityReference mean a single freeze rather than the wallet, as
   * readFreezesToLift() shows.
   */
  readonly walletId = input<number>();
  /** Whether to freeze or unfreeze the whole wallet instead of an amount. */
  readonly walletDisable = input<boolean | undefined>(false);

  private readonly admin = inject(AdminService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panel = inject(DialogRef);
  private readonly freezing = moneyActions();
  private readonly checkDuplicates = duplicateCheck();
  protected readonly busy = this.freezing.busy;
  protected readonly isDone = signal(false);
  protected readonly actionName = computed(() => (this.isUnfreeze() ? 'Unfreeze' : 'Freeze'));

  protected readonly kinds = [
    { name: 'Wallet', value: EAdminActionEntity.WALLET },
    { name: 'Virtual Account', value: EAdminActionEntity.VIRTUAL_ACCOUNT },
  ];
  protected readonly level = computed(() => (this.walletDisable() ? WALLET_FREEZE : AMOUNT_FREEZE));
  protected readonly freezeDescriptionInfo = computed(() => explanations[this.level()]);
  protected readonly isPreselected = computed(() => !!this.entityType() && !!this.entityReference());
  protected readonly kind = signal<EAdminActionEntity | null>(null);
  protected readonly account = signal<string | null>(null);
  protected readonly amount = signal('');
  protected readonly reason = signal('');
  protected readonly loading = signal(false);
  /**
   * Stays idle while params gives undefined, that is, when freezing or before a kind is set. The
   * loader reads the remaining inputs by itself, and a change to those alone doesn't start it
   * again.
   */
  protected readonly freezesToLift = resource({
    params: () => (this.isUnfreeze() && this.kind()) || undefined,
    loader: () => this.readFreezesToLift(),
  });
  protected readonly amountText = amountText;
  private readonly accounts = signal<readonly FreezableAccount[]>([]);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  /**
   * Ids are compared as text because the select holds strings. The currency is undefined until the
   * accounts have loaded, and stays so for an account missing from them.
   */
  protected readonly currency = computed(() => this.accounts().find(({ id }) => `${id}` === this.account())?.currency);
  protected readonly decimals = computed(() =>
    decimalsOf(this.currencies().find(({ currencyName }) => currencyName === this.currency())),
  );
  /** Includes a preselected account before the accounts have loaded, and even if they never do. */
  protected readonly options = computed(() => {
    const accountOptions = this.accounts().map(({ id, name, currency }) => ({
      name,
      value: `${id}`,
      detail: currency,
    }));
    // With reference 42 and accounts 7 and 9 loaded, 42 is put first under its own number. Once
    // the list contains 42, its named entry takes over, and the selection holds because both have
    // the value '42'.
    const preselected = `${this.entityReference()}`;
    const isMissing = this.isPreselected() && !accountOptions.some(({ value }) => value === preselected);
    return isMissing ? [{ name: preselected, value: preselected }, ...accountOptions] : accountOptions;
  });
  protected readonly isWallet = computed(() => this.kind() === EAdminActionEntity.WALLET);
  /**
   * A freeze needs an amount unless it covers the whole wallet. Lifting one needs an amount for a
   * kind other than a wallet, whatever the level.
   */
  protected readonly needsAmount = computed(() =>
    this.isUnfreeze() ? !this.isWallet() : this.level() === AMOUNT_FREEZE,
  );

  constructor() {
    void inject(WalletService).getCurrencies();
  }

  ngOnInit(): void {
    if (!this.isPreselected()) return;
    // Has to come before the account is set. fetchAccounts() clears the account before its first
    // wait, so that has happened by the next line; in the other order the preselection would be
    // lost.
    void this.fetchAccounts(this.entityType()!);
    this.account.set(`${this.entityReference()}`);
  }

  /** Each kind has its own accounts, so the selected account is cleared. */
  async fetchAccounts(kind: EAdminActionEntity | null): Promise<void> {
    // Set even when unfreezing, where the method returns early below: the kind starts
    // freezesToLift and decides whether an amount is needed.
    this.kind.set(kind);
    this.account.set(null);
    this.accounts.set([]);
    const client = this.user();
    if (!kind || !client || this.isUnfreeze()) return;
    this.loading.set(true);
    try {
      const { result } = await firstValueFrom(this.admin.getAccounts(kind, `${client.id}`));
      // Drops a late answer for a kind that is no longer selected, which could otherwise offer
      // virtual accounts under Wallet.
      if (this.kind() === kind) this.accounts.set(result);
    } catch (failure) {
      // A preselected account can be frozen without the list, as options() adds it by itself, so
      // the failure gets no warning then.
      if (!this.isPreselected()) this.toaster.warning(messageOf(failure));
    } finally {
      if (this.kind() === kind) this.loading.set(false);
    }
  }

  async submit({ valid }: NgForm): Promise<void> {
    // Taken before the first wait, so that the check, the request and the search for an existing
    // freeze use the same values even if the form changes meanwhile.
    const [client, entity, entityReference] = [this.user(), this.kind(), this.account()];
    const amount = Number(plainAmount(this.amount()));
    const reason = this.reason().trim();
    if (!valid || !client || !entity || !entityReference || !reason) return;
    // Written as a negated comparison so that NaN, from text that isn't a number, is refused along
    // with 0 and negative amounts.
    if (this.needsAmount() && !(amount > 0)) return this.toaster.warning('Enter an amount above 0.');
    // Optional keys are left out rather than sent empty: spreading undefined or false adds
    // nothing, so a whole-wallet freeze carries no amount key.
    const request = {
      action: EUserAction.FREEZE as const,
      entity,
      entityReference,
      actionLabel: this.level(),
      reason,
      state: true,
      ...(this.withdrawalReference() && { withdrawalReference: this.withdrawalReference() }),
      ...(this.needsAmount() && { amount }),
    };
    const id = `${client.id}`;
    await this.runAndClose('Frozen successfully', () =>
      this.freezing.run<{ id?: number }, Seen<string>>({
        actionKey: ['freeze', id, request],
        // Two operators handling the same recall would otherwise freeze the amount twice.
        check: () =>
          this.checkDuplicates(id, {
            recordLabel: 'freeze',
            // A freeze counts as the same if it's in force on this account at the same level and,
            // where amounts apply, for the same amount. For 1000 on account 42, an active freeze
            // of 1000 there is reported, and one of 500 isn't. The reason isn't compared, as two
            // operators may word it differently.
            findSimilar: async () =>
              (await this.freezesOf(id)).filter(
                (action) =>
                  action.state &&
                  `${action.entityReference}` === entityReference &&
                  action.actionLabel === request.actionLabel &&
                  (!this.needsAmount() || Number(action.amount) === amount),
              ),
            keyOf: (action) => action.id,
            dateOf: ({ createdAt }) => createdAt,
            describe: (action) => `The same freeze was set here for “${action.reason}”`,
          }),
        send: (seen, sendMoneyRequest) =>
          sendMoneyRequest(this.admin.freezeAccount(seen, request)) as Promise<{ id?: number }>,
        // Looks by account and reason this time, not by level or amount, and doesn't ask whether
        // the freeze is in force. The reason was trimmed before sending, so it can be compared
        // exactly.
        existing: async () => {
          const actions = await this.freezesOf(id);
          return actions.filter(
            (action) => `${action.entityReference}` === entityReference && action.reason === reason,
          );
        },
        sent: request,
        message: 'Frozen successfully',
      }),
    );
  }

  async unfreeze({ valid }: NgForm): Promise<void> {
    // Refuses to go on while the freezes are loading, as the check needs the list that the
    // operator has seen. A failed load isn't stopped here; the check below deals with it.
    if (!valid || !this.kind() || !this.account() || this.freezesToLift.isLoading()) return;
    const request = this.unfreezeRequest();
    await this.runAndClose('Unfrozen successfully', () =>
      this.freezing.run({
        record: ['freezes of a client', this.user()?.id],
        // Another freeze may have replaced it in the meantime, such as a court's.
        check: () =>
          ensureUnchanged(request, {
            recordLabel: 'freeze',
            shown: { freezesToLift: this.freezesToLift.hasValue() ? this.freezesToLift.value() : [] },
            read: async () => ({ freezesToLift: await this.readFreezesToLift() }),
            dependsOn: ({ freezesToLift }) => [freezesToLift],
            show: (current) => {
              // Must be read before set(), which gives the resource a value and so makes
              // hasValue() true.
              const hadLoaded = this.freezesToLift.hasValue();
              this.freezesToLift.set(current?.freezesToLift ?? []);
              // If the load had failed, the freezes found now weren't on screen when the operator
              // pressed the button. The error keeps this press from lifting them, and the next one
              // is compared with the list just set.
              if (!hadLoaded) throw new ConflictError('freeze', NOT_SEEN_YET);
            },
          }),
        send: (seen, sendMoneyRequest) => sendMoneyRequest(this.admin.unfreeze(seen)),
        // No matching freeze left means that the lifting took effect, and the empty object stands
        // for its result. undefined means that something is still in force.
        resultIfDone: async () => ((await this.readFreezesToLift()).length ? undefined : {}),
        message: 'Unfrozen successfully',
      }),
    );
  }

  close(): void {
    this.panel.close();
  }

  private unfreezeRequest(): UnfreezeRequest {
    // For a wallet, type follows walletDisable, as level() does: 'wallet' for the whole wallet,
    // 'funds' for an amount. No amount or reason is sent, and the form doesn't ask for them.
    if (this.isWallet()) {
      const walletId = this.walletId();
      return {
        reference: this.entityReference()!,
        ...(walletId && { walletId }),
        entity: EAdminActionEntity.WALLET,
        type: this.walletDisable() ? 'wallet' : 'funds',
      };
    }
    // For other kinds the account goes in id, while reference names the withdrawal and may be
    // undefined.
    return {
      reference: this.withdrawalReference(),
      amount: Number(plainAmount(this.amount())),
      entity: `${this.kind()}`,
      comment: this.reason(),
      id: `${this.account()}`,
    };
  }

  /** Returns the freezes that would be lifted. For a locked transaction, the client isn't known, only the wallet. */
  private async readFreezesToLift(): Promise<Freeze[]> {
    const [client, walletId] = [this.user(), this.walletId()];
    const entityReference = `${this.entityReference()}`;
    // Also keeps two reads comparable: a change in a field that isn't picked here doesn't count as
    // a change to the freezes.
    const pickShownFields = ({ id, reason, amount }: Freeze): Freeze => ({ id, reason, amount });
    if (client) {
      // With a reference, only that freeze is lifted. Without one, all of the account's are (for a wallet, all at this level).
      const freezeReference = this.isWallet() ? walletId && entityReference : this.withdrawalReference();
      // For a wallet with walletId 7 and entityReference R1, the freeze whose withdrawalReference
      // is R1 matches. Without walletId, R1 is taken as the account, and its freezes at this level
      // match. For a virtual account, the withdrawalReference input picks the single freeze, and
      // without it the account's freezes match at either level.
      const matches = (action: AdminAction) =>
        freezeReference
          ? action.withdrawalReference === freezeReference
          : `${action.entityReference}` === entityReference &&
            (!this.isWallet() || action.actionLabel === this.level());
      return (await this.freezesOf(client.id)).filter((action) => action.state && matches(action)).map(pickShownFields);
    }
    if (!walletId) return [];
    const locked = await fetchAllRows((page) =>
      this.admin.generateLockedBalanceLogs(walletId, page).pipe(map(({ lockedAmountLogs }) => lockedAmountLogs)),
    );
    return locked.filter(({ reference }) => reference === entityReference).map(pickShownFields);
  }

  private freezesOf(clientId: number | string): Promise<AdminAction[]> {
    return fetchAllRows((page) => this.admin.listAdminActions(clientId, EUserAction.FREEZE, page));
  }

  private async runAndClose(message: string, action: () => Promise<unknown>): Promise<void> {
    this.loader.setBusy();
    try {
      await action();
      // Reached once action() has resolved. A failure shows its message instead and leaves the
      // panel open, with the form's values kept for another attempt.
      this.isDone.set(true);
      this.close();
      this.toaster.success(message);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }
}
