/*
 * Lists the documents of a client or of one shareholder, opens a document's options and switches
 * the client's verification. The user and shareholder IDs form `subject`: when it changes, the
 * list is cleared and loaded again, and late results for an earlier subject are dropped. Loaded
 * documents and changes from the options dialog both pass through `show`, which keeps the list and
 * the store in step. The verification takes its own path: a question if it is withdrawn, a check
 * against the current record, the request, and a merge into the latest known client.
 */
import {
  Component,
  DestroyRef,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  signal,
  untracked,
} from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { mergeChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId, removeById, replaceById } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import { onceOnly } from '@app/core/requests/once.only';
import type { Seen } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { UserRecord } from '@app/core/session/user.record';
import type { KycDocument } from '@app/domain/documents/document';
import { DocumentService } from '@app/domain/documents/document.service';
import { SetDocumentTypes, SetDocuments } from '@app/domain/documents/documents.action';
import { getDocumentsState } from '@app/domain/documents/documents.state';
import { UpdateUser } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { BrioTableComponent } from '@brio/table.component';
import { clientUpdater } from '../client.updater';
import {
  declaredCompany,
  clientFinder,
  staleClientCheck,
  declaredPerson,
  rejectionCheck,
  accessValues,
} from '../stale.client.check';
import { EditPanelComponent } from '../edit-panel.component';
import { confirmationPrompt, unverifyQuestion } from '../confirmation.prompt';
import { DocumentOptionsModalComponent } from './document-options-modal.component';
import { statusOf, verificationMessage } from './document.status';

/** The documents of a client or a shareholder, with their review status. */
@Component({
  selector: 'app-admin-user-kyc',
  imports: [
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioStateComponent,
    BrioSwitchComponent,
    BrioTableComponent,
    EditPanelComponent,
    FormatDatePipe,
  ],
  host: { class: 'block text-control' },
  template: `
    <app-edit-panel [heading]="shareholderId() ? 'Documents' : 'KYC documents'">
      <br-icon-button editTools size="sm" icon="refresh" label="Refresh the documents" (onClick)="load()" />
      @if (!shareholderId()) {
        <div class="flex min-h-row items-center border-b border-line py-2">
          <br-switch
            showState
            label="Company and owner are verified"
            [checked]="!!user().company?.isKYBDone"
            [disabled]="!allowEdit()"
            [busy]="switching.busy()"
            (checkedChange)="toggleKYCStatus($event)"
          />
        </div>
      }
      <br-table
        label="Documents"
        [rows]="documents()"
        [filtered]="false"
        [loading]="loading()"
        [failed]="failure()"
        [placeholderRows]="4"
        [canOpen]="canOpen"
        (retry)="load()"
        (opened)="showDocumentOptions($event)"
      >
        <ng-template brColumn="Document" phone="title" [of]="documents()" let-row>
          <b>{{ row.documentType?.title ?? 'Document' }}</b>
          @if (row.preApproved) {
            <span class="br-badge br-badge-info ml-2">Pre-approved</span>
          }
        </ng-template>
        <ng-template brColumn="Country" phone="hidden" [of]="documents()" let-row>{{ row.country || '-' }}</ng-template>
        <ng-template brColumn="Uploaded" phone="note" [of]="documents()" let-row>{{
          row.createdAt | formatDate
        }}</ng-template>
        <ng-template brColumn="Status" phone="end" [of]="documents()" let-row>
          @let status = statusOf(row);
          <span class="br-badge" [class]="status.badgeClass">{{ status.name }}</span>
        </ng-template>
        <br-state
          whenEmpty
          heading="No documents here"
          text="Documents from the new onboarding are in the client’s review, under “Onboarding”."
        />
      </br-table>
    </app-edit-panel>
  `,
})
export class AdminUserKycComponent {
  readonly user = input.required<UserRecord>();
  /** If set, this shareholder's documents are shown instead of the client's own. */
  readonly shareholderId = input<number | string | null>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
  readonly allowViewAndUpload = input(false, { transform: booleanAttribute });

