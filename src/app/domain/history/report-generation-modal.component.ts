/*
 * Lets a user set the format, days and IP option of a report, then requests it after a one-time
 * code has been entered. The payload input seeds the signals behind the form, and choices made in
 * the form replace the payload's own values when the report is built. Submitting checks the dates,
 * opens the code panel and hands it a callback. That callback sends the report through the admin
 * or the wallet service, depending on the user's access type, and closes the panel.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { endOfDay, startOfDay } from 'date-fns';

import { getUserProfileData } from '@app/core/session/session.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateRange, BrioDateRangeComponent } from '@brio/date-range.component';
import { today } from '@brio/now';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import type { ReportPayload } from './report.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { WalletService } from '@app/domain/wallets/wallet.service';

/**
 * The first entry is the one selected when the panel opens.
 */
const formats = [
  { name: 'CSV', value: 'CSV' },
  { name: 'Excel', value: 'excel' },
];
/**
 * Also decides which filters are shown: a filter whose name isn't a key here stays out of the
 * panel, but is still sent with the report.
 */
const filterTitles: Record<string, string> = {
  search: 'Search Filter',
  searchQuery: 'Search Filter',
  status: 'STATUS',
  state: 'STATUS',
};

/** Says what a report contains, if that may differ from the list it's requested from. */
function contentsOf({ type, whereQueryFilters: filters }: ReportPayload): string {
  // The narrowest scope comes first, as the first match wins: with both a `walletId` and a
  // `currencyId`, the text is "this wallet only".
  if (filters['accountReference']) return `the account ${filters['accountReference']} only`;
  if (filters['walletId']) return 'this wallet only';
  if (filters['currencyId']) return 'all wallets in this currency';
  if (type === 'Virtual Bank Accounts List') return 'all bank accounts';
  if (['Wallet Report', 'Wallet Statement'].includes(type)) return 'all wallets';
  // An empty text hides the whole "It contains" sentence, along with its "filtered by:" ending.
  return type.startsWith('Wallet - ') ? 'requests of every kind and currency' : '';
}

/** Requests a report of a list. The back end writes it and sends it by email. */
@Component({
  selector: 'app-report-generation-modal',
  imports: [
    BrioButtonComponent,
    BrioDateRangeComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
  ],
  template: `
    <br-panel inSteps [heading]="reportPayload().type">
      <p class="text-ink-soft">
        We’ll send the report to <b class="text-ink">{{ email() }}</b> once it is ready.
        @if (contents(); as text) {
          It contains <b class="text-ink">{{ text }}</b>{{ eligibleFilters().length ? ', filtered by:' : '.' }}
        }
      </p>
      @if (eligibleFilters(); as filters) {
        @if (filters.length) {
          <dl class="flex flex-col gap-1">
            @for (filter of filters; track filter.title) {
              <div class="flex gap-2">
                <dt class="text-ink-soft">{{ filter.title }}</dt>
                <dd class="font-bold">{{ filter.value }}</dd>
              </div>
            }
          </dl>
        }
      }
      <br-radio-group label="Format" inline [(value)]="format">
        @for (option of options(); track option.value) {
          <br-radio [value]="option" [label]="option.name" />
        }
      </br-radio-group>
      @if (isCustomizable() || !listAll()) {
        <br-radio-group label="Days" inline [(value)]="listAll">
          <br-radio [value]="true" label="Everything" />
          <br-radio [value]="false" label="Specific days" />
        </br-radio-group>
        @if (!listAll()) {
          <br-date-range label="Dates" [max]="today()" [(value)]="days" />
        }
      }
      @if (reportPayload().ip !== undefined) {
        <br-radio-group label="Addresses" inline [(value)]="ip">
          <br-radio [value]="true" label="With IP" />
          <br-radio [value]="false" label="Without IP" />
        </br-radio-group>
      }
      <br-button panelFooter variant="secondary" label="Cancel" (onClick)="panel.close()" />
      <br-button panelFooter label="Request report" [busy]="busy()" (onClick)="onSubmit()" />
    </br-panel>
  `,
})
export class ReportGenerationModalComponent {
  /**
   * A new payload resets the IP choice, the days and the "Everything" choice, as these are linked
   * to it. The chosen format stays.
   */
  readonly reportPayload = input.required<ReportPayload>();
  /** Whether the user can choose dates even if the list isn't filtered by date. */
  readonly isCustomizable = input(false);

