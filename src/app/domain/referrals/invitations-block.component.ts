import { Component, DestroyRef, OnInit, inject, input, output, signal } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { ReferralService } from './referral.service';
import { SocialLinksButtonsComponent } from './sharing/social-links-buttons.component';

/** Prompts the client to invite other businesses. The back end counts the views, and the host decides when to stop. */
@Component({
  selector: 'app-invitations-block',
  imports: [BrioIconButtonComponent, SocialLinksButtonsComponent],
  host: { class: 'block' },
  template: `
    @if (!isDismissed()) {
      <section class="rounded-lg border border-line p-5" aria-labelledby="invitations">
        <div class="mb-3 flex items-center gap-3">
          <h3 id="invitations" class="mr-auto text-lg font-bold">Do you know another business that trades abroad?</h3>
          <br-icon-button label="Don’t show this again" icon="close" (onClick)="markDontShow()" />
        </div>
        <app-social-links-buttons />
      </section>
    }
  `,
})
export class InvitationsBlockComponent implements OnInit {
  readonly loggedInUser = input.required<UserRecord>();
  /** How often the client has seen this prompt. */
  readonly emitViewCount = output<number>();

  private readonly referrals = inject(ReferralService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly isDismissed = signal(false);

  ngOnInit(): void {
    void this.updateInviteScreenCount();
  }

  protected markDontShow(): void {
    this.isDismissed.set(true);
    void this.updateInviteScreenCount(true);
  }

  private async updateInviteScreenCount(markDoNotShow = false): Promise<void> {
    // If the view isn't counted, nothing changes for the client.
    const response = await this.referrals
      .updateInviteScreenCount(this.loggedInUser().id, markDoNotShow)
      .catch(() => undefined);
    if (response && !this.destroyRef.destroyed) this.emitViewCount.emit(response.inviteScreenViewCount);
  }
}
