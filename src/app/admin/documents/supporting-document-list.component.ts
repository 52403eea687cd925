/*
 * Lists supporting documents either as one flat list or, for type 'beneficiary', as five accordion
 * categories about the recipient. The inputs are joined into recordKey, which is the key of the
 * flat list and also triggers an effect that resets the categories and loads the recipient's name
 * and reference. Pages come from DocumentService through loaders wrapped in whileBusy, which pairs
 * the setBusy and unsetBusy calls around a request. Favourites depend on the recipient's
 * reference, so their loader first waits for the details. Work that outlives a change of record
 * compares the key from before the request with the current one.
 */
import {
  Component,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { RowsPage, rowsOf } from '@app/core/lists/rows.page';
import { connectionErrorOr } from '@app/core/requests/failure';
import type { UserRecord } from '@app/core/session/user.record';
import type { SupportingDocument } from '@app/domain/documents/document';
import { DocumentService } from '@app/domain/documents/document.service';
import { type Order, recipientIdOf } from '@app/domain/orders/order';
import { AdminService } from '@app/domain/people/admin.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioButtonComponent } from '@brio/button.component';
import { headingLevel } from '@brio/heading-level';
import { BrioIconComponent } from '@brio/icon.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { DocumentRowsComponent } from './document-rows.component';
import type { Payment } from './payment-purpose.component';

/**
 * Only COMPANY is compared in this component. A recipient with any other value, or none, is named
 * like an individual.
 */
export enum BeneficiaryEntityType {
  COMPANY = 'company',
  INDIVIDUAL = 'individual',
}

/**
 * The paging fields that a list hands to its loader. queryOf spreads them into the query under
 * these names, so renaming a field would change what DocumentService receives.
 */
interface PageQuery {
  page: number;
  customPageSize: number;
}

/**
 * Used for the flat list and again when the categories are emptied, so that both have the same
 * page length.
 */
const PAGE_SIZE = 10;
/**
 * Compared with the source of a document in download, so it has to match that text exactly,
 * including capitals.
 */
const PURPOSE_SOURCE = 'Purpose of payment';

/** The recipient's name in quotation marks, for display. */
function nameOf(account: Recipient): string {
  // Missing name parts become empty text, but the space between first and last name stays: first
  // name Ana without a last name gives "Ana " with a space before the closing quotation mark.
  const { beneficiaryEntityType, beneficiaryCompanyName, beneficiaryFirstName, beneficiaryLastName } = account;
  const isCompany = beneficiaryEntityType === BeneficiaryEntityType.COMPANY;
  return `"${isCompany ? (beneficiaryCompanyName ?? '') : `${beneficiaryFirstName ?? ''} ${beneficiaryLastName ?? ''}`}"`;
}

/** The documents that prove the purpose of payments: for an order or request, a client, or the recipient of a payment. */
@Component({
  selector: 'app-transaction-supporting-document-list',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioButtonComponent,
    BrioIconComponent,
    DocumentRowsComponent,
  ],
  host: { class: 'block' },
  template: `
    <div class="flex min-h-10 flex-wrap items-center gap-x-2 border-b border-line py-1">
      <div role="heading" class="mr-auto font-bold" [attr.aria-level]="level">
        <button
          type="button"
          class="flex items-center gap-1 rounded-md hover:text-brand"
          [attr.aria-expanded]="!isCollapsed()"
          (click)="onToggleTest()"
        >
          Supporting documents
          <br-icon
            name="keyboard_arrow_down"
            class="text-ink-soft transition-transform duration-quick"
            [class.rotate-180]="!isCollapsed()"
          />
        </button>
      </div>
      @if (canChange() && payment() && !isCollapsed()) {
        <br-button size="sm" variant="quiet" label="Add purpose" (onClick)="addPurpose()" />
      }
    </div>
    @if (!isCollapsed()) {
      @if (type() !== 'beneficiary') {
        <app-document-rows [list]="supportingDocuments" (opened)="download($event)" />
      } @else {
        @if (beneficiaryName()) {
          <p class="py-3 wrap-anywhere">{{ beneficiaryName() }} {{ beneficiaryReference() }}</p>
        }
        <br-accordion multi>
          @for (category of categories; track category.name) {
            <br-accordion-item
              [heading]="category.title"
              [open]="category.isOpen()"
              (openChange)="loadBeneficiaryDocuments(category, $event)"
            >
              <app-document-rows
                [canMarkFavourite]="canChange()"
                [label]="category.title"
                [list]="category.list"
                (opened)="download($event)"
                (favouriteChange)="favouriteDocument($event.document, $event.isFavorite)"
              />
            </br-accordion-item>
          }
        </br-accordion>
      }
    }
  `,
})
export class TransactionSupportingDocumentList {
  /**
   * Chooses the layout and, in queryOf, the filter: 'client' selects by the user's id,
   * 'transaction' by the reference of the payment.
   */
  readonly type = input.required<'transaction' | 'client' | 'beneficiary'>();
  /**
   * Sent as a filter only while showPrevious is off, but it's part of recordKey in either case.
   */
  readonly source = input<string>();
  readonly order = input<Order | null>();
  readonly request = input<TransferRequest | null>();
  /**
   * The client. Its id filters the list of type 'client' and is the second choice for the owner of
   * a downloaded document.
   */
  readonly user = input<UserRecord | null>();
  /** Whether to include documents of earlier payments. */
  readonly showPrevious = input(false, { transform: booleanAttribute });
  /** Whether the operator may edit the payment that the documents belong to. */
  readonly canChange = input(false, { transform: booleanAttribute });
  readonly isCollapse = input(false, { transform: booleanAttribute });
  readonly expandedView = output<boolean>();

