/*
 * Lets an operator get a bank statement for a chosen month, in one of two ways. Ordinary accounts
 * download it directly. For multi-currency accounts, it's only requested, and prepared statements
 * are loaded into a list from which they can be opened. Both actions go through run, which shares
 * one busy state, shows the loader and turns failures into notices.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { firstValueFrom, from } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { connectionErrorOr, messageOf } from '@app/core/requests/failure';
import type { PartnerAccount } from '@app/domain/banks/vendors.service';
import { DocumentService } from '@app/domain/documents/document.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioSelectComponent } from '@brio/select.component';
import { isMonth, recentMonths } from './recent.months';
import { VirtualAccountRequests } from './virtual-account.requests';

/**
 * Used by run and for files opened in a tab, so both word their failures alike.
 */
const errorText = (failure: unknown) => connectionErrorOr(failure, 'Error occurred while loading statement.');

/** Downloads a month's bank statement. For multi-currency accounts, the bank prepares it later and it's then listed here. */
@Component({
  selector: 'app-account-statement',
  imports: [BrioButtonComponent, BrioIconButtonComponent, BrioSelectComponent],
  host: { class: 'block' },
  template: `
    <div class="flex flex-wrap items-end gap-3">
      <br-select class="w-60" label="Month" [options]="months" [compareWith]="isMonth" [(value)]="statementDate" />
      <br-button
        variant="secondary"
        icon="download"
        [label]="account().isMCCY ? 'Request statement' : 'Download statement'"
        [busy]="action.busy()"
        (onClick)="generateStatement()"
      />
    </div>
    @if (account().isMCCY) {
      <div class="mt-6 flex items-center gap-2">
        <h3 class="font-bold">Prepared statements</h3>
        <br-icon-button
          size="sm"
          icon="refresh"
          label="Check for new statements"
          [busy]="preparedStatements.isLoading()"
          (onClick)="preparedStatements.reload()"
        />
      </div>
      @if (preparedStatements.error(); as failure) {
        <p role="alert" class="mt-2 text-error">{{ messageOf(failure) }}</p>
      } @else {
        <ul class="mt-2 divide-y divide-line">
          @for (statement of downloadableStatements(); track statement.key) {
            <li class="flex items-center gap-2 py-1">
              <span class="min-w-0 flex-1 wrap-anywhere">{{ statement.key }}</span>
              <br-icon-button
                icon="download"
                [label]="'Open ' + statement.key"
                [disabled]="action.busy()"
                (onClick)="open(statement.key)"
              />
            </li>
          } @empty {
            <li class="py-2 text-ink-soft">{{ preparedStatements.isLoading() ? 'Loading' : 'None yet' }}</li>
          }
        </ul>
      }
    }
  `,
})
export class AccountStatementComponent {
  readonly account = input.required<PartnerAccount>();

  private readonly requests = inject(VirtualAccountRequests);
  private readonly wallets = inject(WalletService);
  private readonly documents = inject(DocumentService);
  private readonly loader = inject(LoaderService);
  private readonly tabs = inject(NewTab);
  private readonly toaster = inject(ToasterService);
  /**
   * Requesting and opening share this action, so the main button shows as busy and the list's
   * buttons are disabled during either.
   */
  protected readonly action = oneAtATime();
  /**
   * Makes the imported function available to the template, which shows load failures of the list
   * in place instead of as a notice.
   */
  protected readonly messageOf = messageOf;

  protected readonly months = recentMonths();
  /**
   * Month values are Date objects, and two of these are never equal by identity, so the select
   * needs its own comparison.
   */
  protected readonly isMonth = isMonth;
  /**
   * Starts at the second month in the list, so recentMonths has to return at least two.
   */
  protected readonly statementDate = signal(this.months[1].value);

  protected readonly preparedStatements = rxResource({
    // Returning undefined keeps the resource idle, so accounts that aren't multi-currency send no
    // request. A missing iban is replaced by a string, so the list is still requested for such an
    // account.
    params: () => (this.account().isMCCY ? (this.account().iban ?? '') : undefined),
    stream: ({ params: iban }) => from(this.wallets.getMccyDownloadStatement(iban)),
  });
  /** Prepared statements in the account's currency. */
  protected readonly downloadableStatements = computed(() => {
    // Reading the value of a failed resource throws, so hasValue comes first. While loading or
    // after a failure, the list is empty.
    const statements = this.preparedStatements.hasValue() ? (this.preparedStatements.value().statements ?? []) : [];
    // The currency is recognised by its code anywhere in the key, in the same case. A key such as
    // "may-EUR.pdf" is listed for a EUR account and left out for a GBP one.
    return statements.filter(({ key }) => key.includes(this.account().currency.currencyName));
  });

  protected generateStatement(): Promise<void> {
    // Both are read before anything is awaited, so the request keeps the account and month of the
    // click even if the page changes meanwhile.
    const [account, month] = [this.account(), this.statementDate()];
    return this.run(async () => {
      // The direct download ends here, so the notice about a link to come isn't shown for it.
      if (!account.isMCCY) return this.requests.downloadStatement(account, month);
      // getMonth counts from 0, so March is 2 and goes out as 3.
      const [year, monthNumber, code] = [month.getFullYear(), month.getMonth() + 1, account.currency.currencyName];
      // This only asks for the statement. The list isn't reloaded afterwards, so the operator
      // checks for it with the refresh button. If the request fails, the success notice is
      // skipped.
      await this.wallets.listMccyVirtualAccountStatement(year, monthNumber, code, account.iban ?? '');
      this.toaster.success('Request has been sent, download link will be added below soon.');
    });
  }

  protected open(key: string): Promise<void> {
    // The link is fetched inside a function handed to openFile, not before the call. If the
    // download completes without a value, firstValueFrom rejects.
    return this.run(() =>
      this.tabs.openFile(
        async () => (await firstValueFrom(this.documents.download(null, null, key, 'bankStatement'))).link,
        { missing: 'No Document Found', failed: errorText },
      ),
    );
  }

  /**
   * Wraps a task with the loader and error handling. A failed task doesn't reject the returned
   * promise, so the template can call these methods without handling errors.
   */
  private run(task: () => Promise<void>): Promise<void> {
    return this.action.run(async () => {
      this.loader.setBusy();
      try {
        // Without await, a rejection would get past the catch, and the loader would stop before
        // the task is done.
        await task();
      } catch (failure) {
        this.toaster.error(errorText(failure));
      } finally {
        // In finally, so that each setBusy is matched by one unsetBusy after failures too.
        // Otherwise the loader would stay on.
        this.loader.unsetBusy();
      }
    });
  }
}
