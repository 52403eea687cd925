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

export enum BeneficiaryEntityType {
  COMPANY = 'company',
  INDIVIDUAL = 'individual',
}

interface PageQuery {
  page: number;
  customPageSize: number;
}

const PAGE = 10;
const PURPOSE = 'Purpose of payment';

/** The recipient's name in quotation marks, for display. */
function nameOf(account: Recipient): string {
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
          [attr.aria-expanded]="!isClosed()"
          (click)="onToggleTest()"
        >
          Supporting documents
          <br-icon
            name="keyboard_arrow_down"
            class="text-ink-soft transition-transform duration-quick"
            [class.rotate-180]="!isClosed()"
          />
        </button>
      </div>
      @if (mayChange() && payment() && !isClosed()) {
        <br-button size="sm" variant="quiet" label="Add purpose" (onClick)="addPurpose()" />
      }
    </div>
    @if (!isClosed()) {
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
                [canFavour]="mayChange()"
                [label]="category.title"
                [list]="category.list"
                (opened)="download($event)"
                (favoured)="favouriteDocument($event.document, $event.isFavorite)"
              />
            </br-accordion-item>
          }
        </br-accordion>
      }
    }
  `,
})
export class TransactionSupportingDocumentList {
  readonly type = input.required<'transaction' | 'client' | 'beneficiary'>();
  readonly source = input<string>();
  readonly order = input<Order | null>();
  readonly request = input<TransferRequest | null>();
  readonly user = input<UserRecord | null>();
  /** Whether to include documents of earlier payments. */
  readonly showPrevious = input(false, { transform: booleanAttribute });
  /** Whether the operator may edit the payment that the documents belong to. */
  readonly mayChange = input(false, { transform: booleanAttribute });
  readonly isCollapse = input(false, { transform: booleanAttribute });
  readonly expandedView = output<boolean>();

  private readonly documents = inject(DocumentService);
  private readonly admin = inject(AdminService);
  private readonly loader = inject(LoaderService);
  private readonly tabs = inject(NewTab);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(PanelService);
  protected readonly level = headingLevel();
  protected readonly isClosed = linkedSignal(() => this.isCollapse());

  protected readonly payment = computed<Payment | null>(() => {
    const [order, request] = [this.order(), this.request()];
    const record = order ?? request;
    const userRecordId = record?.userRecordId ?? record?.userRecord?.id;
    return record ? { entity: order ? 'order' : 'request', reference: record.reference, userRecordId } : null;
  });
  /** Identifies the record whose documents are listed. All lists are emptied when it changes. */
  private readonly subject = computed(() =>
    [this.type(), this.order()?.id, this.request()?.id, this.user()?.id, this.source(), this.showPrevious()].join('/'),
  );
  protected readonly supportingDocuments = rowsOf<string, SupportingDocument>(
    () => (this.type() === 'beneficiary' ? null : this.subject()),
    (_, query) => this.whileBusy(() => this.documents.getSupportingDocuments(this.queryOf(query))),
    PAGE,
  );

  protected readonly beneficiaryReference = signal('');
  protected readonly beneficiaryName = signal('');
  /** Settles when the recipient's details have loaded. Favourites wait for it, as their request needs the reference. */
  private details: Promise<void> = Promise.resolve();

  protected readonly categories = [
    this.category('beneficiaryDocs', 'For this recipient', true, false),
    this.category('similarlyNamedBeneficiaryDocs', 'For recipients with a similar name', false, false),
    this.category('otherBeneficiaryDocs', 'For this recipient at other clients', true, true),
    this.category('otherSimilarlyNamedBeneficiaryDocs', 'For similar names at other clients', false, true),
    {
      name: 'favouriteDocuments',
      title: 'Favourites',
      isOpen: signal(false),
      list: new RowsPage<SupportingDocument>((query) =>
        this.whileBusy(async () => {
          await this.details;
          const reference = this.beneficiaryReference().slice(1, -1);
          return this.documents.getFavBeneficiaryDocuments({ ...query, listAll: false, reference });
        }),
      ),
    },
  ];

  constructor() {
    effect(() => {
      this.subject();
      untracked(() => this.type() === 'beneficiary' && this.begin());
    });
  }

  protected loadBeneficiaryDocuments(category: (typeof this.categories)[number], open: boolean): void {
    category.isOpen.set(open);
    if (open) void category.list.load();
  }

  protected addPurpose(): void {
    this.panels.open(() => lazy(import('./payment-purpose.component')).then((m) => m.PaymentPurposeComponent), {
      inputs: { payment: this.payment()! },
      outputs: { saved: () => void this.mainList().load() },
    });
  }

  protected async download({ source, url, userRecordId }: SupportingDocument): Promise<void> {
    const type = source === PURPOSE ? 'paymentPurpose' : 'supportingDocs';
    // The list can also contain documents of other clients.
    const owner = userRecordId ?? this.user()?.id ?? this.payment()?.userRecordId ?? null;
    this.loader.setBusy();
    await this.tabs.openFile(async () => (await firstValueFrom(this.documents.download(null, owner, url, type))).link, {
      missing: 'This document has no file.',
      failed: (failure) => connectionErrorOr(failure, 'Some error occurred while downloading'),
    });
    this.loader.unsetBusy();
  }

  /** The switch changes only after the back end has confirmed the change. */
  protected async favouriteDocument({ id }: SupportingDocument, isFavorite: boolean): Promise<void> {
    this.loader.setBusy();
    try {
      const { success } = await this.documents.favBeneficiaryDocuments(id, isFavorite);
      if (!success) throw new Error();
      for (const { list } of this.categories) list.change((one) => (one.id === id ? { ...one, isFavorite } : one));
    } catch {
      this.toaster.error('Oops! something went wrong, Please try again.');
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected onToggleTest(): void {
    this.isClosed.update((isClosed) => !isClosed);
    this.expandedView.emit(this.isClosed());
  }

  private mainList(): RowsPage<SupportingDocument> {
    return this.type() === 'beneficiary' ? this.categories[0].list : this.supportingDocuments;
  }

  private begin(): void {
    this.beneficiaryReference.set('');
    this.beneficiaryName.set('');
    this.details = this.loadBeneficiaryDetails();
    this.categories.forEach(({ isOpen, list }, index) => {
      isOpen.set(!index);
      list.empty(PAGE);
      if (!index) void list.load();
    });
  }

  private async loadBeneficiaryDetails(): Promise<void> {
    const [subject, request] = [this.subject(), this.request()];
    const accountId = request ? request.account?.id : recipientIdOf(this.order());
    if (!accountId) {
      const kind = request ? 'request' : 'order';
      return this.toaster.error(`We are sorry, but there is no beneficiary for this ${kind}.`);
    }
    this.loader.setBusy();
    try {
      const { account } = await firstValueFrom(this.admin.getBeneficiaryById(accountId));
      if (subject !== this.subject()) return;
      this.beneficiaryReference.set(account.reference ? `(${account.reference})` : '');
      this.beneficiaryName.set(nameOf(account));
    } catch {
      if (subject === this.subject()) this.toaster.error('Oops! something went wrong.');
    } finally {
      this.loader.unsetBusy();
    }
  }

  private queryOf(query: PageQuery): object {
    const showPrevious = this.showPrevious();
    const [record, payment] = [this.order() ?? this.request(), this.payment()];
    const page = { ...query, listAll: false, showPrevious };
    if (showPrevious)
      return { ...page, entityId: record?.id, userRecordId: payment?.userRecordId, entity: payment?.entity };
    const owner =
      this.type() === 'client'
        ? { userRecordId: this.user()?.id }
        : { reference: payment?.reference, userRecordId: payment?.userRecordId };
    return { ...page, ...owner, source: this.source() };
  }

  private category(name: string, title: string, isExactMatch: boolean, includeOtherCompany: boolean) {
    const list = new RowsPage<SupportingDocument>((query) =>
      this.whileBusy(() => {
        const entityReference = (this.request() ?? this.order())?.reference;
        const entityType = this.order() ? 'order' : 'request';
        const match = { entityReference, entityType, isExactMatch, includeOtherCompany };
        return this.documents.getBeneficiaryDocuments({ ...query, listAll: false, ...match });
      }),
    );
    return { name, title, isOpen: signal(false), list };
  }

  private async whileBusy<T>(ask: () => Promise<T>): Promise<T> {
    this.loader.setBusy();
    try {
      return await ask();
    } finally {
      this.loader.unsetBusy();
    }
  }
}
