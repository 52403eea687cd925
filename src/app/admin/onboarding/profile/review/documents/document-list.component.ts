/*
 * Lists the documents of one category from the store and offers the actions that status and
 * permissions allow. Decisions and pre-approvals both end in `change`, which lets one change per
 * document run at a time, checks that the document is unchanged, saves, and updates the store. As
 * the list is computed from the store, that update is what refreshes the rows. For a company
 * document, `change` also withdraws the company's approval if the new state no longer supports it.
 * Details and deletion open in panels whose code is loaded on demand.
 */
import { Component, booleanAttribute, computed, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { type Badge, type Badges, badgeOf } from '@app/core/helpers/status.badge';
import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { Seen } from '@app/core/requests/seen';
import { EDocumentStatus, type OnboardingDocument } from '@app/domain/documents/document';
import { UpdateDocumentV4 } from '@app/domain/documents/documents.action';
import { getDocumentsState } from '@app/domain/documents/documents.state';
import type { OnboardingResponse, OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { lazy } from '@brio/lazy';
import { type BrioMenuEntry, BrioMenuComponent } from '@brio/menu.component';
import { PanelService } from '@brio/panel.service';
import { CompanyUnderReview, canChangeCompany } from '../company.under.review';
import { ownerName } from '../ubo-check/owner.name';
import { CompanyApproval } from './company.approval';
import { DocumentLink } from './document.link';
import { documentPart } from './document.part';

const { APPROVED, DISAPPROVED, PENDING } = EDocumentStatus;

/**
 * `satisfies` checks the entries against the type without widening them to it.
 */
const badges = {
  [APPROVED]: ['Approved', 'success'],
  [PENDING]: ['To review', 'info'],
  [DISAPPROVED]: ['Rejected', 'error'],
} satisfies Badges<EDocumentStatus>;
/**
 * Keyed by the new status, so going back to pending reads as "Reverted".
 */
const messages = {
  [APPROVED]: 'Document Approved',
  [DISAPPROVED]: 'Document Rejected',
  [PENDING]: 'Document Reverted',
};

/** Documents of one category, to open and review: those of one owner, or of the company and all its owners. */
@Component({
  selector: 'app-document-list',
  imports: [BrioButtonComponent, BrioButtonDirective, BrioIconButtonComponent, BrioIconComponent, BrioMenuComponent],
  host: { class: 'block' },
  templateUrl: './document-list.component.html',
})
export class DocumentListComponent {
  readonly applicant = input.required<OnboardingRecord>();
  /** The category of the documents. */
  readonly documentType = input.required<string>();
  /**
   * Restricts the list to the owner in `shareholderId`. Otherwise the category alone decides, so
   * documents of the company and of all its owners appear together.
   */
  readonly shareholderDocuments = input(false, { transform: booleanAttribute });
  readonly shareholderId = input<number | string>();
  /** Whether the list only offers to replace its documents. */
  readonly isUploadModal = input(false, { transform: booleanAttribute });
  readonly isSuperAdmin = input(false, { transform: booleanAttribute });
  readonly isAccountManager = input(false, { transform: booleanAttribute });
  readonly isComplianceManager = input(false, { transform: booleanAttribute });
  readonly replaceDocument = output<OnboardingDocument>();

  private readonly onboarding = inject(OnboardingService);
  private readonly review = inject(CompanyUnderReview);
  private readonly approval = inject(CompanyApproval);
  private readonly links = inject(DocumentLink);
  private readonly panels = inject(PanelService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly documentsState = inject(Store).selectSignal(getDocumentsState);

  protected readonly canChange = canChangeCompany();
  /** Account managers can pre-approve documents, but not approve or reject them. */
  protected readonly canDecide = computed(
    () => this.canChange && (!this.isAccountManager() || this.isSuperAdmin() || this.isComplianceManager()),
  );
  /**
   * IDs of the documents with a change under way. Each update creates a new array, as a signal
   * doesn't notice changes inside the same one.
   */
  protected readonly running = signal<readonly OnboardingDocument['id'][]>([]);
  protected readonly status = EDocumentStatus;

  /**
   * If the list is for one owner but `shareholderId` is undefined, it's empty rather than showing
   * everybody's documents. Documents that haven't loaded yet also give an empty list.
   */
  protected readonly documents = computed(() =>
    (this.documentsState().documentsV4 ?? []).filter(
      ({ documentType, shareholderId }) =>
        documentType === this.documentType() &&
        (!this.shareholderDocuments() ||
          (this.shareholderId() !== undefined && isSameId(shareholderId, this.shareholderId()))),
    ),
  );

  /**
   * A missing status counts as pending. Pre-approval shows only as long as no decision was made: a
   * document with just `preApproved: true` is "Pre-approved", but once its status is approved,
   * it's "Approved".
   */
  protected badgeOf({ status = PENDING, preApproved }: OnboardingDocument): Badge {
    return status === PENDING && preApproved ? ['Pre-approved', 'secondary'] : badgeOf(badges, status);
  }

  /** The owner's name, for lists with documents of several owners. */
  protected ownerOf({ shareholderId }: OnboardingDocument): string {
    // Empty where a name adds nothing: in the list of a single owner and for the company's own
    // documents. An owner who isn't among the applicant's shareholders is shown as "Owner".
    if (this.shareholderDocuments() || shareholderId === undefined) return '';
    const owner = this.applicant().shareholders?.find(({ id }) => isSameId(id, shareholderId));
    return owner ? ownerName(owner) : 'Owner';
  }

  /**
   * Looks at the status only; whether the operator may decide is up to `canDecide`. A decided
   * document has to go back to pending first, by "Review again".
   */
  canApprove({ status = PENDING }: OnboardingDocument): boolean {
    return status === PENDING;
  }

  canReject(document: OnboardingDocument): boolean {
    return this.canApprove(document);
  }

  protected menuOf(document: OnboardingDocument): BrioMenuEntry[] {
    const isPending = this.canApprove(document);
    // Returns a list of one entry or none, to be spread into the menu, so that an unavailable
    // entry leaves no gap. For an approved document, an account manager without the other two
    // roles who can change the company gets "Verification result", "Replace file" and "Delete";
    // someone who can't change it gets only the first.
    const ifAllowed = (entry: BrioMenuEntry, isAvailable = true) => (this.canChange && isAvailable ? [entry] : []);
    return [
      {
        title: 'Verification result',
        icon: 'fact_check',
        action: () => this.showDocumentsDetailsModal(document),
      },
      ...ifAllowed(
        document.preApproved
          ? { title: 'Undo pre-approval', icon: 'undo', action: () => void this.markPreApprove(document, false) }
          : { title: 'Pre-approve', icon: 'check', action: () => void this.markPreApprove(document, true) },
        isPending,
      ),
      ...ifAllowed(
        { title: 'Review again', icon: 'undo', action: () => void this.updateDocument(document, PENDING) },
        !isPending && this.canDecide(),
      ),
      ...ifAllowed({ title: 'Replace file', icon: 'upload', action: () => this.replaceDocument.emit(document) }),
      ...ifAllowed({
        title: 'Delete',
        icon: 'delete',
        danger: true,
        action: () => this.showDeleteDocumentReasonModal(document),
      }),
    ];
  }

  /**
   * An empty owner ID leads to the company's endpoint, which takes only ID and status. The one for
   * shareholders also needs the document's type and link.
   */
  updateDocument(document: OnboardingDocument, status: EDocumentStatus): Promise<void> {
    const { id, typeId, link } = document;
    const ownerId = this.ownerIdOf(document);
    return this.change(document, { status }, messages[status], (companyId) =>
      ownerId
        ? this.onboarding.updateShareholderDocumentStatus(companyId, ownerId, id, status, typeId!, link!)
        : this.onboarding.updateCompanyDocument(companyId, { id, status }),
    );
  }

  /**
   * Leaves the status alone, so the document stays open for a decision. Undoing the pre-approval
   * of a pending company document can withdraw the company's approval, as `change` passes the new
   * state on.
   */
  markPreApprove(document: OnboardingDocument, preApproved: boolean): Promise<void> {
    const { id, typeId, link } = document;
    const ownerId = this.ownerIdOf(document);
    const message = preApproved ? 'Document Pre-Approved' : 'Document Pre-Approve Reverted';
    return this.change(document, { preApproved }, message, (companyId) =>
      ownerId
        ? this.onboarding.setShareholderDocPreApproveStatus(companyId, ownerId, id, preApproved, typeId!, link!)
        : this.onboarding.setCompanyDocPreApproveStatus(companyId, id, preApproved, typeId!, link!),
    );
  }

  download({ link }: OnboardingDocument): void {
    void this.links.open(this.applicant().companyId, link);
  }

  showDocumentsDetailsModal(document: OnboardingDocument): void {
    const { companyId } = this.applicant();
    // The import sits in the callback, so the panel's code is requested when it's opened. The
    // inputs are the values at that moment.
    this.panels.open(
      () => lazy(import('./document-options-modal.component')).then((m) => m.DocumentOptionsModalComponent),
      { inputs: { document, companyId, shareholderId: document.shareholderId } },
    );
  }

  showDeleteDocumentReasonModal(documentToBeDeleted: OnboardingDocument): void {
    const { companyId } = this.applicant();
    this.panels.open(
      () => lazy(import('./delete-document-reason.component')).then((m) => m.DeleteDocumentReasonComponent),
      { inputs: { companyId, documentToBeDeleted } },
    );
  }

  /** The company's lists also contain documents of owners, which have their own `shareholderId`. */
  private ownerIdOf({ shareholderId = this.shareholderId() }: OnboardingDocument): string {
    // The document's own owner wins, and the list's is the default for undefined. The result is a
    // string so that callers can test it for truth: 12 gives "12" and even 0 gives "0", which is
    // truthy, while no owner gives "".
    return shareholderId === undefined ? '' : `${shareholderId}`;
  }

  /**
   * Callers supply the request as `send` and the same change as `changes`, which is applied to the
   * local copy after saving. Both must describe the same thing, or the list would differ from what
   * was stored.
   */
  private async change(
    document: OnboardingDocument,
    changes: Partial<OnboardingDocument>,
    message: string,
    send: (id: Seen<number>) => Promise<OnboardingResponse>,
  ): Promise<void> {
    // Company and user are read before the first `await`, because another client may be active
    // when the later steps run.
    const { companyId, company } = this.applicant();
    const [userId, belongsToOwner] = [this.approval.user()?.id, !!this.ownerIdOf(document)];
    // Ignores a second click on a document that's still being changed; other documents can be
    // changed meanwhile. There's no `await` between this test and the entry below, so two calls
    // can't both get through.
    if (this.running().includes(document.id)) return;
    this.running.update((ids) => [...ids, document.id]);
    this.loader.setBusy();
    try {
      // `send` requires this `Seen` ID, so no request goes out without the check. If it rejects,
      // the error is shown and the store stays unchanged.
      const id = await this.review.ensureUnchanged(companyId, documentPart(document));
      await this.review.save(companyId, () => send(id));
      // Built from the document as listed plus the changes, not from the response.
      const changed = { ...document, ...changes };
      this.review.dispatchIfOpen(companyId, UpdateDocumentV4(changed));
      // The notice may appear when another client is open.
      const name = [document.title, company?.name].filter(Boolean).join(', ');
      // Gets the changed document, as its new state decides whether the approval still stands. A
      // failed withdrawal is reported there and doesn't throw, so the notice about the saved
      // change still follows.
      if (!belongsToOwner) await this.approval.withdrawIfUnapproved(companyId, userId, changed, name);
      this.toaster.success(`${message}: ${name}`);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      // Removes only this document's ID, so other changes under way stay blocked. In `finally`, so
      // that a failed change can be tried again.
      this.running.update((ids) => ids.filter((id) => id !== document.id));
      this.loader.unsetBusy();
    }
  }
}
