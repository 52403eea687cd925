/*
 * Shows a recipient's bank account and, for partners with their own bank codes, lets an operator
 * choose the matching bank. The account and the partner's list feed matchedFields, from which
 * selectedBank proposes a bank that the operator can replace. An effect reports the selection to
 * the parent, whether it was matched or chosen. Editing and deleting go through one shared method,
 * which runs the caller's recheck before it opens a dialog.
 */
import { Component, computed, effect, inject, input, linkedSignal, output, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { Store, createFeatureSelector } from '@ngrx/store';

import { accountNumberText } from '@app/core/format/bank.text';
import { isAlike } from '@app/core/forms/auto.fill';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { messageOf } from '@app/core/requests/failure';
import { getAdmin } from '@app/domain/people/admin.state';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { type AccountControls, RecipientModalService } from '@app/domain/recipients/recipient.modal.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { RecipientsState } from '@app/domain/wallets/recipients.state';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioSelectComponent } from '@brio/select.component';

/**
 * The common shape for the partners' lists, whose own fields are named differently. The code is
 * what gets selected and emitted, so a bank may lack a name but not a code.
 */
interface Bank {
  name?: string | null;
  code: string;
}

/** The details that decide which bank of a partner's list is the account's. */
export function accountKeyOf(account?: Recipient | null): string {
  const { id, accountNumber, nationalId, bankName, beneficiaryCountryCode } = account ?? {};
  // Missing fields become empty places between the commas, so a missing account also has a key and
  // the position of each field stays fixed.
  return [beneficiaryCountryCode, id, accountNumber, nationalId, bankName].join();
}

/** No bank is selected. */
const NONE = -1;
/**
 * The slice can be undefined when it isn't in the store, which is why banks falls back to an empty
 * object.
 */
const getConfig = createFeatureSelector<RecipientsState>('config');

/** A recipient's bank account in a payout. For partners with their own bank codes, operators select the bank here. */
@Component({
  selector: 'app-account-detail',
  imports: [BrioButtonComponent, BrioIconButtonComponent, BrioIconComponent, BrioSelectComponent],
  host: { class: 'block' },
  template: `
    <div class="flex flex-wrap items-center gap-x-3 gap-y-2">
      <span class="inline-flex size-10 shrink-0 items-center justify-center rounded-full bg-sunken text-ink-soft">
        <br-icon name="account_balance" />
      </span>
      <div class="min-w-0 flex-1 basis-48">
        <p class="text-base font-bold wrap-anywhere">{{ title() }}</p>
        <p class="text-ink-soft wrap-anywhere">{{ details() }}</p>
      </div>
      @if (showControls() && account()) {
        <span class="flex items-center">
          <br-button size="sm" variant="quiet" label="Edit recipient" [disabled]="busy()" (onClick)="update()" />
          <br-icon-button size="sm" icon="delete" label="Delete recipient" [disabled]="busy()" (onClick)="remove()" />
        </span>
      }
    </div>
    @if (needsBank() && banks().length) {
      <br-select
        required
        class="mt-4 max-w-100"
        label="Recipient's bank"
        placeholder="Choose a bank"
        [error]="lacksBank() && selectedBank() === none ? 'Choose the bank of this account.' : ''"
        [hint]="selectedBank() === none ? 'None of the partner’s banks has the same name as this account’s bank.' : ''"
        [options]="options()"
        [value]="selectedBank() === none ? null : selectedBank()"
        (valueChange)="selectBank($event)"
      />
    }
  `,
})
export class AccountDetailComponent {
  readonly account = input<Recipient | null>();
  /** What's needed to edit or delete the account here. Without it, both buttons are hidden. */
  readonly showControls = input<AccountControls | null>();
  readonly isFlutterwave = input(false);
  readonly isFCMB = input(false);
  /** The code of a bank that was selected for this account before. */
  readonly previousBank = input<string | number>();
  /** Whether the operator tried to continue without selecting a bank. */
  readonly lacksBank = input(false);
  /** Emits the code of the selected bank, or -1 if none is selected. */
  readonly onBankChange = output<string | number>();

  private readonly panels = inject(RecipientModalService);
  private readonly toaster = inject(ToasterService);
  private readonly hasLeftPage = watchPageLeave();
  /**
   * Editing and deleting share this action, so either one disables both buttons while it runs.
   */
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;
  private readonly router = inject(Router);
  private readonly store = inject(Store);
  private readonly config = this.store.selectSignal(getConfig);
  private readonly admin = this.store.selectSignal(getAdmin);

  /**
   * Templates can only reach members of the class, not constants of the module.
   */
  protected readonly none = NONE;
  protected readonly needsBank = computed(() => this.isFlutterwave() || this.isFCMB());
  /**
   * A non-empty fcmbBankList wins if isFCMB is set. Otherwise only isFlutterwave gives banks, and
   * only those of the beneficiary's country. An empty result hides the select and leaves nothing
   * to match.
   */
  protected readonly banks = computed((): Bank[] => {
    const { flutterwaveBankList, fcmbBankList } = this.config() ?? {};
    if (this.isFCMB() && fcmbBankList?.length)
      return fcmbBankList.map(({ BankName: name, Code: code }) => ({ name, code }));
    if (!this.isFlutterwave()) return [];
    const countryBanks = flutterwaveBankList?.find(({ country }) => country === this.account()?.beneficiaryCountryCode);
    return (countryBanks?.Banks ?? []).map(({ Name: name, Code: code }) => ({ name, code }));
  });
  protected readonly options = computed(() =>
    this.banks().map(({ name, code }) => ({ name: name ?? code, value: code })),
  );
  /** The bank is matched again if the account's number, bank or code changes, even if it's the same account. */
  private readonly matchedFields = computed(
    () => {
      const { nationalId, bankName } = this.account() ?? {};
      // This object is new on each run, so isAlike decides whether it counts as a change. If not,
      // selectedBank isn't calculated again and the operator's choice survives. The key is there
      // just for this comparison.
      return { key: accountKeyOf(this.account()), nationalId, bankName, banks: this.banks() };
    },
    { equal: isAlike },
  );
  /**
   * Tries the previous bank, then a code equal to the account's nationalId, then the closest name,
   * and else gives -1. It's writable, so the operator's choice replaces the match until
   * matchedFields changes, which drops that choice and matches again.
   */
  protected readonly selectedBank = linkedSignal<string | number>(() => {
    const { nationalId, bankName, banks } = this.matchedFields();
    // Untracked, so that a new previousBank alone doesn't discard the current selection. A
    // previous value of -1 equals none of the codes, as these are strings, and matching goes on.
    const previousBank = banks.find(({ code }) => code === untracked(this.previousBank));
    if (previousBank) return previousBank.code;
    // Names are compared without regard to case, and a partner's name has to be contained in the
    // account's. "North Bank East Ltd" contains both "North Bank" and "North Bank East", and the
    // second wins. Without a bank name, no name matches.
    const accountBankName = bankName?.toLowerCase();
    // "Access Bank" is also part of "Access Bank (Diamond)", so the longest match wins.
    const [closest] = banks
      .filter(({ name }) => !!name && accountBankName?.includes(name.toLowerCase()))
      .sort((a, b) => b.name!.length - a.name!.length);
    // An equal code beats any similar name, as names only hint at the bank.
    return (banks.find(({ code }) => code === nationalId) ?? closest)?.code ?? NONE;
  });

  protected readonly title = computed(() => AccountUtils.getTitle(this.account()));
  protected readonly details = computed(() => {
    const { accountNumber, bankName, country } = this.account() ?? {};
    // Empty parts are dropped before joining, so there are no stray commas. A lone dash appears if
    // nothing is left.
    return [accountNumberText(accountNumber), bankName, country].filter(Boolean).join(', ') || '-';
  });

  constructor() {
    // A plain variable instead of a signal, so writing it doesn't run the effect again. It starts
    // at -1, so an account without banks emits nothing at first.
    let emittedCode: string | number = NONE;
    effect(() => {
      // Makes a reloaded account emit the code again.
      this.account();
      // Reading the selection here makes the effect follow both new matches and the operator's
      // choices.
      const code = this.selectedBank();
      // With banks, each run emits, even if the code is the same. Without banks, it emits only a
      // change, such as the fall back to -1 when the list becomes empty. Signals read by the
      // parent's handler must not become dependencies of this effect, hence untracked.
      if (this.banks().length || code !== emittedCode) untracked(() => this.bankChange());
      emittedCode = code;
    });
  }

  update(): Promise<void> {
    // The controls are spread last, so they take precedence over the settings given here.
    return this.change((account, controls) =>
      this.panels.show({
        inEditMode: true,
        account,
        entityName: 'recipient',
        hideMyAccountSetting: true,
        ...controls,
      }),
    );
  }

  remove(): Promise<void> {
    return this.change((account, controls) => this.panels.showDeleteModal({ account, ...controls }));
  }

  /**
   * Opens a dialog for the account once the recheck has passed. Without an account or controls, it
   * does nothing. Failures become a warning here, so callers needn't handle them.
   */
  private async change(open: (account: Recipient, controls: AccountControls) => void): Promise<void> {
    const [account, controls] = [this.account(), this.showControls()];
    if (!account || !controls) return;
    await this.action.run(async () => {
      try {
        // If this rejects, the dialog isn't opened and the message is shown instead.
        await controls.recheck?.();
        // The operator may have left or moved on to another account during the wait. Without this
        // check, a dialog for the earlier account would appear over the wrong page.
        if (!this.hasLeftPage() && isSameId(account.id, this.account()?.id)) open(account, controls);
      } catch (failure) {
        this.toaster.warning(messageOf(failure));
      }
    });
  }

  /** Opens the wallets to pay out in the account's currency. Not used by any page yet. */
  payout(): void {
    const account = this.account();
    const wallet = this.admin().wallets.find(({ currency }) => isSameId(currency.id, account?.currency?.id));
    // Without a wallet in the account's currency there's nothing to pay from, so the page stays as
    // it is.
    if (!wallet || !account) return;
    const queryParams = { walletId: wallet.id, accountId: account.id, isSelfAccount: account.isSelfAccount };
    void this.router.navigate(['/profile/wallets'], { queryParams });
  }

  protected selectBank(code: string | null): void {
    // Clearing the select gives null, which becomes -1. Nothing is emitted here, as the effect in
    // the constructor does that when the signal changes.
    this.selectedBank.set(code ?? NONE);
  }

  bankChange(): void {
    this.onBankChange.emit(this.selectedBank());
  }
}