  private readonly documents = inject(DocumentService);
  private readonly admin = inject(AdminService);
  private readonly loader = inject(LoaderService);
  private readonly tabs = inject(NewTab);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(PanelService);
  protected readonly level = headingLevel();
  /**
   * Starts with the value of the input and can be toggled locally. When the input changes, its new
   * value replaces what the user chose.
   */
  protected readonly isCollapsed = linkedSignal(() => this.isCollapse());

  /**
   * The order wins if both inputs are set. The result is null without an order or a request, which
   * also hides the button for adding a purpose.
   */
  protected readonly payment = computed<Payment | null>(() => {
    const [order, request] = [this.order(), this.request()];
    const record = order ?? request;
    // The client's id is taken from the record itself or, if it's missing there, from the nested
    // user record.
    const userRecordId = record?.userRecordId ?? record?.userRecord?.id;
    return record ? { entity: order ? 'order' : 'request', reference: record.reference, userRecordId } : null;
  });
  /** Identifies the record whose documents are listed. All lists are emptied when it changes. */
  private readonly recordKey = computed(() =>
    [this.type(), this.order()?.id, this.request()?.id, this.user()?.id, this.source(), this.showPrevious()].join('/'),
  );
  /**
   * The key is null for a beneficiary, whose documents are in the categories instead. For the
   * other types, a change of any input in recordKey gives a new key.
   */
  protected readonly supportingDocuments = rowsOf<string, SupportingDocument>(
    () => (this.type() === 'beneficiary' ? null : this.recordKey()),
    (_, query) => this.whileBusy(() => this.documents.getSupportingDocuments(this.queryOf(query))),
    PAGE_SIZE,
  );

  /**
   * Holds the reference in parentheses, ready for display, such as '(R-9)', or an empty text. The
   * favourites loader relies on this form when it cuts off the first and last character.
   */
  protected readonly beneficiaryReference = signal('');
  protected readonly beneficiaryName = signal('');
  /** Settles when the recipient's details have loaded. Favourites wait for it, as their request needs the reference. */
  private detailsLoaded: Promise<void> = Promise.resolve();

