/*
 * Shows an account's details in a dialog, in one of two modes chosen by downloadStatement. Without
 * it, an effect loads the balance, which appears above the details; with it, the user picks a
 * month, and Continue swaps this dialog for the report panel, filled in for that month. The detail
 * lines are computed from the account and leave out fields without a value, so the section on the
 * intermediary bank appears only if one of its fields is filled.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, booleanAttribute, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { endOfMonth, startOfMonth, subMonths } from 'date-fns';

import { bankCodeName } from '@app/core/format/bank.text';
import { moneyText } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { messageOf } from '@app/core/requests/failure';
import { DetailLinesComponent } from '@app/domain/wallets/detail-lines.component';
import type { BankAccount } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { today } from '@brio/now';
import { BrioPanelComponent } from '@brio/panel.component';
import { AccountUtils } from './account.utils';
import type { Recipient } from '@app/domain/wallets/recipient';

/** A recipient's account, or one that a banking partner holds for the client. */
type ShownAccount = Recipient & Partial<Pick<BankAccount, 'iban' | 'sortCode' | 'accountReference'>>;

/** The details of a bank account. If a banking partner holds it, also its balance or a monthly statement. */
@Component({
  selector: 'app-show-bank-details',
  imports: [BrioButtonComponent, BrioDateComponent, BrioPanelComponent, DetailLinesComponent],
  template: `
    <br-panel [heading]="downloadStatement() ? 'Account statement' : 'Bank details'" done>
      @if (balance(); as amount) {
        <p>
          <span class="block text-ink-soft">Balance</span>
          <b class="text-2xl font-black">{{ amount }}</b>
        </p>
      }
      @if (downloadStatement()) {
        <br-date
          required
          label="Month"
          [error]="{ required: 'Choose a month.' }"
          hint="Any day of the month will do. The statement covers the whole month."
          [max]="today()"
          [(value)]="statementDate"
        />
      }
      <app-detail-lines [lines]="accountDetails()" />
      @if (accountDetailsFFC().length) {
        <section>
          <h3 class="font-bold">Intermediary bank</h3>
          <app-detail-lines [lines]="accountDetailsFFC()" />
        </section>
      }
      <ng-container panelFooter>
        @if (downloadStatement()) {
          <br-button variant="secondary" label="Cancel" (onClick)="close()" />
          <br-button label="Continue" (onClick)="generateStatement()" />
        }
      </ng-container>
    </br-panel>
  `,
})
export class ShowBankDetailsComponent {
  readonly account = input.required<ShownAccount>();
  readonly downloadStatement = input(false, { transform: booleanAttribute });
  /** The client that an operator requests the statement for. */
  readonly owner = input<string>();

  private readonly panel = inject(DialogRef);
  private readonly panels = inject(SharedPanels);
  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);

  protected readonly today = today;
  /**
   * Starts in the previous month. subMonths falls back to the last day of a shorter month, so 31
   * March gives the end of February and not a day in March.
   */
  protected readonly statementDate = signal<Date | null>(subMonths(today(), 1));
  /**
   * Empty hides the balance block: while loading, after a failure, and for accounts that have no
   * balance to load.
   */
  protected readonly balance = signal('');

  protected readonly accountDetails = computed(() => {
    const account = this.account();
    // Uses || so that an empty nationalId also gives way to the sort code.
    const bankCode = account.nationalId || account.sortCode;
    // The lines appear in this order. bankCodeName gets a copy of the account with the code filled
    // in as nationalId, so that the label is chosen for the code shown, even if that's the sort
    // code.
    return linesOf([
      ['Account Name', account.provider ? account.name : AccountUtils.getTitle(account)],
      ['Account Number', account.accountNumber],
      ['Bank Name', account.bankName],
      ['IBAN', account.iban],
      ['Currency', account.currency?.currencyName],
      [bankCodeName({ ...account, nationalId: bankCode }), bankCode],
      ['Address', account.beneficiaryAddress],
      ['Postal Code', account.beneficiaryPostcode],
      ['City', account.beneficiaryCity],
      ['Country', account.beneficiaryCountryCode],
    ]);
  });
  protected readonly accountDetailsFFC = computed(() => {
    const account = this.account();
    return linesOf([
      ['Account Number', account.ffcAccountNumber],
      ['Bank Name', account.ffcBankName],
      ['Routing Code', account.ffcRoutingNumber],
      ['Country', account.ffcBeneficiaryCountryCode],
      ['Address', account.ffcBankAddress],
    ]);
  });

  constructor() {
    // A required input can't be read in the constructor itself, so the loading waits for the
    // effect. Only downloadStatement is tracked: loadBalance() runs untracked, so a new account
    // alone doesn't load another balance.
    effect(() => {
      if (!this.downloadStatement()) untracked(() => void this.loadBalance());
    });
  }

  /** Closes this panel and opens the one that requests the report. */
  protected generateStatement(): void {
    const month = this.statementDate()!;
    this.close();
    // Any day picks its whole month: 17 May gives 1 May 00:00 to the last millisecond of 31 May,
    // in the browser's time zone, as milliseconds since 1970. The account reference limits the
    // report to this account, and the owner stays undefined unless an operator's host sets it.
    const reportPayload = {
      email: null,
      format: 'CSV',
      type: 'Virtual Bank Account Statement',
      dateFilters: {
        listAll: false,
        dateFrom: startOfMonth(month).getTime(),
        dateTo: endOfMonth(month).getTime(),
      },
      pageFilters: { listAllPages: true },
      whereQueryFilters: { accountReference: this.account().accountReference },
      ordering: [],
      onBehalfOfUserRecordId: this.owner(),
    };
    this.panels.open('ReportGenerationModalComponent', { inputs: { reportPayload, isCustomizable: true } });
  }

  protected close(): void {
    this.panel.close();
  }

  private async loadBalance(): Promise<void> {
    const { provider, accountReference, currency } = this.account();
    // Accounts without a provider or reference send no request and show no error.
    if (!provider || !accountReference) return;
    const code = currency?.currencyName ?? '';
    try {
      // The back end uses this one type for all these accounts, whoever holds them.
      const { balance } = await this.wallets.getBalance(accountReference, 'clearbank', code);
      // The amount is formatted without a currency, and the code is put after it.
      this.balance.set(`${moneyText('', balance)} ${code}`);
    } catch (failure) {
      // Only the text of the message tells an unknown account from other failures, so this relies
      // on messageOf keeping the status code in it.
      const isUnknown = messageOf(failure).includes('404');
      this.toaster.error(isUnknown ? 'Account does not exist' : 'Error loading balance for this account');
    }
  }
}

/**
 * Turns pairs into lines and drops those whose value is undefined, null or empty: ['IBAN',
 * undefined] adds nothing, while ['City', 'Leeds'] becomes one line. The order of the others is
 * kept.
 */
function linesOf(details: [label: string, value?: string | null][]) {
  return details.flatMap(([label, value]) => (value ? [{ label, value }] : []));
}
