import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, resource, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom, map } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/answers';
import { messageOf } from '@app/core/requests/failure';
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

type Frozen = Pick<LockedAmount, 'id' | 'reason'> & { amount?: number | string };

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
      <br-panel inSteps [heading]="user()?.company?.companyName || verb()" [busy]="busy()" [done]="isDone()">
        <span panelStatus class="text-ink-soft">
          {{ user()?.company?.companyName ? verb() : '' }} {{ withdrawalReference() || user()?.company?.reference }}
        </span>
        <section>
          <h3 class="font-bold">{{ freezeDescriptionInfo().info }}</h3>
          <p class="mt-1 text-ink-soft">{{ freezeDescriptionInfo().message }}</p>
        </section>
        @if (frozen.value()?.length) {
          <section>
            <h3 class="font-bold">In force</h3>
            <ul>
              @for (one of frozen.value(); track one.id) {
                <li class="mt-1 wrap-anywhere">
                  {{ one.reason || 'No reason given' }}{{ one.amount ? ', ' + amountText(one.amount) : '' }}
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
            [disabled]="isGiven()"
            [error]="{ required: 'Choose a kind of account.' }"
            [ngModel]="kind()"
            (ngModelChange)="fetchAccounts($event)"
          />
          <br-select
            required
            name="account"
            label="Account"
            [options]="options()"
            [disabled]="isGiven()"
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
            [label]="verb()"
            [busy]="busy() || frozen.isLoading()"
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
  protected readonly verb = computed(() => (this.isUnfreeze() ? 'Unfreeze' : 'Freeze'));

  protected readonly kinds = [
    { name: 'Wallet', value: EAdminActionEntity.WALLET },
    { name: 'Virtual Account', value: EAdminActionEntity.VIRTUAL_ACCOUNT },
  ];
  protected readonly level = computed(() => (this.walletDisable() ? WALLET_FREEZE : AMOUNT_FREEZE));
  protected readonly freezeDescriptionInfo = computed(() => explanations[this.level()]);
  protected readonly isGiven = computed(() => !!this.entityType() && !!this.entityReference());
  protected readonly kind = signal<EAdminActionEntity | null>(null);
  protected readonly account = signal<string | null>(null);
  protected readonly amount = signal('');
  protected readonly reason = signal('');
  protected readonly loading = signal(false);
  /** The freezes that would be lifted. */
  protected readonly frozen = resource({
    params: () => (this.isUnfreeze() && this.kind()) || undefined,
    loader: () => this.inForce(),
  });
  protected readonly amountText = amountText;
  private readonly accounts = signal<readonly FreezableAccount[]>([]);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly currency = computed(() => this.accounts().find(({ id }) => `${id}` === this.account())?.currency);
  protected readonly decimals = computed(() =>
    decimalsOf(this.currencies().find(({ currencyName }) => currencyName === this.currency())),
  );
  /** Includes a preselected account before the accounts have loaded, and even if they never do. */
  protected readonly options = computed(() => {
    const listed = this.accounts().map(({ id, name, currency }) => ({ name, value: `${id}`, detail: currency }));
    const given = `${this.entityReference()}`;
    const isMissing = this.isGiven() && !listed.some(({ value }) => value === given);
    return isMissing ? [{ name: given, value: given }, ...listed] : listed;
  });
  protected readonly isWallet = computed(() => this.kind() === EAdminActionEntity.WALLET);
  protected readonly needsAmount = computed(() =>
    this.isUnfreeze() ? !this.isWallet() : this.level() === AMOUNT_FREEZE,
  );

  constructor() {
    void inject(WalletService).getCurrencies();
  }

  ngOnInit(): void {
    if (!this.isGiven()) return;
    void this.fetchAccounts(this.entityType()!);
    this.account.set(`${this.entityReference()}`);
  }

  /** Each kind has its own accounts, so the selected account is cleared. */
  async fetchAccounts(kind: EAdminActionEntity | null): Promise<void> {
    this.kind.set(kind);
    this.account.set(null);
    this.accounts.set([]);
    const client = this.user();
    if (!kind || !client || this.isUnfreeze()) return;
    this.loading.set(true);
    try {
      const { result } = await firstValueFrom(this.admin.getAccounts(kind, `${client.id}`));
      if (this.kind() === kind) this.accounts.set(result);
    } catch (failure) {
      if (!this.isGiven()) this.toaster.warning(messageOf(failure));
    } finally {
      if (this.kind() === kind) this.loading.set(false);
    }
  }

  async submit({ valid }: NgForm): Promise<void> {
    const [client, entity, entityReference] = [this.user(), this.kind(), this.account()];
    const amount = Number(plainAmount(this.amount()));
    const reason = this.reason().trim();
    if (!valid || !client || !entity || !entityReference || !reason) return;
    if (this.needsAmount() && !(amount > 0)) return this.toaster.warning('Enter an amount above 0.');
    const freeze = {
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
    await this.finish('Frozen successfully', () =>
      this.freezing.run<{ id?: number }, Seen<string>>({
        what: ['freeze', id, freeze],
        // Two operators handling the same recall would otherwise freeze the amount twice.
        check: () =>
          this.checkDuplicates(id, {
            what: 'freeze',
            like: async () =>
              (await this.freezesOf(id)).filter(
                (one) =>
                  one.state &&
                  `${one.entityReference}` === entityReference &&
                  one.actionLabel === freeze.actionLabel &&
                  (!this.needsAmount() || Number(one.amount) === amount),
              ),
            by: (one) => one.id,
            at: ({ createdAt }) => createdAt,
            deed: (one) => `The same freeze was set here for “${one.reason}”`,
          }),
        send: (seen, move) => move(this.admin.freezeAccount(seen, freeze)) as Promise<{ id?: number }>,
        existing: async () => {
          const all = await this.freezesOf(id);
          return all.filter((one) => `${one.entityReference}` === entityReference && one.reason === reason);
        },
        sent: freeze,
        told: 'Frozen successfully',
      }),
    );
  }

  async unfreeze({ valid }: NgForm): Promise<void> {
    if (!valid || !this.kind() || !this.account() || this.frozen.isLoading()) return;
    const release = this.release();
    await this.finish('Unfrozen successfully', () =>
      this.freezing.run({
        record: ['freezes of a client', this.user()?.id],
        // Another freeze may have replaced it in the meantime, such as a court's.
        check: () =>
          ensureUnchanged(release, {
            what: 'freeze',
            shown: { frozen: this.frozen.hasValue() ? this.frozen.value() : [] },
            read: async () => ({ frozen: await this.inForce() }),
            on: ({ frozen }) => [frozen],
            show: (now) => this.frozen.set(now?.frozen ?? []),
          }),
        send: (seen, move) => move(this.admin.unfreeze(seen)),
        done: async () => ((await this.inForce()).length ? undefined : {}),
        told: 'Unfrozen successfully',
      }),
    );
  }

  close(): void {
    this.panel.close();
  }

  private release(): UnfreezeRequest {
    if (this.isWallet()) {
      const walletId = this.walletId();
      return {
        reference: this.entityReference()!,
        ...(walletId && { walletId }),
        entity: EAdminActionEntity.WALLET,
        type: this.walletDisable() ? 'wallet' : 'funds',
      };
    }
    return {
      reference: this.withdrawalReference(),
      amount: Number(plainAmount(this.amount())),
      entity: `${this.kind()}`,
      comment: this.reason(),
      id: `${this.account()}`,
    };
  }

  /** Returns the freezes that would be lifted. For a locked transaction, the client isn't known, only the wallet. */
  private async inForce(): Promise<Frozen[]> {
    const [client, walletId] = [this.user(), this.walletId()];
    const account = `${this.entityReference()}`;
    const known = ({ id, reason, amount }: Frozen): Frozen => ({ id, reason, amount });
    if (client) {
      // With a reference, only that freeze is lifted. Without one, all of the account's are (for a wallet, all at this level).
      const own = this.isWallet() ? walletId && account : this.withdrawalReference();
      const isMeant = (one: AdminAction) =>
        own
          ? one.withdrawalReference === own
          : `${one.entityReference}` === account && (!this.isWallet() || one.actionLabel === this.level());
      return (await this.freezesOf(client.id)).filter((one) => one.state && isMeant(one)).map(known);
    }
    if (!walletId) return [];
    const locked = await fetchAllRows((page) =>
      this.admin.generateLockedBalanceLogs(walletId, page).pipe(map(({ lockedAmountLogs }) => lockedAmountLogs)),
    );
    return locked.filter(({ reference }) => reference === account).map(known);
  }

  private freezesOf(client: number | string): Promise<AdminAction[]> {
    return fetchAllRows((page) => this.admin.listAdminActions(client, EUserAction.FREEZE, page));
  }

  private async finish(text: string, act: () => Promise<unknown>): Promise<void> {
    this.loader.setBusy();
    try {
      await act();
      this.isDone.set(true);
      this.close();
      this.toaster.success(text);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }
}