  /**
   * The order matters: loadBeneficiary opens and loads the entry at index 0, and mainList returns
   * it. The two flags of createCategory are isExactMatch and includeOtherCompany. Favourites are
   * built separately because they are selected by the recipient's reference, not by that of the
   * order or request.
   */
  protected readonly categories = [
    this.createCategory('beneficiaryDocs', 'For this recipient', true, false),
    this.createCategory('similarlyNamedBeneficiaryDocs', 'For recipients with a similar name', false, false),
    this.createCategory('otherBeneficiaryDocs', 'For this recipient at other clients', true, true),
    this.createCategory('otherSimilarlyNamedBeneficiaryDocs', 'For similar names at other clients', false, true),
    {
      name: 'favouriteDocuments',
      title: 'Favourites',
      isOpen: signal(false),
      list: new RowsPage<SupportingDocument>((query) =>
        this.whileBusy(async () => {
          // The field is read when a page is requested, so this is the promise of the latest
          // record. It also resolves after a failed details request, because that error is caught
          // in loadBeneficiaryDetails.
          await this.detailsLoaded;
          // Removes the parentheses: '(R-9)' becomes 'R-9', and an empty text stays empty.
          const reference = this.beneficiaryReference().slice(1, -1);
          return this.documents.getFavBeneficiaryDocuments({ ...query, listAll: false, reference });
        }),
      ),
    },
  ];

  constructor() {
    effect(() => {
      // Read only to make the effect depend on the key, so it runs at the start and after each
      // change of record.
      this.recordKey();
      // Loading reads further signals before its first await. Untracked, they don't become reasons
      // to run the effect again.
      untracked(() => this.type() === 'beneficiary' && this.loadBeneficiary());
    });
  }

  /**
   * The rows are requested when the category is opened, and load is called again on every later
   * opening. Closing only changes isOpen.
   */
  protected loadBeneficiaryDocuments(category: (typeof this.categories)[number], open: boolean): void {
    category.isOpen.set(open);
    if (open) void category.list.load();
  }

  /**
   * Must be called only while payment() has a value. The template ensures this by showing the
   * button under that condition.
   */
  protected addPurpose(): void {
    // The panel's component is imported when the panel is opened. The callback looks up the main
    // list at the time of saving, so it reloads the one that fits the type at that moment.
    this.panels.open(() => lazy(import('./payment-purpose.component')).then((m) => m.PaymentPurposeComponent), {
      inputs: { payment: this.payment()! },
      outputs: { saved: () => void this.mainList().load() },
    });
  }

  protected async download({ source, url, userRecordId }: SupportingDocument): Promise<void> {
    // The type tells the back end which kind of document to look up: 'paymentPurpose' for the one
    // source text above, 'supportingDocs' for any other source.
    const type = source === PURPOSE_SOURCE ? 'paymentPurpose' : 'supportingDocs';
    // The list can also contain documents of other clients.
    const ownerId = userRecordId ?? this.user()?.id ?? this.payment()?.userRecordId ?? null;
    this.loader.setBusy();
    await this.tabs.openFile(
      async () => (await firstValueFrom(this.documents.download(null, ownerId, url, type))).link,
      {
        missing: 'This document has no file.',
        failed: (failure) => connectionErrorOr(failure, 'Some error occurred while downloading'),
      },
    );
    this.loader.unsetBusy();
  }