  protected readonly panel = inject(DialogRef);
  private readonly codes = inject(OtpV2ModalService);
  private readonly wallets = inject(WalletService);
  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly user = inject(Store).selectSignal(getUserProfileData);

  protected readonly today = today;
  protected readonly busy = signal(false);
  /**
   * Replaces the payload's `email` in the report. It is empty as long as the profile has no
   * company email.
   */
  protected readonly email = computed(() => this.user()?.company?.email ?? '');
  protected readonly options = computed(() => {
    // PDF is offered to normal clients only, and not to them for a "Recipient Report".
    const isPdfAvailable =
      UserRecord.isNormalClient(this.user()?.accessType) && this.reportPayload().type !== 'Recipient Report';
    return isPdfAvailable ? [...formats, { name: 'PDF', value: 'PDF' }] : formats;
  });
  protected readonly format = signal(formats[0]);
  /**
   * While this is undefined, the template leaves out the "Addresses" choice.
   */
  protected readonly ip = linkedSignal(() => this.reportPayload().ip);
  /**
   * Derived from the dates alone; the payload's own `listAll` flag isn't read. A single date is
   * enough to start on "Specific days".
   */
  protected readonly listAll = linkedSignal(() => {
    const { dateFrom, dateTo } = this.reportPayload().dateFilters;
    return !dateFrom && !dateTo;
  });
  /**
   * Fills in a missing end of the range. With only a `dateTo` of 24 December, both ends become 24
   * December; with only a `dateFrom` of 1 December, the range runs from then until today. Without
   * dates both ends stay null, and the user has to pick.
   */
  protected readonly days = linkedSignal<BrioDateRange>(() => {
    const { dateFrom, dateTo } = this.reportPayload().dateFilters;
    const from = dateFrom ? startOfDay(dateFrom) : null;
    const to = dateTo ? startOfDay(dateTo) : null;
    return { from: from ?? to, to: to ?? (from && today()) };
  });
  protected readonly contents = computed(() => contentsOf(this.reportPayload()));
  /**
   * Filters with an empty value are dropped too, so an unused search doesn't show up as a blank
   * row.
   */
  protected readonly eligibleFilters = computed(() =>
    Object.entries(this.reportPayload().whereQueryFilters)
      .filter(([name, value]) => name in filterTitles && value)
      .map(([name, value]) => ({ title: filterTitles[name], value })),
  );

  /**
   * One date is enough to go on. The check is skipped for "Everything", where the days don't
   * matter.
   */
  protected async onSubmit(): Promise<void> {
    if (!this.listAll() && !this.days().from && !this.days().to)
      return this.toaster.warning('At least one of the dates is required');
    this.busy.set(true);
    const authorises = `have this report sent to ${this.email()}`;
    // The report isn't requested here but in the callback, since it needs the code. The arrow
    // function keeps `this` bound to the component.
    await this.codes.open({ authorises, callbackFn: (code) => this.callback(code) });
    this.busy.set(false);
  }

  /**
   * If the request fails, the lines after it don't run: no success message appears and the panel
   * stays open.
   */
  private async callback(otp: string): Promise<void> {
    const report = { ...this.buildReport(), otp };
    if (UserRecord.isLumraAdmin(this.user()?.accessType)) await this.admin.getReport(report);
    else await this.wallets.getReport(report);
    this.toaster.success('Your report will be generated and sent to email once ready');
    this.panel.close();
  }

  /**
   * The payload is spread first so that the fields after it win. Fields the form doesn't cover,
   * such as `type`, `ordering` and `whereQueryFilters`, pass through unchanged.
   */
  private buildReport() {
    const payload = this.reportPayload();
    const listAll = this.listAll();
    // `days` keeps its dates when the user switches to "Everything", so they have to be blanked
    // here. Otherwise `dateTo` is moved to the end of its day to include that day in full: 24
    // December is sent as 23:59:59.999 local time.
    const { from, to } = listAll ? { from: null, to: null } : this.days();
    // A page number in the payload turns `listAllPages` off; without one, all pages are requested.
    const isOnePage = !!payload.pageFilters.page;
    return {
      ...payload,
      email: this.email(),
      format: this.format(),
      ip: this.ip(),
      dateFilters: { listAll, dateFrom: from?.getTime() ?? null, dateTo: to ? endOfDay(to).getTime() : null },
      pageFilters: { listAllPages: !isOnePage, pageSize: 10, page: 1 },
    };
  }
}
