/*
 * Shows one KYC document in a panel and, where editing is allowed, lets operators retype,
 * pre-approve, approve, reject, revert or delete it. The shown copy is a writable signal seeded
 * from the input; responses and rereads replace it and are passed on through the outputs. A
 * decision goes from confirm() to the confirmation modal, whose callback rechecks the document,
 * sends the request with the code and applies the answer. If the recheck finds another version,
 * that version is shown and the panel stays open. Failures become toasts, except that a forbidden
 * request with a code is thrown back to the modal.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  Component,
  DestroyRef,
  OnInit,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { isForbidden, messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import { onceOnly } from '@app/core/requests/once.only';
import type { Seen } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import type { DocumentType, EDocumentStatus, KycDocument } from '@app/domain/documents/document';
import { DocumentService } from '@app/domain/documents/document.service';
import { registerAddress } from '@app/domain/documents/register.address';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioNeededComponent } from '@brio/needed.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { OperatorDepartment } from '../../../onboarding/profile/review/operator.department';
import { clientUpdater } from '../client.updater';
import { DeleteDocumentModalComponent } from './delete-document-modal.component';
import { documentReader, staleDocumentCheck } from './stale.document.check';
import { statusOf, statuses, verificationMessage } from './document.status';
import { DocumentVerificationService, type FraudAnalysis, analysisOf } from './document-verification.service';

type Status = keyof typeof statuses;

/** One of a client's documents: its fraud analysis, and its review by operators. */
@Component({
  selector: 'app-document-options-modal',
  imports: [
    BrioButtonComponent,
    BrioNeededComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioSkeletonComponent,
    EnumFormatterPipe,
    FormatDatePipe,
  ],
  template: `
    <br-panel [heading]="document().documentType?.title ?? 'Document'" [busy]="saving.busy()">
      @let status = statusOf(document());
      <span panelStatus class="br-badge" [class]="status.badgeClass">{{ status.name }}</span>
      <dl class="text-control">
        <div class="flex min-h-row items-center justify-between border-b border-line">
          <dt>Uploaded</dt>
          <dd>{{ document().createdAt | formatDate }}</dd>
        </div>
        <div class="flex min-h-row items-center justify-between border-b border-line">
          <dt>Country</dt>
          <dd>{{ document().country || '-' }}</dd>
        </div>
        <div class="flex min-h-row items-center justify-between border-b border-line">
          <dt>Pre-approved</dt>
          <dd>{{ document().preApproved ? 'Yes' : 'No' }}</dd>
        </div>
        <div class="flex min-h-row items-center justify-between border-b border-line">
          <dt>Fraud analysis</dt>
          <dd class="font-bold">
            @if (analysis(); as result) {
              {{ '' + (result.score ?? 'No score') | enumFormatter }}
            } @else if (analysis() === null) {
              <span class="font-normal text-ink-soft">Not analysed yet</span>
            } @else {
              <br-skeleton class="w-20" rows="1" />
            }
          </dd>
        </div>
      </dl>
      @for (indicator of analysis()?.indicators; track indicator) {
        <p class="text-error">{{ indicator }}</p>
      }
      <div class="flex flex-wrap gap-3">
        <br-button variant="secondary" icon="download" label="Open file" (onClick)="download()" />
        @if (analysis()?.link; as link) {
          <br-button variant="secondary" label="Detailed analysis" (onClick)="viewDetailedAnalysis(link)" />
        }
        @if (allowEdit()) {
          <br-button
            variant="secondary"
            label="Submit for AI verification"
            [busy]="submitting.busy()"
            (onClick)="submitForAIVerifiction()"
          />
        }
      </div>
      @if (allowEdit() && types().length > 1) {
        <br-needed text="Save the new type first, or choose the previous one again." [missing]="!isSameType()">
          <div class="flex items-start gap-3">
            <br-select
              class="flex-1"
              label="Type"
              [options]="options()"
              [hint]="isSameType() ? '' : 'Was ' + document().documentType?.title"
              [value]="typeId()"
              (valueChange)="typeId.set($event)"
            />
            @if (!isSameType()) {
              <br-button
                class="mt-6"
                label="Save type"
                variant="secondary"
                [busy]="saving.busy()"
                (onClick)="saveType()"
              />
            }
          </div>
        </br-needed>
      }
      @if (canDecide() || canPreApprove() || allowEdit()) {
        <ng-container panelFooter>
          @if (allowEdit()) {
            <br-button variant="quiet-danger" class="mr-auto" label="Delete document" (onClick)="showDeleteModal()" />
          }
          @if (canPreApprove()) {
            <br-button
              variant="secondary"
              [label]="document().preApproved ? 'Undo pre-approval' : 'Pre-approve'"
              (onClick)="showPreApproveConfirmationModal()"
            />
          }
          @if (canDecide()) {
            @if (isPending()) {
              <br-button variant="quiet-danger" label="Reject" (onClick)="confirmStatus('REJECT', 'disapproved')" />
              <br-button label="Approve" (onClick)="confirmStatus('APPROVE', 'approved')" />
            } @else {
              <br-button variant="secondary" label="Revert to review" (onClick)="confirmStatus('REVERT', 'pending')" />
            }
          }
        </ng-container>
      }
    </br-panel>
  `,
})
export class DocumentOptionsModalComponent implements OnInit {
  readonly user = input.required<UserRecord>();
  readonly activeDocument = input.required<KycDocument>();
  /**
   * The type field is rendered only if there are at least two types to choose from and editing is
   * allowed.
   */
  readonly types = input<readonly DocumentType[]>([]);
  /**
   * A bare attribute counts as true, and the text "false" as false.
   */
  readonly allowEdit = input(false, { transform: booleanAttribute });
  /**
   * Also emitted when a reread turns up a newer version, not just after a change made here.
   */
  readonly changed = output<KycDocument>();
  /**
   * Carries the last version known here, as the document itself is gone by then.
   */
  readonly deleted = output<KycDocument>();