  /** The switch changes only after the back end has confirmed the change. */
  protected async favouriteDocument({ id }: SupportingDocument, isFavorite: boolean): Promise<void> {
    this.loader.setBusy();
    try {
      const { success } = await this.documents.favBeneficiaryDocuments(id, isFavorite);
      // Leads a response without success into the same catch block as a failed request, so the
      // rows stay unchanged in both cases.
      if (!success) throw new Error();
      // One document can be in several categories, so the rows of every list are updated. Rows are
      // neither added nor removed: a newly marked document doesn't join the loaded favourites
      // here, and an unmarked one stays there with its switch off.
      for (const { list } of this.categories)
        list.updateRows((document) => (document.id === id ? { ...document, isFavorite } : document));
    } catch {
      this.toaster.error('Oops! something went wrong, Please try again.');
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected onToggleTest(): void {
    this.isCollapsed.update((isCollapsed) => !isCollapsed);
    this.expandedView.emit(this.isCollapsed());
  }

  private mainList(): RowsPage<SupportingDocument> {
    // The category is found by its position, the same one that loadBeneficiary opens.
    return this.type() === 'beneficiary' ? this.categories[0].list : this.supportingDocuments;
  }

  /**
   * Puts the whole accordion back to its initial state for a new record. Name and reference are
   * cleared first, so those of the previous recipient aren't shown while the new ones load.
   */
  private loadBeneficiary(): void {
    this.beneficiaryReference.set('');
    this.beneficiaryName.set('');
    // Set before any category can be loaded for the new record. Otherwise favourites could wait
    // for the previous recipient's details.
    this.detailsLoaded = this.loadBeneficiaryDetails();
    this.categories.forEach(({ isOpen, list }, index) => {
      // True for index 0 only, so the first category is open and the others are closed until the
      // user opens them.
      isOpen.set(!index);
      list.empty(PAGE_SIZE);
      if (!index) void list.load();
    });
  }

  private async loadBeneficiaryDetails(): Promise<void> {
    // Keeps the key from before the request. With type 'beneficiary' and request 5 it is
    // 'beneficiary//5///false'; if request 6 is shown when the response arrives, the keys differ
    // and the response is dropped.
    const [recordKey, request] = [this.recordKey(), this.request()];
    const accountId = request ? request.account?.id : recipientIdOf(this.order());
    // Without an id nothing is requested. Name and reference stay empty, and the returned promise
    // still resolves, so favourites don't wait forever.
    if (!accountId) {
      const kind = request ? 'request' : 'order';
      return this.toaster.error(`We are sorry, but there is no beneficiary for this ${kind}.`);
    }
    // Placed after the early return above, so that the unsetBusy call in the finally block has
    // exactly one counterpart.
    this.loader.setBusy();
    try {
      const { account } = await firstValueFrom(this.admin.getBeneficiaryById(accountId));
      // Returning here still runs the finally block, so a dropped response also ends the busy
      // state.
      if (recordKey !== this.recordKey()) return;
      this.beneficiaryReference.set(account.reference ? `(${account.reference})` : '');
      this.beneficiaryName.set(nameOf(account));
    } catch {
      // A failure that belongs to a record no longer shown isn't reported.
      if (recordKey === this.recordKey()) this.toaster.error('Oops! something went wrong.');
    } finally {
      this.loader.unsetBusy();
    }
  }

  /**
   * Builds the query of the flat list. For type 'client' with user 104 and showPrevious off, it
   * contains the paging fields, listAll and showPrevious as false, userRecordId 104 and the
   * source.
   */
  private queryOf(query: PageQuery): object {
    const showPrevious = this.showPrevious();
    const [record, payment] = [this.order() ?? this.request(), this.payment()];
    const page = { ...query, listAll: false, showPrevious };
    // Including earlier payments selects by the id and kind of the record instead of its
    // reference, and leaves out the source.
    if (showPrevious)
      return { ...page, entityId: record?.id, userRecordId: payment?.userRecordId, entity: payment?.entity };
    const ownerFilters =
      this.type() === 'client'
        ? { userRecordId: this.user()?.id }
        : { reference: payment?.reference, userRecordId: payment?.userRecordId };
    return { ...page, ...ownerFilters, source: this.source() };
  }

  /**
   * The inputs are read inside the loader, when a page is requested, not when the category is
   * created. That is why the categories can be created once as a field and serve every record
   * shown later.
   */
  private createCategory(name: string, title: string, isExactMatch: boolean, includeOtherCompany: boolean) {
    const list = new RowsPage<SupportingDocument>((query) =>
      this.whileBusy(() => {
        const entityReference = (this.request() ?? this.order())?.reference;
        const entityType = this.order() ? 'order' : 'request';
        const filters = { entityReference, entityType, isExactMatch, includeOtherCompany };
        return this.documents.getBeneficiaryDocuments({ ...query, listAll: false, ...filters });
      }),
    );
    return { name, title, isOpen: signal(false), list };
  }

  private async whileBusy<T>(load: () => Promise<T>): Promise<T> {
    this.loader.setBusy();
    try {
      // The await is needed: if the promise were returned directly, the finally block would end
      // the busy state before the request has finished.
      return await load();
    } finally {
      this.loader.unsetBusy();
    }
  }
}