  private readonly admin = inject(AdminService);
  private readonly service = inject(DocumentService);
  private readonly session = inject(AuthenticatorService);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(PanelService);
  private readonly store = inject(Store);
  private readonly destroyRef = inject(DestroyRef);
  private readonly updateClient = clientUpdater();
  private readonly recheck = staleClientCheck();
  private readonly findClient = clientFinder();
  private readonly checkRejection = rejectionCheck();
  private readonly inTurn = inTurn();
  private readonly verifying = onceOnly();
  private readonly confirm = confirmationPrompt();
  private readonly documentTypes = this.store.selectSignal(getDocumentsState);
  /**
   * Drives the busy state of the switch for the whole change, including any wait for its turn,
   * whereas `verifying` wraps only the check and the request.
   */
  protected readonly switching = oneAtATime();
  protected readonly statusOf = statusOf;
  protected readonly canOpen = () => this.allowViewAndUpload();

  /** Documents of the current client or shareholder; `null` until they have loaded. */
  protected readonly documents = signal<readonly KycDocument[] | null>(null);
  protected readonly loading = signal(false);
  protected readonly failure = signal('');
  /**
   * A string, so that a new `user` object with the same ID gives an equal value and causes no
   * reload. User 7 yields `7/`, and shareholder 3 of that user `7/3`.
   */
  private readonly subject = computed(() => `${this.user().id}/${this.shareholderId() ?? ''}`);

  constructor() {
    effect(() => {
      // Read only to make it the effect's one dependency.
      this.subject();
      // `load` reads `user` and `shareholderId` before its first wait. Without `untracked` the
      // effect would depend on them directly and reload on each new `user` object, for instance
      // after a saved verification.
      untracked(() => {
        // Clears the list first, so that the previous client's documents don't stand under the new
        // one while loading.
        this.documents.set(null);
        void this.load();
      });
    });
  }

  protected async load(): Promise<void> {
    // Kept for comparison after the wait. If the answer for `7/` arrives once `7/3` is shown, it
    // changes neither the documents nor the failure nor the loading state.
    const [subject, id, shareholder] = [this.subject(), `${this.user().id}`, this.shareholderId()];
    this.loading.set(true);
    this.failure.set('');
    try {
      const parts = { documents: true, accounts: false, wallets: false };
      const { documents = [] } = await firstValueFrom<{ documents?: KycDocument[] }>(
        shareholder ? this.service.getShareholderDocument(id, shareholder) : this.admin.getUserDetails(id, parts),
      );
      // A client's details can include documents of its shareholders. They carry a `shareholderId`
      // and are left out of the client's own list.
      if (subject === this.subject())
        this.show(shareholder ? documents : documents.filter((document) => !document.shareholderId));
    } catch (failure) {
      if (subject === this.subject()) this.failure.set(messageOf(failure));
    } finally {
      // An outdated request must not end the loading state of the one that replaced it.
      if (subject === this.subject()) this.loading.set(false);
    }
  }

  /** Also puts the client's own documents into the store, where other screens read them. */
  private show(documents: readonly KycDocument[]): void {
    this.documents.set(documents);
    // A shareholder's documents stay out of the store, where they would replace the client's own.
    // The copy turns the readonly list into the mutable array that the action gets.
    if (!this.shareholderId()) this.store.dispatch(SetDocuments([...documents]));
  }

  protected async toggleKYCStatus(isVerified: boolean): Promise<void> {
    // Kept from before the question, so the later check compares with the client the user decided
    // on, even if `user` has changed since.
    const client = this.user();
    // Only withdrawing asks; when verifying, `||` skips the question.
    const isConfirmed = isVerified || (await this.confirm(unverifyQuestion(client)));
    if (isConfirmed) await this.switching.run(() => this.setKYCStatus(client, isVerified));
  }

