/*
 * Lists a company's owners as expandable rows with a one-line summary, and opens the forms that
 * add or change them. Each row holds an OwnerCheckComponent, whose edit event comes back here and
 * leads to the same form as the add buttons. What the form returns goes to OwnerSaver, either as a
 * new owner or merged into the latest version of an existing one. Which rows are expanded is kept
 * here by owner id, apart from the owners' data.
 */
import { Component, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { OnboardingModalService } from '@app/admin/clients/onboarding.modal.service';
import type { UserRecord } from '@app/core/session/user.record';
import { getDocumentsState } from '@app/domain/documents/documents.state';
import {
  EPostActionRq,
  type OnboardingRecord,
  type OnboardingShareholder,
} from '@app/domain/onboarding/onboarding.record';
import { mergeOwnerChanges } from '@app/domain/onboarding/owners/owner.form';
import { EShareholderType } from '@app/domain/onboarding/shareholder.type';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { CheckRowComponent } from '../check-row.component';
import { canChangeCompany } from '../company.under.review';
import { OwnerCheckComponent } from './owner-check.component';
import { ownerName } from './owner.name';
import { areDocumentsApproved, isShareholderApproved, showKYCChecks } from './owner.rules';
import { OwnerSaver } from './owner.saver';

/** The owners of the company, each with their own check. */
@Component({
  selector: 'app-ubo-check',
  imports: [BrioButtonComponent, BrioStateComponent, CheckRowComponent, OwnerCheckComponent],
  host: { class: 'block' },
  template: `
    @if (canChange) {
      <div class="mb-4 flex flex-wrap gap-2">
        <br-button
          size="sm"
          variant="secondary"
          icon="add"
          label="Add person"
          (onClick)="saveShareholder(types.INDIVIDUAL, actions.ADD)"
        />
        <br-button
          size="sm"
          variant="secondary"
          icon="add"
          label="Add company"
          (onClick)="saveShareholder(types.CORPORATE, actions.ADD)"
        />
        <br-button size="sm" variant="quiet" label="Add to officer list" (onClick)="addOfficer()" />
      </div>
    }
    <div class="rounded-lg border border-line bg-raised not-has-[app-check-row]:border-0">
      @for (owner of applicant().shareholders; track owner.id) {
        <app-check-row
          [heading]="nameOf(owner)"
          [text]="summaryOf(owner)"
          [badge]="owner.isUBOApproved ? 'Approved' : 'Open'"
          [kind]="owner.isUBOApproved ? 'success' : 'warning'"
          [open]="shareholderAccordionMapper()[owner.id] ?? false"
          (openChange)="expandedShareholder($event, owner.id)"
        >
          <app-owner-check [applicant]="applicant()" [shareholder]="owner" [user]="user()" (edit)="edit(owner)" />
        </app-check-row>
      } @empty {
        <br-state
          icon="groups"
          heading="No owners yet"
          [filtered]="false"
          text="The client hasn’t said who owns the company."
        />
      }
    </div>
  `,
})
export class UboCheckComponent {
  readonly applicant = input.required<OnboardingRecord>();
  readonly user = input.required<UserRecord>();

  private readonly ownerSaver = inject(OwnerSaver);
  private readonly modals = inject(OnboardingModalService);
  private readonly panels = inject(PanelService);
  private readonly documentsState = inject(Store).selectSignal(getDocumentsState);
  protected readonly canChange = canChangeCompany();
  /**
   * The enums and the name function are members because a template can reach only what its class
   * exposes.
   */
  protected readonly types = EShareholderType;
  protected readonly actions = EPostActionRq;
  /** Which owners are expanded, even after their list has been reloaded. */
  protected readonly shareholderAccordionMapper = signal<Readonly<Record<string, boolean>>>({});
  protected readonly nameOf = ownerName;

  /**
   * An individual with 30%, a verified identity and no documents gives "30% of the company,
   * identity verified, documents open". For a company the identity part is left out, and a missing
   * share counts as 0.
   */
  protected summaryOf(owner: OnboardingShareholder): string {
    const identity = isShareholderApproved(owner) ? 'identity verified' : 'identity not verified';
    return [
      `${owner.percentOwnershipInCompany ?? 0}% of the company`,
      ...(showKYCChecks(owner) ? [identity] : []),
      areDocumentsApproved(owner, this.documentsState().documentsV4) ? 'documents approved' : 'documents open',
    ].join(', ');
  }

  /**
   * Stores the state that a row reports, so that the template can pass it back as the row's open
   * input.
   */
  expandedShareholder(isExpanded: boolean, shareholderId: number | string): void {
    // Takes the owner's entry out and puts it back only if expanded, so collapsed owners have none
    // and the template reads them as false. It builds a new object, as a signal wouldn't notify
    // after a change within the old one.
    this.shareholderAccordionMapper.update(({ [shareholderId]: _, ...others }) =>
      isExpanded ? { ...others, [shareholderId]: true } : others,
    );
  }

  /**
   * Opens the form for a new owner, or for an existing one if a shareholder is passed. The
   * company's id is read before the form opens, so the save goes to that company even if the input
   * changes meanwhile.
   */
  saveShareholder(shareholderType: EShareholderType, action: EPostActionRq, shareholder?: OnboardingShareholder): void {
    const { companyId, company } = this.applicant();
    // The choice depends on whether there is a shareholder, not on the action. An edit is merged
    // from three versions: the owner as freshly fetched, as the form received them, and as
    // entered. Both ways return whether the save succeeded.
    this.modals.showShareholderForm({ action, shareholder, shareholderType, country: company?.country }, (entry) =>
      shareholder
        ? this.ownerSaver.saveEdit(companyId, shareholder, (current) =>
            mergeOwnerChanges(current, shareholder, entry.data),
          )
        : this.ownerSaver.saveShareholderAPI(entry, companyId),
    );
  }

  protected edit(owner: OnboardingShareholder): void {
    // An owner without a type is edited as an individual.
    this.saveShareholder(owner.ownerType ?? EShareholderType.INDIVIDUAL, EPostActionRq.UPDATE, owner);
  }

  /**
   * The panel receives just the user; unlike saveShareholder, nothing here handles a result.
   */
  protected addOfficer(): void {
    this.panels.open(() => lazy(import('./add-shareholder.component')).then((m) => m.AddShareholderComponent), {
      inputs: { user: this.user() },
    });
  }
}
