/*
 * Holds the state and actions that the document blocks share, leaving to subclasses which
 * documents belong, which categories are expected and who owns them. The documents input feeds a
 * local list, from which the categories and the warning are computed. A picked file goes from
 * processFile to upload, which stores it, saves it as a new or replaced document and then updates
 * both the store and the local list. What the file is for is recorded in uploads at the start, so
 * a failed upload can be retried under the same terms.
 */
import {
  Directive,
  Injector,
  afterNextRender,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { DocumentService } from '@app/domain/documents/document.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { FileUpload, UploadService } from '@app/domain/documents/upload.service';
import { messageOf } from '@app/core/requests/failure';
import { replaceById } from '@app/core/lists/by.id';
import { AddDocument, SetDocumentTypes, UpdateDocument } from '@app/domain/documents/documents.action';
import type { DocumentType, KycDocument } from '@app/domain/documents/document';
import { getUserProfileData, isAdminUser } from '@app/core/session/session.selector';
import { BrioFileDropComponent } from '@brio/file-drop.component';
import type { IconName } from '@brio/icon-names';
import type { BrioMenuEntry } from '@brio/menu.component';
import { Id, KycAccess, KycRequests } from '@app/domain/documents/kyc.requests';
import { getDocumentTypes } from '@app/domain/documents/documents.selector';

/** What a file is for, fixed when it's picked. Later selections don't change it. */
interface Purpose {
  type: Id;
  documentToReplace: KycDocument | null;
  access: KycAccess;
}

/**
 * How a document's status is presented: its wording, badge class, icon and text colour.
 */
interface StatusDisplay {
  text: string;
  badge: string;
  icon: IconName;
  tone: string;
}

const approved: StatusDisplay = {
  text: 'Approved',
  badge: 'br-badge-success',
  icon: 'check_circle-fill',
  tone: 'text-success',
};
const otherStatuses: Record<string, StatusDisplay> = {
  pending: { text: 'Approval Pending', badge: 'br-badge-warning', icon: 'warning-fill', tone: 'text-warning' },
  disapproved: { text: 'Rejected', badge: 'br-badge-error', icon: 'error-fill', tone: 'text-error' },
};

/**
 * The shared base of the document blocks for companies and shareholders. It lists documents by category, and opens, replaces and
 * adds them. The viewer is an operator, a signed-in client, or a visitor whose link has a `token`.
 */
@Directive()
export abstract class KycBlock {
  readonly isUserLoggedIn = input(false, { transform: booleanAttribute });
  readonly token = input<string | null>();
  /** `null` or `undefined` until the documents have loaded. */
  readonly documents = input<readonly KycDocument[] | null>();
  /**
   * Only the name, the first element of an entry, is used here.
   */
  readonly countryCodes = input<readonly (readonly [name: string, ...rest: unknown[]])[]>([]);
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /** Whether the documents are the viewer's own. */
  readonly isPersonalMode = input(false, { transform: booleanAttribute });

  /** The document whose file the next upload replaces. */
  readonly documentToReplace = signal<KycDocument | null>(null);
  /**
   * Can be updated locally after an upload, but starts over from the input whenever documents
   * changes.
   */
  protected readonly list = linkedSignal(() => this.documents());
  /**
   * Keyed by the upload object itself. Changes are made on a new Map, since a signal ignores an
   * update that returns the same reference. Failed uploads stay in it until they are retried with
   * success or removed.
   */
  protected readonly uploads = signal<ReadonlyMap<FileUpload, Purpose>>(new Map());
  protected readonly uploadingFiles = computed(() => [...this.uploads().keys()]);

  private readonly store = inject(Store);
  private readonly injector = inject(Injector);
  private readonly service = inject(DocumentService);
  private readonly requests = inject(KycRequests);
  private readonly uploader = inject(UploadService);
  private readonly loader = inject(LoaderService);
  private readonly tabs = inject(NewTab);
  private readonly toaster = inject(ToasterService);
  /**
   * Undefined while the template shows no file drop.
   */
  private readonly fileDrop = viewChild(BrioFileDropComponent);
  private readonly profile = this.store.selectSignal(getUserProfileData);
  private readonly isOperator = this.store.selectSignal(isAdminUser);

  protected readonly documentTypes = this.store.selectSignal(getDocumentTypes);
  private readonly typesRequest = signal<'loading' | 'failed' | 'done'>('done');
  /**
   * Types already in the store outrank the state of the request, so a failed request doesn't
   * matter once there are types to offer.
   */
  protected readonly typesState = computed(() => (this.documentTypes().length ? 'done' : this.typesRequest()));
  private readonly selectedType = signal<Id | null>(null);
  /**
   * Falls back to the first type until one is picked, and is undefined while there are no types.
   */
  readonly activeDocumentType = computed(() => this.selectedType() ?? this.documentTypes()[0]?.id);
  /**
   * The profile's country counts only if countryCodes has exactly that name. With 'Kenya' in both
   * the result is 'Kenya'; with an empty list it's '-'.
   */
  readonly selectedCountry = computed(() => {
    const country = this.profile()?.company?.country;
    return this.countryCodes().find(([name]) => name === country)?.[0] ?? '-';
  });
  /**
   * Gathers what KycRequests needs to know about the viewer and owner. An upload keeps the value
   * it had when the file was picked, while download reads the current one.
   */
  private readonly access = computed((): KycAccess => ({
    isUserLoggedIn: this.isUserLoggedIn(),
    isAdmin: this.isAdmin(),
    token: this.token() ?? '',
    country: this.selectedCountry(),
    shareholderId: this.ownerId(),
  }));

  /**
   * Wider than canAdd: a signed-in operator may replace a document but not add one.
   */
  protected readonly canReplace = computed(() => this.isUserLoggedIn() || !!this.token());
  /** New documents are filed under the signed-in user, which would be wrong for an operator. */
  protected readonly canAdd = computed(() =>
    this.isUserLoggedIn() ? !this.isAdmin() && !this.isOperator() : !!this.token(),
  );
  /**
   * A replacement needs no selected type, whereas a new document needs both the right to add and a
   * type.
   */
  protected readonly acceptsFile = computed(
    () => !!this.documentToReplace() || (this.canAdd() && !!this.activeDocumentType()),
  );

  protected readonly ownDocuments = computed(() =>
    (this.list() ?? []).filter((document) => this.belongsHere(document)),
  );
  /**
   * Expected categories come first, in the order of the types, even without documents. Categories
   * of existing documents follow, so that none of the documents is hidden. The Set drops repeats
   * and keeps the first position.
   */
  protected readonly categories = computed(() => {
    const usedCategories = this.ownDocuments().map(({ documentType }) => documentType?.category);
    const offeredCategories = this.documentTypes().map(({ category }) => category);
    return [...new Set([...offeredCategories.filter((category) => this.expects(category)), ...usedCategories])];
  });
  /**
   * A type without a title is shown by its ID.
   */
  protected readonly options = computed(() =>
    this.documentTypes().map(({ id, title, category }) => ({ value: id, name: title ?? `${id}`, detail: category })),
  );
  /** False if nothing has been submitted, as the categories then show what's missing. */
  readonly showKYCWarning = computed(() => {
    // Counts approved kinds rather than documents: two approved certificates and a passport make
    // two kinds, which is below three and gives a warning. Kinds that the block doesn't expect are
    // left out.
    const approved = this.ownDocuments().filter(({ status }) => status === 'approved');
    const kinds = new Set(approved.map(({ documentType }) => documentType?.category));
    return !!this.ownDocuments().length && [...kinds].filter((kind) => this.expects(kind)).length < this.requiredKinds;
  });
  protected readonly warning = computed(() => {
    // Joins the names as in 'a, b and c'. An empty list gives an empty text, which also drops the
    // 'Still missing' sentence.
    const missingText = new Intl.ListFormat('en-GB').format(this.missingDocuments());
    return `${this.requiredKinds === 2 ? 'Two' : 'Three'} kinds of document must be approved.${missingText && ` Still missing: ${missingText}.`}`;
  });

  /**
   * Reads only the store, as inputs aren't bound yet at this point. Blocks created once the types
   * are in the store send no request.
   */
  constructor() {
    if (!this.documentTypes().length) this.loadDocumentTypes();
  }

  /** How many kinds of documents must be approved. */
  protected readonly requiredKinds: 2 | 3 = 3;

  /** Whether a document belongs in this block. */
  protected abstract belongsHere(document: KycDocument): boolean;
  /** Whether a category is listed even without documents. */
  protected abstract expects(category?: string): boolean;
  /** Names of the documents still to be submitted. */
  protected abstract missingDocuments(): string[];
  /** Whether the block adds new documents to its list itself, because its host doesn't. */
  protected abstract listsNewDocuments(): boolean;
  /** ID of the shareholder who owns these documents; `undefined` for company documents. */
  protected abstract ownerId(): Id | undefined;

  getDocumentTypesForCategory(category?: string): DocumentType[] {
    return this.documentTypes().filter((type) => type.category === category);
  }

  documentsFor(category?: string): KycDocument[] {
    return this.ownDocuments().filter(({ documentType }) => documentType?.category === category);
  }

  /**
   * Returns the documents themselves, not a boolean. Rejected ones are left out, so a category
   * with nothing else gives an empty array.
   */
  hasUserUploadedDocumentForCategory(category?: string): KycDocument[] {
    return this.documentsFor(category).filter(({ status }) => status === 'pending' || status === 'approved');
  }

  /** Whether a document of one of these types has been submitted. */
  hasRequiredDoc(typeIds: readonly Id[]): boolean {
    // Status plays no part, so a rejected document counts as submitted. Documents without a type
    // never match.
    return this.ownDocuments().some(({ documentType }) => !!documentType && typeIds.includes(documentType.id));
  }

  protected typeNamesIn(category?: string): string {
    return this.getDocumentTypesForCategory(category)
      .map(({ title }) => title)
      .join(', ');
  }

  protected actionsFor(document: KycDocument): BrioMenuEntry[] {
    return [
      { title: 'Open', icon: 'visibility', action: () => this.download(document) },
      { title: 'Replace', icon: 'upload', action: () => this.replace(document) },
    ];
  }

  status(status?: string): StatusDisplay {
    return otherStatuses[status ?? ''] ?? approved;
  }

  /**
   * May be called again after a failure: it goes back to 'loading', and success puts the types in
   * the store for all blocks to share.
   */
  loadDocumentTypes(): void {
    this.typesRequest.set('loading');
    this.service.getDocumentTypes().subscribe({
      next: ({ documentTypes }) => {
        this.typesRequest.set('done');
        this.store.dispatch(SetDocumentTypes(documentTypes));
      },
      error: () => this.typesRequest.set('failed'),
    });
  }

  /** The next file becomes a new document of this type. */
  initiateUpload(type: Id): void {
    // A replacement chosen earlier would otherwise take precedence over the new type in upload.
    this.documentToReplace.set(null);
    this.selectedType.set(type);
  }

  /** The next file replaces the one of this document. */
  replace(document: KycDocument): void {
    this.documentToReplace.set(document);
    // Setting documentToReplace can change acceptsFile and with it the view, so the file drop is
    // looked up after the next render. The injector is passed because this runs outside an
    // injection context.
    afterNextRender(() => this.fileDrop()?.openFilePicker(), { injector: this.injector });
  }

  /**
   * Takes only the first file. The check is repeated here so that a file can't start an upload the
   * viewer has no right to.
   */
  processFile([file]: readonly File[]): void {
    if (!this.acceptsFile()) return;
    const upload = this.uploader.prepare(file);
    // A snapshot of the signals: selecting another type or document during the upload leaves this
    // one unchanged.
    const purpose = {
      type: this.activeDocumentType(),
      documentToReplace: this.documentToReplace(),
      access: this.access(),
    };
    this.uploads.update((uploads) => new Map(uploads).set(upload, purpose));
    // Must come after the purpose is recorded. From here on, the next file is a new document
    // again.
    this.documentToReplace.set(null);
    // Not awaited, as upload reports its own failures and several uploads may run side by side.
    void this.upload(upload);
  }

  /**
   * Serves both the first attempt and a retry, so the upload must still be in uploads. The purpose
   * recorded there decides between adding and replacing.
   */
  async upload(upload: FileUpload): Promise<void> {
    const { type, documentToReplace, access } = this.uploads().get(upload)!;
    this.loader.setBusy();
    try {
      const key = await upload.send();
      // Without a key there's nothing to save, so this ends without a message; the finally block
      // still releases the loader.
      if (!key) return;
      const { document } = await firstValueFrom(
        documentToReplace
          ? this.requests.replace(key, documentToReplace, access)
          : this.requests.add(key, type, access),
      );
      // Reached only once the document is saved. If sending or saving fails, the upload stays
      // listed and can be tried again.
      this.removeUpload(upload);
      if (documentToReplace) this.updateDocument(document);
      else this.add(document);
    } catch (failure) {
      // Marks the upload itself as failed, next to the passing notice from the toaster.
      upload.fail(messageOf(failure));
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /**
   * Stops the upload before dropping it from the list. It also tidies up after a successful save.
   */
  removeUpload(upload: FileUpload): void {
    upload.stop();
    this.uploads.update((uploads) => new Map([...uploads].filter(([other]) => other !== upload)));
  }

  async download(document: KycDocument): Promise<void> {
    this.loader.setBusy();
    // The request is handed over as a function, so openFile decides when to send it.
    await this.tabs.openFile(() => firstValueFrom(this.requests.link(document, this.access())), {
      missing: 'This document has no file.',
    });
    this.loader.unsetBusy();
  }

  private add(document: KycDocument): void {
    this.store.dispatch(AddDocument(document));
    // Added locally only if the host doesn't pass the document back through the documents input,
    // as it could otherwise appear twice. A list that hasn't loaded starts as empty.
    if (this.listsNewDocuments()) this.list.update((list) => [...(list ?? []), document]);
    this.toaster.success('Document upload successful');
  }

  private updateDocument(document: KycDocument): void {
    this.store.dispatch(UpdateDocument(document));
    // A list that hasn't loaded stays null or undefined. Unlike add, this needs no check of
    // listsNewDocuments, as replacing by ID can't create a second entry.
    this.list.update((list) => list && replaceById(list, document));
    this.toaster.success('Document replaced successfully');
  }
}
