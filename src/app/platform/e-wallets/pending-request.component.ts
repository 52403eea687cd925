/*
 * Keeps one page of open wallet requests in signals and lets the user continue those that add
 * money. The first display, paging, searching, retrying and a money movement lead to load(), which
 * reads the page, page size and search text from the signals at that moment. Loads may overlap, so
 * each takes a number and only the newest may change the list. Opening a row fetches its wallet
 * and current state before the panel for adding money is shown, and closing that panel loads the
 * list again.
 */
import { Component, OnInit, inject, model, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { CorePermission } from '@app/core/permissions/core.permissions';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { movementName, partyOf } from '@app/domain/history/movement.name';
import { SentenceCasePipe } from '@app/core/format/sentence-case.pipe';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { TransferRequestService } from '@app/domain/payments/transfer.request.service';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { moneyText } from '@app/core/format/amount';
import { messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { onSearch } from '@app/core/lists/on.search';
import { pageToRefill } from '@app/core/lists/paged.list';
import { getUserProfileData } from '@app/core/session/session.selector';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioTableComponent } from '@brio/table.component';

/**
 * Created by hand because the class calls transform itself, outside a template.
 */
const sentenceCase = new SentenceCasePipe();

/** The client's open wallet requests. Those that add money can be continued by opening them. */
@Component({
  selector: 'v-pending-request',
  imports: [
    BrioAmountComponent,
    BrioColumnDirective,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioTableComponent,
    FormatTimePipe,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col gap-4 px-gutter py-5' },
  template: `
    <br-table
      label="Pending requests"
      [rows]="walletRequest()"
      [loading]="loading()"
      [failed]="failure()"
      [filtered]="!!searchQuery()"
      (retry)="load()"
      (clearFilters)="searchQuery.set('')"
      [canOpen]="canContinue"
      (opened)="selectRequest($event)"
    >
      <br-input
        tableTools
        class="mb-3 w-72 max-md:w-full"
        hideLabel
        label="Search requests"
        type="search"
        placeholder="Search requests"
        [(value)]="searchQuery"
      />
      <ng-template brColumn="Details" phone="title" [of]="walletRequest()" let-row>
        @let name = nameOf(row);
        <span class="block truncate font-bold">{{ name.title }}</span>
        <span class="block truncate text-sm text-ink-soft">{{ name.note }}</span>
      </ng-template>
      <ng-template brColumn="Type" [of]="walletRequest()" let-row>{{ requestType(row.type) }}</ng-template>
      <ng-template brColumn="Requested" phone="hidden" [of]="walletRequest()" let-row>
        <span class="text-ink-soft">{{ row.createdAt | formatTime: 'day' }}</span>
      </ng-template>
      <ng-template brColumn="Amount" align="amount" [of]="walletRequest()" let-row>
        <br-amount [text]="moneyText('', row.amount)" [code]="row.currency?.currencyName" />
      </ng-template>
    </br-table>
    @if (total() > 5) {
      <br-pagination
        label="Pages of requests"
        [page]="page()"
        [pageSize]="pageSize()"
        [pageSizes]="pageSizes"
        [total]="total()"
        (pageChange)="showPage($event)"
        (pageSizeChange)="pageSize.set($event); showPage(1)"
      />
    }
  `,
})
export class PendingRequestComponent implements OnInit {
  /**
   * Setting this does not load anything. The template therefore calls showPage(1) right after it,
   * which also avoids staying on a page that the new size no longer has.
   */
  readonly pageSize = model(5);

  private readonly wallets = inject(WalletService);
  private readonly requests = inject(TransferRequestService);
  private readonly panels = inject(WalletModalService);
  private readonly toaster = inject(ToasterService);
  private readonly loader = inject(LoaderService);
  private readonly user = inject(Store).selectSignal(getUserProfileData);
  /**
   * Read once when the component is created, so a permission granted later is not noticed by this
   * instance.
   */
  private readonly canAddFunds = inject(AppDataService).checkIfPermissionExist(CorePermission.addFunds);
  private readonly hasLeftPage = watchPageLeave();
  private readonly opening = oneAtATime();

  /**
   * Undefined until a first load has ended, and an empty array after a failed one.
   */
  protected readonly walletRequest = signal<TransferRequest[] | undefined>(undefined);
  protected readonly total = signal(0);
  protected readonly page = signal(1);
  protected readonly pageSizes = [5, 10, 25].map((value) => ({ value }));
  protected readonly searchQuery = signal('');
  protected readonly loading = signal(false);
  protected readonly failure = signal('');
  protected readonly moneyText = moneyText;
  /**
   * The number of the newest load. A load whose own number is lower has been overtaken and must
   * leave the list, the failure and the loading state alone.
   */
  private latestLoad = 0;

  constructor() {
    onSearch(this.searchQuery, (text) => {
      // Searches from three characters, not counting spaces at the ends, and restores the full
      // list once the field is empty. "ab" and three spaces load nothing, while "abc" loads page
      // 1, as the current page may not exist among the matches.
      if (text.trim().length >= 3 || !text) this.showPage(1);
    });
    onMoneyMoved(() => void this.load());
  }

  ngOnInit(): void {
    void this.load();
  }

  protected showPage(page: number): void {
    // The page has to be set first, because load() reads it from the signal before its first
    // await.
    this.page.set(page);
    void this.load();
  }

  async load(): Promise<void> {
    const loadNumber = ++this.latestLoad;
    const query = {
      customPageSize: this.pageSize(),
      page: this.page(),
      listAll: false,
      searchQuery: this.searchQuery(),
    };
    this.loading.set(true);
    this.loader.setBusy();
    try {
      // The previous rows stay in place during the request, as nothing clears them beforehand.
      const { request } = await this.wallets.getPendingRequest(query);
      if (loadNumber !== this.latestLoad) return;
      const items = [...request.items];
      const list = { items, total: request.metadata.total, pageNumber: this.page(), pageSize: this.pageSize() };
      const lastPage = pageToRefill(list);
      // When the last row of the last page is gone, this moves to a page that still has rows: page
      // 2 with no items, a total of 5 and a page size of 5 leads to page 1. Returning before the
      // signals are set keeps the old rows instead of flashing an empty table.
      if (lastPage) return this.showPage(lastPage);
      this.walletRequest.set(items);
      this.total.set(request.metadata.total);
      this.failure.set('');
    } catch (failure) {
      // An overtaken load that fails must not replace the newer result with an error.
      if (loadNumber !== this.latestLoad) return;
      this.walletRequest.set([]);
      this.failure.set(messageOf(failure));
    } finally {
      // After a move to another page the newer load has already raised the number, so loading
      // stays true until that one ends.
      if (loadNumber === this.latestLoad) this.loading.set(false);
      // Runs for overtaken loads too, so that each setBusy() is paired with one unsetBusy().
      this.loader.unsetBusy();
    }
  }

  protected nameOf(request: TransferRequest) {
    const party = partyOf(request, this.user()?.company?.id);
    return movementName({ party, kind: this.requestType(request.type), reference: request.reference });
  }

  protected requestType(type = ''): string {
    // Turns "card_to_wallet" into "card to wallet" before the casing is applied. A request without
    // a type gives the pipe an empty text.
    return sentenceCase.transform(type.replaceAll('_', ' '));
  }

  /** Whether the user can continue the request: it has to add money, and they need the permission to do so. */
  protected readonly canContinue = ({ type }: TransferRequest): boolean => {
    // A card top-up also needs the company's own setting. While the profile is not loaded that
    // setting counts as off, so the row can't be opened.
    if (type === 'card_to_wallet') return this.canAddFunds && !!this.user()?.companySettings?.allowTopupViaCard;
    return type === 'account_to_wallet' && this.canAddFunds;
  };

  protected async selectRequest(request: TransferRequest): Promise<void> {
    const { id, walletId } = request;
    await this.opening.run(async () => {
      // Failures are caught inside the run, so a failed wallet or request call ends as a toast and
      // no panel opens.
      try {
        // The request may have been paid since the list was loaded.
        const [{ result: activeWallet }, current] = await Promise.all([
          firstValueFrom(this.wallets.getWalletById(`${walletId}`)),
          firstValueFrom(this.requests.getRequestById(id!)),
        ]);
        // Both calls take time, and a panel must not appear over a page the user has gone to
        // meanwhile.
        if (this.hasLeftPage()) return;
        // The fetched fields come last and so win over those of the row. A row listed as
        // "requested" that has since become "completed" reaches the panel as completed.
        this.panels.addMoney({ activeWallet, previousRequest: { ...request, ...current.request } });
        // Reloads however the panel was closed, as the request may have been changed in it.
        this.panels.bsModalRef?.closed.subscribe(() => void this.load());
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }
}
