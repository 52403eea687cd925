/*
 * Combines the reward message, the referral link and the email invitation form in one block for a
 * host to embed. The form is rendered only if the client may write referrals. Its busy state is
 * passed on through a public signal, so a host with its own buttons can follow the sending.
 */
import { Component, booleanAttribute, computed, inject, input, viewChild } from '@angular/core';

import { environment } from '@env';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { InviteesComponent } from './invitees.component';
import { ReferralLinkComponent } from './referral-link.component';
import { referralOffer } from './referral.offer';

/** Everything for referring a business: the reward, the client's own link, and invitations by email. */
@Component({
  selector: 'v-rewards',
  imports: [InviteesComponent, ReferralLinkComponent],
  host: { class: 'flex flex-col gap-6' },
  template: `
    <p class="max-w-prose text-ink-soft">{{ customMessage }}</p>
    <app-referral-link />
    @if (canInvite) {
      <section aria-labelledby="invite-by-email">
        <h3 id="invite-by-email" class="mb-4 text-lg font-bold">Invite by email</h3>
        <app-invitees [hideSubmit]="hideSubmit()" />
      </section>
    }
    <p class="text-sm text-ink-soft">
      Know somebody but not their email address?
      <a class="br-link" target="_blank" rel="noopener" [href]="link">Tell us about them</a>
    </p>
  `,
})
export class RewardsComponent {
  /** Set if the host has its own submit button for the form "invitees". */
  readonly hideSubmit = input(false, { transform: booleanAttribute });

  /**
   * Checked once, when the component is created; a later change of permissions doesn't show or
   * hide the form.
   */
  protected readonly canInvite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeReferralsMenu);
  /**
   * Undefined while the form isn't rendered, in which case busy below is false.
   */
  private readonly invitees = viewChild(InviteesComponent);
  /**
   * Public because the host's template reads it through a reference to this component.
   */
  readonly busy = computed(() => !!this.invitees()?.busy());
  protected readonly customMessage = referralOffer.customMessage;
  protected readonly link = environment.forms.referral;
}
