/*
 * Shows a form for choosing a report, fetches its data and passes it on as a CSV download.
 * Submitting calls generateReport, which checks the form and lets downloadReport pick the method
 * for the category. That method awaits the request, shapes wallet data with the row functions,
 * hands it to CSVUtils and resolves to the file name for the success message. Errors from these
 * steps travel back to generateReport and become a warning. The currency choices are read from the
 * store, and the constructor requests them.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { type FormResult, FormPageComponent, successResult } from '@app/core/pages/form-page.component';
import { TitleService } from '@app/core/pages/title.service';
import { messageOf } from '@app/core/requests/failure';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { CSVUtils } from '@app/domain/exports/csv.utils';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { today } from '@brio/now';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { dailyRows, latestThursday, walletLogRows, walletRows } from './report.rows';
import { ReportsService } from './reports.service';

/**
 * The keys are the radio values, the visible names and the cases in downloadReport, and their
 * order is the order on the page. A new key needs its own case there, or submitting it produces no
 * file.
 */
const categories = {
  'All Time Referral': 'All referred businesses',
  'Weekly Referral': 'Referred since Thursday',
  Wallet: 'Client balances',
  'Daily Transactions': 'Wallet transactions on one day',
};
type Category = keyof typeof categories;

/**
 * Must equal the currencyName in the store exactly; names that are not in the list are left out by
 * onlyAvailable.
 */
const defaultCurrencies = ['USD', 'GBP', 'EUR', 'NGN'];

/** Downloads reports as files. */
@Component({
  selector: 'app-reports',
  imports: [
    BrioButtonComponent,
    BrioDateComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
    BrioSwitchComponent,
    FormPageComponent,
  ],
  host: { class: 'block min-h-0 flex-1 overflow-y-auto px-gutter py-6 text-control' },
  template: `
    <app-form-page [result]="result()">
      <form class="flex flex-col gap-6" (submit)="$event.preventDefault(); generateReport()">
        <br-radio-group
          label="Report"
          [error]="isSubmitted() && !selectedCategory() ? 'Choose a report.' : ''"
          [(value)]="selectedCategory"
        >
          @for (category of reportsCategory; track category) {
            <br-radio [value]="category">
              {{ category }} <span class="block text-sm text-ink-soft">{{ categories[category] }}</span>
            </br-radio>
          }
        </br-radio-group>
        @if (selectedCategory() === 'Wallet') {
          <br-switch label="As of an earlier day" [(checked)]="showDateInput" />
          @if (showDateInput()) {
            <br-switch label="Active wallets only" [(checked)]="showOnlyActiveWallets" />
          }
        }
        @if (needsDay()) {
          <br-date label="Day" [max]="today()" [error]="dayError()" [(value)]="selectedDate" />
        }
        @if (selectedCategory() === 'Wallet') {
          <div>
            <br-select
              multiple
              searchable
              label="Currencies"
              placeholder="No currency"
              [options]="options()"
              [(value)]="walletReportCurrency"
            />
            <div class="mt-2 flex gap-4">
              <button type="button" class="br-link" (click)="selectTopCurrencies()">Most used</button>
              <button type="button" class="br-link" (click)="selectAllCurrencies()">All</button>
              <button type="button" class="br-link" (click)="deselectAllCurrencies()">None</button>
            </div>
          </div>
        }
        <div class="br-next justify-start">
          <br-button type="submit" icon="download" label="Download report" [busy]="action.busy()" />
        </div>
      </form>
    </app-form-page>
  `,
})
export class ReportsComponent {
  private readonly reports = inject(ReportsService);
  private readonly toaster = inject(ToasterService);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly action = oneAtATime();

  protected readonly categories = categories;
  protected readonly reportsCategory = Object.keys(categories) as Category[];
  protected readonly selectedCategory = signal<Category | undefined>(undefined);
  /**
   * Holds back the error for a missing report until the first submit. It can stay true afterwards,
   * as the error also depends on the category.
   */
  protected readonly isSubmitted = signal(false);
  protected readonly showDateInput = signal(false);
  protected readonly showOnlyActiveWallets = signal(true);
  protected readonly selectedDate = signal<Date | null>(null);
  /**
   * Holds the function and not its result, so the template asks for the latest allowed day each
   * time it is checked.
   */
  protected readonly today = today;
  protected readonly options = computed(() =>
    this.currencies().map(({ currencyName }) => ({ name: currencyName, value: currencyName })),
  );
  /**
   * Can be changed by the user, but starts again from the defaults whenever the currency list
   * changes. This way the defaults appear once the list has arrived: with USD, EUR and JPY
   * available, USD and EUR are selected.
   */
  protected readonly walletReportCurrency = linkedSignal(() => this.onlyAvailable(defaultCurrencies));
  protected readonly result = signal<FormResult | null>(null);
  /**
   * The switch for an earlier day keeps its value when another report is chosen, so it counts only
   * together with Wallet.
   */
  protected readonly needsDay = computed(
    () =>
      this.selectedCategory() === 'Daily Transactions' ||
      (this.selectedCategory() === 'Wallet' && this.showDateInput()),
  );
  /**
   * The source builds a new array when the day or the need for one changes, and a new array never
   * equals the old one. Each such change therefore resets the error that generateReport has set.
   */
  protected readonly dayError = linkedSignal<unknown, string>({
    source: computed(() => [this.selectedDate(), this.needsDay()]),
    computation: () => '',
  });