  private readonly panel = inject(DialogRef);
  private readonly admin = inject(AdminService);
  private readonly documents = inject(DocumentService);
  private readonly verification = inject(DocumentVerificationService);
  private readonly operator = inject(OperatorDepartment);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly tabs = inject(NewTab);
  private readonly loader = inject(LoaderService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly updateClient = clientUpdater();
  /**
   * This factory and documentReader() call inject(), so they have to run in a field initialiser;
   * calling them later from a method would throw.
   */
  private readonly recheck = staleDocumentCheck();
  private readonly readDocument = documentReader();
  private readonly inTurn = inTurn();
  /**
   * Shared by status decisions and pre-approval, which both use the document's id as their record.
   */
  private readonly deciding = onceOnly();
  protected readonly saving = oneAtATime();
  protected readonly submitting = oneAtATime();
  protected readonly statusOf = statusOf;

  /**
   * Writable, so that a response shows at once without waiting for the parent. A new
   * activeDocument from the parent replaces whatever was set here.
   */
  protected readonly document = linkedSignal(() => this.activeDocument());
  /**
   * Set when a reread replaces the shown version, and cleared when a confirmation opens. It
   * decides whether the panel closes along with the confirmation.
   */
  private readonly isOutdated = signal(false);
  /** `undefined` while loading; `null` if there's none or it didn't load. */
  protected readonly analysis = signal<FraudAnalysis | null | undefined>(undefined);
  /**
   * A document without a status counts as pending, so it gets Approve and Reject instead of
   * "Revert to review".
   */
  protected readonly isPending = computed(() => (this.document().status ?? 'pending') === 'pending');
  /**
   * The role alone isn't enough: without allowEdit, even a super admin sees no decision buttons.
   */
  protected readonly canDecide = computed(
    () => this.allowEdit() && (this.operator.isComplianceManager() || this.operator.isSuperAdmin()),
  );
  /**
   * Account managers pre-approve and compliance managers decide. With allowEdit, an operator who
   * is only a compliance manager gets Approve and Reject but no "Pre-approve"; a super admin gets
   * both.
   */
  protected readonly canPreApprove = computed(
    () => this.allowEdit() && (this.operator.isAccountManager() || this.operator.isSuperAdmin()),
  );

  /**
   * Holds the choice in the type field until it's saved. Replacing the document resets it to that
   * document's type, so an unsaved choice is dropped.
   */
  protected readonly typeId = linkedSignal(() => this.document().documentType?.id);
  protected readonly isSameType = computed(() => isSameId(this.typeId(), this.document().documentType?.id));
  /**
   * Undefined while the type field isn't rendered, hence the optional call in confirm().
   */
  private readonly typeField = viewChild(BrioNeededComponent);
  protected readonly options = computed(() => this.types().map(({ id, title = '' }) => ({ name: title, value: id })));

  /**
   * Required inputs can't be read in the constructor, so loading starts here. It isn't awaited;
   * the template shows a skeleton until the analysis is set.
   */
  ngOnInit(): void {
    void this.fetchVerificationDetails();
  }

  private async fetchVerificationDetails(): Promise<void> {
    // A failed request is treated like an empty answer: the analysis becomes null and the panel
    // says "Not analysed yet", without a toast. The rest of the panel stays usable.
    const response = await firstValueFrom(this.verification.getDocumentVerificationStatus(this.document().id)).catch(
      () => undefined,
    );
    this.analysis.set((response && analysisOf(response)) ?? null);
  }

  protected confirmStatus(action: string, status: Status): void {
    const { isKYBDone, companyName = 'The client' } = this.user().company ?? {};
    const accessWarning = `${companyName} may lose its verification. Everyone there will then be signed out.`;
    // Only a client that is verified now has something to lose, and approving doesn't threaten it.
    // Rejecting or reverting a document of a verified client gives the warning; the same action
    // for an unverified client gives an empty string, which confirm() leaves out.
    const warning = isKYBDone && status !== 'approved' ? accessWarning : '';
    this.confirm(`${action} this document`, (code) => this.updateDocument(status, code), warning);
  }

  protected showPreApproveConfirmationModal(): void {
    this.confirm(this.document().preApproved ? 'UNDO PRE-APPROVE' : 'PRE-APPROVE', (code) => this.markPreApprove(code));
  }

  protected showDeleteModal(): void {
    // The delete modal gets the version shown at this moment. If it reports the document as
    // deleted, this panel closes too; if it reports a newer version, this panel switches to it.
    this.panels.open(async () => DeleteDocumentModalComponent, {
      inputs: { activeDocument: this.document(), userId: `${this.user().id}` },
      outputs: { deleted: () => this.closeAsDeleted(), changed: (current) => this.showCurrent(current) },
    });
  }

  protected async download(): Promise<void> {
    // A link that registerAddress() accepts is opened directly. For other documents, the service
    // is asked for a link first, and a failure of that request ends up as a toast through
    // whileBusy().
    const address = registerAddress(this.document().link);
    if (address) return void window.open(address, '_blank', 'noopener');
    await this.whileBusy(() =>
      this.tabs.openFile(
        async () => (await firstValueFrom(this.documents.download(this.document(), `${this.user().id}`))).link,
        { missing: 'This document has no file.' },
      ),
    );
  }

  protected viewDetailedAnalysis(link: string): void {
    // The link comes from the analysis, so it's opened only if it's an absolute https address.
    // canParse() goes first because new URL() throws on text it can't parse, such as a relative
    // path.
    if (URL.canParse(link) && new URL(link).protocol === 'https:') window.open(link, '_blank', 'noopener');
  }

  protected async submitForAIVerifiction(): Promise<void> {
    // Has its own busy state, so the spinner appears on this button and not on the panel. Failures
    // are caught here to show a specific message instead of the one from whileBusy().
    await this.submitting.run(async () => {
      try {
        const response = await firstValueFrom(this.verification.sendDocForVerification(this.document().id));
        if (response) this.toaster.success('Document Submitted For AI Verification');
      } catch {
        this.toaster.error(
          'Error submitting document for AI Verification. Provide MFA authentication or contact support.',
        );
      }
    });
    this.panel.close();
  }

  protected saveType(): Promise<void> {
    return this.saving.run(() =>
      this.whileBusy(async () => {
        // Both ids are read before the recheck, because showing a newer document resets typeId and
        // would lose the operator's choice.
        const [id, typeId] = [`${this.user().id}`, `${this.typeId()}`];
        // The id is text by now, so it's compared with isSameId() rather than strictly.
        const documentType = this.types().find((type) => isSameId(type.id, typeId));
        const response = await firstValueFrom(
          this.admin.updateUserDocumentType(id, await this.recheckDocument(), typeId),
        );
        // If the response has no document, the shown one is kept with just its type replaced.
        // Applying it brings typeId back in line with the document, which hides "Save type" and
        // allows decisions again.
        this.applyDocument(response.document ?? { ...this.document(), documentType });
      }),
    );
  }

  private async updateDocument(status: Status, code: ConfirmationCode): Promise<void> {
    await this.whileBusy(async () => {
      // Both are fixed before the first await, so that the request, the reread and the notice
      // refer to the same client even if the inputs change meanwhile.
      const [client, shown] = [this.user(), this.document()];
      // The verification before the decision, against which a reread is compared below.
      const wasVerified = !!client.company?.isKYBDone;
      // This can also verify the client, or withdraw the verification.
      const { document, canStateCanBeApproved, isKYBDone } = await this.inTurn(['client', client.id], () =>
        this.deciding.run({
          record: ['document', shown.id],
          // Yields the id that send() receives, so the request is made for a version that has been
          // checked.
          check: () => this.recheckDocument(),
          send: (id) =>
            firstValueFrom(this.admin.setDocumentStatus(`${client.id}`, id, status as EDocumentStatus, code)),
          // Rebuilds the response from a reread when the decision is already in place. It counts
          // only if the file is the same and the status is the wanted one: for "approved", a
          // document read as approved but with another link gives undefined.
          resultIfDoneByAnyone: async () => {
            const { document, user } = await this.readDocument(shown, `${client.id}`);
            if (!document || document.link !== shown.link || (document.status ?? 'pending') !== status)
              return undefined;
            // Shareholder documents are read by another request, and the answer may come without
            // the client. The verification is then taken as unchanged, so no second notice
            // appears. If wasVerified is false and the client now reads as verified, isKYBDone and
            // canStateCanBeApproved are both true.
            const isKYBDone = user ? !!user.company?.isKYBDone : wasVerified;
            return { document, isKYBDone, canStateCanBeApproved: isKYBDone !== wasVerified };
          },
        }),
      );
      this.toaster.success(this.noticeWithNames(statuses[status].notice, client));
      this.applyDocument(document);
      // Most of the work ends here unless the decision also changed the client's verification;
      // then the client's record is updated and a second notice shown.
      if (!canStateCanBeApproved) return;
      this.updateClient(client, ({ company }) => ({ company: { ...company!, isKYBDone } }));
      this.toaster.success(verificationMessage(isKYBDone));
    }, true);
  }

  /** Names the document and the company, as the notice may appear when another client is open. */
  private noticeWithNames(notice: string, { company }: UserRecord): string {
    // A missing title or company name is left out along with its comma: "Document Approved:
    // Passport" if there's no company name.
    return `${notice}: ${[this.document().documentType?.title, company?.companyName].filter(Boolean).join(', ')}`;
  }

  private async markPreApprove(code: ConfirmationCode): Promise<void> {
    await this.whileBusy(async () => {
      const [client, shown] = [this.user(), this.document()];
      const { document } = await this.deciding.run({
        record: ['document', shown.id],
        check: () => this.recheckDocument(),
        send: (id) => firstValueFrom(this.admin.markDocumentAsPreApproved(`${client.id}`, id, code)),
        resultIfDoneByAnyone: async () => {
          const { document } = await this.readDocument(shown, `${client.id}`);
          // The request carries no target value, so it counts as done when the flag is the
          // opposite of the one shown: shown as pre-approved and read as not pre-approved means
          // that the undo went through. A missing flag equals false.
          const isAsBefore = !!document?.preApproved === !!shown.preApproved;
          return document && document.link === shown.link && !isAsBefore ? { document } : undefined;
        },
      });
      if (!document) return;
      // The wording follows the returned flag, not the button that was pressed.
      const notice = document.preApproved ? 'Document Pre-Approved' : 'Document Pre-Approve Reverted';
      this.toaster.success(this.noticeWithNames(notice, client));
      this.applyDocument(document);
    }, true);
  }

  /**
   * Compares link, status, pre-approval and type with a fresh read. The requests take the id that
   * this returns, and a version that differs is handed to showCurrent().
   */
  private recheckDocument(): Promise<Seen<KycDocument['id']>> {
    return this.recheck(this.document(), `${this.user().id}`, (current) => this.showCurrent(current));
  }

  private showCurrent(current: KycDocument | undefined): void {
    // Set first, so that the close callback from confirm() leaves the panel open for the newer
    // version.
    this.isOutdated.set(true);
    if (!current) return this.closeAsDeleted();
    this.applyDocument(current);
    // The file may have been replaced, so the old score goes back to the loading state instead of
    // standing next to the new document.
    this.analysis.set(undefined);
    void this.fetchVerificationDetails();
  }

  private closeAsDeleted(): void {
    // The operator may have closed the panel while a request was running, and emitting from a
    // destroyed component throws.
    if (!this.destroyRef.destroyed) this.deleted.emit(this.document());
    this.panel.close();
  }

  private applyDocument(document: KycDocument): void {
    // The local copy goes first, so the panel is up to date by the time the parent reacts to the
    // output.
    this.document.set(document);
    if (!this.destroyRef.destroyed) this.changed.emit(document);
  }

  private confirm(text: string, callback: (code: ConfirmationCode) => Promise<void>, warning = ''): void {
    // The decision would apply to the old type, and close the panel.
    if (!this.isSameType()) return this.typeField()?.showError();
    this.isOutdated.set(false);
    // If the document has changed, the panel stays open so that it can be reviewed again.
    const close = () => this.isOutdated() || this.panel.close();
    // With both parts this reads like "Passport. The client may lose its verification. …"; without
    // a warning it's just the title.
    const summary = [this.document().documentType?.title, warning].filter(Boolean).join('. ');
    this.confirmation.showWithCode({ text, summary, callback, isSidePanel: true, close });
  }

  private async whileBusy(action: () => Promise<void>, hasCode = false): Promise<void> {
    this.loader.setBusy();
    try {
      await action();
    } catch (failure) {
      // A coded request that was forbidden is rethrown, so the callback given to the confirmation
      // modal rejects instead of looking finished. Other failures are reported here and the
      // promise resolves.
      if (hasCode && isForbidden(failure)) throw failure;
      this.toaster.error(messageOf(failure));
    } finally {
      // Runs after a rethrow as well; otherwise the loader would stay on.
      this.loader.unsetBusy();
    }
  }
}
