import { Directive, booleanAttribute, computed, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { Store } from '@ngrx/store';
import { Observable, firstValueFrom } from 'rxjs';

import { DocumentService } from '@app/shared/services/document.service';
import { LoaderService } from '@app/shared/services/loader.service';
import { ToasterService } from '@app/shared/services/toaster.service';
import { FileUpload, UploadService } from '@app/shared/services/upload.service';
import { messageOf } from '@app/shared/utilities/failure';
import { replaceById } from '@app/store/by.id';
import { AddDocument, SetDocumentTypes, UpdateDocument } from '@app/store/config/config.action';
import type { DocumentType, KycDocument } from '@app/store/config/config.state';
import { getUserProfileData, isAdminUser } from '@app/store/index.selector';
import type { AppState } from '@app/store/index.state';
import { BrioFileDropComponent } from '@brio/file-drop.component';
import type { IconName } from '@brio/icon-names';
import type { BrioMenuEntry } from '@brio/menu.component';
import { environment } from '@env';

type Id = number | string;

/** Where an uploaded file goes; settled when it is picked, whatever is chosen afterwards. */
interface Purpose {
  replaces: boolean;
  save: (key: string) => Observable<{ document: KycDocument }>;
}

interface Look {
  text: string;
  badge: string;
  icon: IconName;
  tone: string;
}

const approved: Look = { text: 'Approved', badge: 'br-badge-success', icon: 'check_circle-fill', tone: 'text-success' };
const others: Record<string, Look> = {
  pending: { text: 'Approval Pending', badge: 'br-badge-warning', icon: 'warning-fill', tone: 'text-warning' },
  disapproved: { text: 'Rejected', badge: 'br-badge-error', icon: 'error-fill', tone: 'text-error' },
};

/**
 * What the documents of a company and those of a shareholder have in common: they are listed by category, opened,
 * replaced and added to. The viewer is an operator, a signed-in client, or one who came by a link with a `token`.
 */
@Directive()
export abstract class KycBlock {
  readonly isUserLoggedIn = input(false, { transform: booleanAttribute });
  readonly token = input<string | null>();
  /** Nothing until they have loaded. */
  readonly documents = input<readonly KycDocument[] | null>();
  readonly countryCodes = input<readonly (readonly [name: string, ...rest: unknown[]])[]>([]);
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /** The documents are the viewer's own. */
  readonly isPersonalMode = input(false, { transform: booleanAttribute });

  /** The document whose file the next upload replaces. */
  readonly replaced = signal<KycDocument | null>(null);
  protected readonly list = linkedSignal(() => this.documents());
  protected readonly uploads = signal<ReadonlyMap<FileUpload, Purpose>>(new Map());
  protected readonly sending = computed(() => [...this.uploads().keys()]);
  protected readonly typesState = signal<'loading' | 'failed' | 'ready'>('ready');

  private readonly store = inject<Store<AppState>>(Store);
  private readonly service = inject(DocumentService);
  private readonly uploader = inject(UploadService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly drop = viewChild(BrioFileDropComponent);
  private readonly profile = this.store.selectSignal(getUserProfileData);
  private readonly isOperator = this.store.selectSignal(isAdminUser);

  protected readonly documentTypes = this.store.selectSignal(({ config }) => config.documentTypes);
  private readonly chosenType = signal<Id | null>(null);
  readonly activeDocumentType = computed(() => this.chosenType() ?? this.documentTypes()[0]?.id);
  /** Goes with every upload. */
  readonly selectedCountry = computed(() => {
    const country = this.profile()?.company?.country;
    return this.countryCodes().find(([name]) => name === country)?.[0] ?? '-';
  });

  protected readonly canReplace = computed(() => this.isUserLoggedIn() || !!this.token());
  /** A signed-in person's new document is filed under that very person, which is wrong for an operator. */
  protected readonly canAdd = computed(() =>
    this.isUserLoggedIn() ? !this.isAdmin() && !this.isOperator() : !!this.token(),
  );

  protected readonly own = computed(() => (this.list() ?? []).filter((document) => this.concerns(document)));
  protected readonly categories = computed(() => {
    const used = this.own().map(({ documentType }) => documentType?.category);
    const offered = this.documentTypes().map(({ category }) => category);
    return [...new Set([...offered.filter((category) => this.expects(category)), ...used])];
  });
  protected readonly options = computed(() =>
    this.documentTypes().map(({ id, title, category }) => ({ value: id, name: title ?? `${id}`, detail: category })),
  );
  /** False while nothing was handed in; the categories then say what is missing. */
  readonly showKYCWarning = computed(() => {
    const approved = this.own().filter(({ status }) => status === 'approved');
    return !!this.own().length && new Set(approved.map(({ documentType }) => documentType?.category)).size < 3;
  });
  protected readonly warning = computed(() => {
    const missing = new Intl.ListFormat('en-GB').format(this.missing());
    return `Documents of three kinds must be approved.${missing && ` Still missing: ${missing}.`}`;
  });

  constructor() {
    if (!this.documentTypes().length) this.loadDocumentTypes();
  }

  /** Whether a document belongs into this block. */
  protected abstract concerns(document: KycDocument): boolean;
  /** Whether a category stands here also without documents. */
  protected abstract expects(category?: string): boolean;
  /** What still has to be handed in, in words. */
  protected abstract missing(): string[];
  /** Whether the block lists a new document by itself, where its host doesn't. */
  protected abstract listsNew(): boolean;
  /** Whose documents these are, where they are a shareholder's. */
  protected abstract owner(): Id | undefined;

  getDocumentTypesForCategory(category?: string): DocumentType[] {
    return this.documentTypes().filter((type) => type.category === category);
  }

  documentsFor(category?: string): KycDocument[] {
    return this.own().filter(({ documentType }) => documentType?.category === category);
  }

  hasUserUploadedDocumentForCategory(category?: string): KycDocument[] {
    return this.documentsFor(category).filter(({ status }) => status === 'pending' || status === 'approved');
  }

  /** Whether a document of one of these types was handed in. */
  hasRequiredDoc(typeIds: readonly Id[]): boolean {
    return this.own().some(({ documentType }) => !!documentType && typeIds.includes(documentType.id));
  }

  protected typesIn(category?: string): string {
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

  status(status?: string): Look {
    return others[status ?? ''] ?? approved;
  }

  loadDocumentTypes(): void {
    this.typesState.set('loading');
    this.service.getDocumentTypes().subscribe({
      next: ({ documentTypes }) => {
        this.typesState.set('ready');
        this.store.dispatch(SetDocumentTypes(documentTypes));
      },
      error: () => this.typesState.set('failed'),
    });
  }

  /** The next file becomes a new document of this type. */
  initiateUpload(type: Id): void {
    this.replaced.set(null);
    this.chosenType.set(type);
  }

  /** The next file takes the place of this document's. */
  replace(document: KycDocument): void {
    this.replaced.set(document);
    this.drop()?.choose();
  }

  processFile([file]: readonly File[]): void {
    const upload = this.uploader.take(file);
    const purpose = this.purpose();
    this.uploads.update((uploads) => new Map(uploads).set(upload, purpose));
    this.replaced.set(null);
    void this.upload(upload);
  }

  async upload(upload: FileUpload): Promise<void> {
    const { replaces, save } = this.uploads().get(upload)!;
    this.loader.setBusy();
    try {
      const key = await upload.send();
      if (!key) return;
      const { document } = await firstValueFrom(save(key));
      this.forget(upload);
      this.take(document, replaces);
    } catch (failure) {
      upload.fail(messageOf(failure));
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  forget(upload: FileUpload): void {
    upload.stop();
    this.uploads.update((uploads) => new Map([...uploads].filter(([other]) => other !== upload)));
  }

  async download(document: KycDocument): Promise<void> {
    this.loader.setBusy();
    try {
      const { link } = await firstValueFrom(this.linkTo(document));
      if (link) window.open(publicAddress(link), '_blank', 'noopener');
      else this.toaster.error('There is no file for this document.');
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  private linkTo(document: KycDocument): Observable<{ link: string | null }> {
    if (this.isAdmin()) return this.service.download(document, document['userRecordId']);
    return this.isUserLoggedIn()
      ? this.service.download(document, null)
      : this.service.downloadUsingLink(document, this.token() ?? '');
  }

  private purpose(): Purpose {
    const replaced = this.replaced();
    return { replaces: !!replaced, save: replaced ? this.replacing(replaced) : this.adding() };
  }

  private adding(): Purpose['save'] {
    const [type, country, owner, token] = [
      this.activeDocumentType(),
      this.selectedCountry(),
      this.owner(),
      this.token(),
    ];
    return this.isUserLoggedIn()
      ? (key) => this.service.save(key, type, country, owner)
      : (key) => this.service.saveWithoutLogin(key, type, token!, country, owner);
  }

  private replacing(document: KycDocument): Purpose['save'] {
    const [owner, token] = [this.owner(), this.token()];
    // The country of an operator says nothing about the client.
    const country = (this.isAdmin() && document['country']) || this.selectedCountry();
    return this.isUserLoggedIn()
      ? (key) => this.service.replace(document.id, key, country, owner)
      : (key) => this.service.replaceWithoutLogin(token!, document.id, key, country, owner);
  }

  private take(document: KycDocument, replaces: boolean): void {
    this.store.dispatch(replaces ? UpdateDocument(document) : AddDocument(document));
    if (replaces) this.list.update((list) => list && replaceById(list, document));
    else if (this.listsNew()) this.list.update((list) => [...(list ?? []), document]);
    this.toaster.success(replaces ? 'Document replaced successfully' : 'Document upload successful');
  }
}

/** Papers of the company register lie there for everyone, behind whatever address the back end gives. */
function publicAddress(link: string): string {
  const start = link.indexOf(environment.REGISTER_DOCUMENTS_HOST);
  return start < 0 ? link : `https://${link.slice(start)}`;
}