  constructor() {
    const title = inject(TitleService);
    title.set('Admin - Reports');
    title.setDashboardHeader('Reports');
    // A failure gives only a warning, since the referral and daily reports work without
    // currencies.
    inject(WalletService)
      .getCurrencies()
      .catch((failure: unknown) => this.toaster.warning(messageOf(failure)));
  }

  protected selectTopCurrencies(): void {
    this.walletReportCurrency.set(this.onlyAvailable(defaultCurrencies));
  }

  protected selectAllCurrencies(): void {
    this.walletReportCurrency.set(this.currencies().map(({ currencyName }) => currencyName));
  }

  protected deselectAllCurrencies(): void {
    this.walletReportCurrency.set([]);
  }

  protected async generateReport(): Promise<void> {
    // Comes before the checks, because the error for a missing report appears only once this is
    // true.
    this.isSubmitted.set(true);
    if (!this.selectedCategory()) return;
    // Both checks stand outside the action, so an incomplete form does not start it. Setting the
    // error also ends the method.
    if (this.needsDay() && !this.selectedDate()) return this.dayError.set('Choose a day.');
    await this.action.run(async () => {
      try {
        // The await has to be inside the try block. If the promise were returned instead, its
        // rejection would pass the catch and no warning would appear.
        const file = await this.downloadReport();
        if (file) this.result.set(successResult(`${file} is in your downloads.`));
      } catch (failure) {
        this.toaster.warning(messageOf(failure));
      }
    });
  }

  private downloadReport(): Promise<string> | undefined {
    switch (this.selectedCategory()) {
      case 'Wallet':
        // Without an earlier day the report uses the wallets themselves; with one it uses the log
        // entries requested for that day.
        return this.showDateInput() ? this.generateWalletLogsReport() : this.generateWalletReport();
      case 'All Time Referral':
        return this.generateReferralReport('All Referral Report.csv', this.reports.getAllReferralReport());
      case 'Weekly Referral':
        return this.generateReferralReport(
          'Weekly Referral Report.csv',
          this.reports.getWeeklyReferralReport(latestThursday()),
        );
      case 'Daily Transactions':
        return this.getDailyTransactionLogs();
      // Covers the state in which no report is chosen, which generateReport has already turned
      // away.
      default:
        return undefined;
    }
  }

  private async generateWalletReport(): Promise<string> {
    const { names, ids } = this.selectedCurrencies();
    // firstValueFrom rejects if the request fails or ends without a value, and generateReport
    // reports that. A response without locked amounts is read as an empty list, so each wallet
    // gets 0.
    const { wallet, lockedBalance = [] } = await firstValueFrom(this.reports.getWalletReport(ids));
    CSVUtils.downloadWalletReportAsCSV(walletRows(wallet, lockedBalance), 'Wallet Report.csv', names);
    return 'Wallet Report.csv';
  }

  private async generateWalletLogsReport(): Promise<string> {
    const { names, ids } = this.selectedCurrencies();
    // The day cannot be null at this point: this path needs showDateInput, which makes needsDay
    // true, and generateReport stops if the day is then missing.
    const request = this.reports.getWalletLogsReport(this.selectedDate()!, this.showOnlyActiveWallets(), ids);
    const { walletLogs } = await firstValueFrom(request);
    CSVUtils.downloadWalletLogReportAsCSV(walletLogRows(walletLogs), 'Wallet-Logs Report.csv', names);
    return 'Wallet-Logs Report.csv';
  }

  private async getDailyTransactionLogs(): Promise<string> {
    // Read once before the request, so that the file name has the requested day even if the user
    // picks another one while waiting.
    const day = this.selectedDate()!;
    const { walletLogs } = await firstValueFrom(this.reports.getDailyWalletReport(day));
    // Gives, for example, Wallet Transactions Report - Thu Dec 24 2026.csv.
    const file = `Wallet Transactions Report - ${day.toDateString()}.csv`;
    CSVUtils.downloadDailyTransactionsAsCSV(dailyRows(walletLogs), file);
    return file;
  }

  /**
   * Shared by both referral reports, which differ only in the file name and the request. The
   * referrals go to the export as received, without a row function.
   */
  private async generateReferralReport(
    file: string,
    request: ReturnType<ReportsService['getAllReferralReport']>,
  ): Promise<string> {
    const { referrals } = await firstValueFrom(request);
    CSVUtils.downloadReferralReportAsCSV(referrals, file);
    return file;
  }

  /** The selected currencies in list order, whatever order they were selected in. */
  private selectedCurrencies() {
    // The selection has only names while the requests need ids, so the full list is filtered.
    // Names and ids therefore have the same length and order.
    const selected = this.currencies().filter(({ currencyName }) => this.walletReportCurrency().includes(currencyName));
    return { names: selected.map(({ currencyName }) => currencyName), ids: selected.map(({ id }) => id) };
  }

  /**
   * Keeps the order of the given names. It reads the currencies signal, so walletReportCurrency
   * depends on the list through this call and is reset when the list changes.
   */
  private onlyAvailable(names: readonly string[]): string[] {
    return names.filter((name) => this.currencies().some(({ currencyName }) => currencyName === name));
  }
}
