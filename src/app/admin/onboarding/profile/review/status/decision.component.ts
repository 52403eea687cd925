/*
 * Offers the final decisions on a client and a way to ask it for more information. The rules for
 * what is possible come from approval.rules and are recomputed when the applicant or user input
 * changes; the decisions themselves are carried out by platformAccess. Permissions decide which
 * buttons exist, and the rules decide whether they're hidden or disabled. A request for
 * information opens a panel first and then a message draft.
 */
import { Component, computed, inject, input } from '@angular/core';

import { escapeHtml } from '@app/core/format/escape.html';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { Company } from '@app/core/session/company';
import type { UserRecord } from '@app/core/session/user.record';
import { NotificationService } from '@app/domain/messages/notification.service';
import { senders } from '@app/domain/messages/senders';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { canChangeCompany } from '../company.under.review';
import { accessText, disableApprove, disableReject } from './approval.rules';
import { platformAccess } from './platform.access';

/** The decisions at the end of a review, and what they're still waiting for. */
@Component({
  selector: 'app-decision',
  imports: [BrioButtonComponent],
  host: { class: 'flex flex-wrap items-center gap-3' },
  template: `
    <p role="status" class="mr-auto text-control text-ink-soft">{{ accessText() }}</p>
    @if (canChange && !disableReject()) {
      <br-button variant="quiet-danger" label="Reject" [disabled]="access.busy()" (onClick)="rejectProfile()" />
    }
    @if (canWrite) {
      <br-button variant="secondary" label="Request information" (onClick)="addRequestAdditionalInformation()" />
    }
    @if (canChange && !isLockedOut()) {
      <br-button
        class="max-md:w-full"
        label="Approve client"
        [disabled]="disableApprove()"
        [busy]="access.busy()"
        (onClick)="approveProfile()"
      />
    }
  `,
})
export class DecisionComponent {
  /**
   * The onboarding record under review. The user input is the client's account, whose company
   * status decides about a lockout and who receives the message.
   */
  readonly applicant = input.required<OnboardingRecord>();
  readonly user = input.required<UserRecord>();

  private readonly panels = inject(PanelService);
  private readonly notifications = inject(NotificationService);
  protected readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeOnboardingMessages);
  /**
   * Uses inject internally, so it has to be called while the component is being created. Both
   * decisions share its busy signal: while one is running, Reject is disabled and Approve shows as
   * busy.
   */
  protected readonly access = platformAccess();
  protected readonly canChange = canChangeCompany();
  /**
   * Inside the arrow function the bare name is the imported rule, not this field. The same goes
   * for disableReject and accessText.
   */
  protected readonly disableApprove = computed(() => disableApprove(this.applicant()));
  protected readonly disableReject = computed(() => disableReject(this.applicant()));
  /** Approving a locked-out company wouldn't let anybody in. */
  protected readonly isLockedOut = computed(() => !!Company.lockoutReason(this.user().company?.status));
  protected readonly accessText = computed(() => accessText(this.applicant(), this.user().company));

  approveProfile(): void {
    // The promise isn't awaited because platformAccess reports success and failure in toasts
    // itself.
    void this.access.approveProfile(this.applicant());
  }

  rejectProfile(): void {
    void this.access.rejectProfile(this.applicant());
  }

  /** Turns the requested information into a draft message, which the operator sends. */
  addRequestAdditionalInformation(): void {
    // Read once when the panel opens, so the draft is addressed to this client even if the input
    // changes before the lines are submitted.
    const user = this.user();
    // The panel's code is imported only when it's opened.
    this.panels.open(
      () =>
        lazy(import('../overview/request-additinal-information.component')).then(
          (m) => m.RequestAdditinalInformationComponent,
        ),
      {
        outputs: {
          submitted: (lines) => {
            // The draft is HTML, so each line is escaped before it's wrapped in a list item;
            // otherwise a character such as < could be read as markup.
            const list = lines.map((line) => `<li>${escapeHtml(line)}</li>`).join('');
            const draft = `<p>To continue with your application, we need the following from you:</p><ul>${list}</ul>`;
            // Only opens the message with the draft filled in and compliance as the sender. The id
            // is passed as text.
            this.notifications.showNewMessagePopup('user', `${user.id}`, user, senders.compliance, draft);
          },
        },
      },
    );
  }
}