  private async setKYCStatus(client: UserRecord, isVerified: boolean): Promise<void> {
    const { onboardingData } = client;
    const isLastStep = onboardingData?.onboardingState === 'document_verification';
    // Verifying completes the onboarding only from its last step: `document_verification` becomes
    // `complete`, and other states stay as they are. Withdrawing leaves the state alone, so a
    // completed onboarding remains `complete`.
    const onboardingState = isVerified && isLastStep ? 'complete' : onboardingData?.onboardingState;
    // The back end expects these two flags as strings.
    const flag = `${isVerified}` as unknown as boolean;
    // The values on which the decision rests. They serve twice: to notice that the client has
    // changed since it was shown, and to recognise a client that already has the wanted state.
    const dependsOn = (record: UserRecord) => [
      ...[...accessValues(record), record.onboardingData?.onboardingState],
      ...[...declaredPerson(record), ...declaredCompany(record)],
    ];
    // The client as it should be afterwards, with real booleans where the request carries strings.
    // It is both the state to look for and the source of the final merge.
    const changed: UserRecord = {
      ...client,
      company: { ...client.company!, isKYBDone: isVerified },
      profile: { ...client.profile, isKYCDone: isVerified },
      onboardingData: { ...onboardingData, onboardingState },
    };
    try {
      // Uses the client as the key, so that this change waits for other work queued here under the
      // same client.
      await this.inTurn(['client', client.id], () =>
        this.verifying.run<unknown, Seen<number>>({
          record: ['client', client.id],
          check: async () => {
            // Applies to verifying only. If it throws, neither the recheck nor the request
            // follows.
            if (isVerified) await this.checkRejection(client);
            return this.recheck(client, dependsOn);
          },
          // Sends the two flags, and the onboarding state only if it changes, instead of the whole
          // record held here.
          send: (id) =>
            firstValueFrom(
              this.session.updateUserDetails({
                id,
                company: { isKYBDone: flag } as UserRecord['company'],
                profile: { isKYCDone: flag },
                ...(onboardingState !== onboardingData?.onboardingState && { onboardingData: { onboardingState } }),
              }),
            ),
          resultIfDoneByAnyone: () => this.findClient(changed, dependsOn),
        }),
      );
      // Another block of the record may have been saved in the meantime.
      const latest = isSameId(this.user().id, client.id) ? this.user() : client;
      // Applies only the difference between `client` and `changed` to the latest record: an
      // address saved in the meantime stays, while the flags and the onboarding state are taken
      // over. If another client is on screen by now, the base is the one from the start, so two
      // clients are never mixed.
      const saved = mergeChanges(latest, client, changed);
      this.updateClient(client, saved);
      this.store.dispatch(UpdateUser(saved));
      this.toaster.success(verificationMessage(isVerified));
    } catch (failure) {
      // The local record is updated only after success, so `checked` still gets the earlier value
      // here.
      this.toaster.error(messageOf(failure));
    }
  }

  protected async showDocumentOptions(activeDocument: KycDocument): Promise<void> {
    const subject = this.subject();
    await this.loadTypes();
    // While the types were loading, the user may have left or moved on to another subject; the
    // dialog would then open over the wrong screen.
    if (this.destroyRef.destroyed || subject !== this.subject()) return;
    const { category } = activeDocument.documentType ?? {};
    // The dialog reports back later, possibly after the subject has changed. Its update is then
    // dropped instead of being applied to someone else's list.
    const updateDocuments = (update: (current: readonly KycDocument[]) => KycDocument[]) => {
      if (subject === this.subject()) this.show(update(this.documents() ?? []));
    };
    this.panels.open(async () => DocumentOptionsModalComponent, {
      inputs: {
        user: this.user(),
        activeDocument,
        types: this.documentTypes().documentTypes.filter((type) => type.category === category),
        allowEdit: this.allowEdit(),
      },
      outputs: {
        changed: (document) => updateDocuments((documents) => replaceById(documents, document)),
        deleted: ({ id }) => updateDocuments((documents) => removeById(documents, id)),
      },
    });
  }

  private async loadTypes(): Promise<void> {
    // Types already in the store are reused, so they are requested only while the store has none.
    if (this.documentTypes().documentTypes.length) return;
    // A failure doesn't keep the dialog from opening: it gets an empty list of types, and the next
    // document opened tries again.
    const response = await firstValueFrom(this.service.getDocumentTypes()).catch(() => undefined);
    if (response) this.store.dispatch(SetDocumentTypes(response.documentTypes));
  }
}
