/*
 * Loads one client's API access through AdminService and, when editing is allowed, offers changes
 * to the allowed addresses and revoking the access. Adding and removing both go through save,
 * which fetches the stored list again, applies the change to it and sends the whole list back.
 * Revoking asks for confirmation and runs through a once-only guard. Both routes end in attempt,
 * which reloads the displayed data after a success and turns a failure into an error message.
 */
import { Component, booleanAttribute, inject, input, resource, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { type OnceAction, onceOnly } from '@app/core/requests/once.only';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { EditPanelComponent } from '../edit-panel.component';
import { confirmationPrompt } from '../confirmation.prompt';

const REVOKED = 'Access revoked';

/** A client's API access: operators can edit the allowed IP addresses or revoke the access. */
@Component({
  selector: 'app-apis',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    EditPanelComponent,
  ],
  host: { class: 'flex flex-col gap-6 text-control' },
  template: `
    @if (access.error(); as failure) {
      <br-state
        kind="failed"
        heading="The access did not load"
        [text]="messageOf(failure)"
        (action)="access.reload()"
      />
    } @else if (access.isLoading() && !access.value()) {
      <br-skeleton rows="4" />
    } @else if (access.value()?.apiKeyData; as keyData) {
      <app-edit-panel heading="API access">
        @if (allowEdit() && keyData.isApiEnabled) {
          <br-button editTools size="sm" variant="quiet-danger" label="Revoke access" (onClick)="revoke()" />
        }
        <dl>
          <div class="flex min-h-row items-center justify-between border-b border-line">
            <dt>Access</dt>
            <dd [class]="keyData.isApiEnabled ? 'font-bold' : 'font-bold text-error'">
              {{ keyData.isApiEnabled ? 'On' : 'Revoked' }}
            </dd>
          </div>
          <div class="flex min-h-row items-center justify-between border-b border-line">
            <dt>Keys</dt>
            <dd>{{ access.value()!.keys }}</dd>
          </div>
          <div class="flex min-h-row items-center justify-between border-b border-line">
            <dt>Calls per minute</dt>
            <dd>{{ keyData.rateLimit }}</dd>
          </div>
        </dl>
      </app-edit-panel>
      <app-edit-panel heading="Allowed addresses">
        @for (ip of keyData.ips; track ip) {
          <div class="flex min-h-row items-center justify-between border-b border-line">
            {{ ip }}
            @if (allowEdit()) {
              <br-icon-button
                size="sm"
                icon="delete"
                [label]="'Remove ' + ip"
                [disabled]="saving.busy()"
                (onClick)="remove(ip)"
              />
            }
          </div>
        } @empty {
          <p class="py-3 text-ink-soft">No calls are accepted until an address is added here.</p>
        }
        @if (allowEdit()) {
          <form class="mt-4 flex items-start gap-3" (submit)="$event.preventDefault(); add()">
            <br-input
              class="max-w-80 flex-1"
              label="Add addresses"
              hint="Separate several with commas or spaces."
              [(value)]="typed"
            />
            <br-button class="mt-6" type="submit" variant="secondary" label="Add" [busy]="saving.busy()" />
          </form>
        }
      </app-edit-panel>
    } @else {
      <br-state
        heading="No access to the API"
        text="Access can’t be granted here. Once this client has it, its keys and addresses appear here."
      />
    }
  `,
})
export class ApisComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });

  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly confirm = confirmationPrompt();
  protected readonly messageOf = messageOf;
  /**
   * Shared by adding and removing, so while either is being saved the Add button shows as busy and
   * the remove buttons are disabled.
   */
  protected readonly saving = oneAtATime();
  private readonly revoking = onceOnly();
  protected readonly typed = signal('');
  /**
   * A different client id starts a new load. During a reload the previous value stays available,
   * so the skeleton appears only while there is nothing to show yet.
   */
  protected readonly access = resource({
    params: () => this.user().id,
    loader: ({ params }) => firstValueFrom(this.admin.getApiAccess(params)),
  });

  protected add(): Promise<void> {
    // Runs of spaces and commas count as one separator, and the filter drops the empty pieces left
    // at the ends: " a, b" splits into '', 'a' and 'b', which leaves 'a' and 'b'.
    const typed = this.typed()
      .split(/[\s,]+/)
      .filter(Boolean);
    // The set keeps the stored order and ignores addresses that are already there: stored b plus
    // typed a and b gives b, a. The input is cleared only after a successful save, so a failed
    // attempt keeps the typed text.
    return this.save(
      (ips) => [...new Set([...ips, ...typed])],
      () => this.typed.set(''),
    );
  }

  protected async remove(ip: string): Promise<void> {
    const isConfirmed = await this.confirm({
      heading: `Remove ${ip}?`,
      text: 'The client’s systems will no longer be able to call from this address.',
      confirmLabel: 'Remove address',
      cancelLabel: 'Keep address',
    });
    // Filters the list that save has just fetched, not the one on screen, so addresses added by
    // others in the meantime are kept.
    if (isConfirmed) await this.save((ips) => ips.filter((allowedIp) => allowedIp !== ip));
  }

  protected async revoke(): Promise<void> {
    const isRevoked = await this.confirm({
      heading: 'Revoke access to the API?',
      text: `All keys of ${this.user().company?.companyName} stop working at once. Access can’t be restored here.`,
      confirmLabel: 'Revoke access',
      cancelLabel: 'Keep access',
      // The attempt handles its own failures and resolves to true or false, so a failed request
      // reaches the prompt as false and not as a rejection.
      action: () => this.attempt(() => this.revoking.run(this.revocation(this.user().id))),
    });
    if (isRevoked) this.toaster.success(REVOKED);
  }

  /**
   * Describes the revocation for the once-only guard: what it concerns, how to send it, and how to
   * find out whether it has already happened.
   */
  private revocation(id: number): OnceAction<object> {
    return {
      record: ['API access', id],
      // An empty response becomes {}, because the action has to yield an object.
      send: async () => (await firstValueFrom(this.admin.revokeApiAccess(id))) ?? {},
      resultIfDoneByAnyone: async () => {
        const { apiKeyData } = await firstValueFrom(this.admin.getApiAccess(id));
        // Undefined means the access is still on. A client whose access is off, or who has no key
        // data at all, counts as done, whoever revoked it.
        return apiKeyData?.isApiEnabled ? undefined : {};
      },
      message: REVOKED,
    };
  }

  /** The list is saved as a whole, so the change is applied to the latest version. */
  private save(change: (ips: string[]) => string[], onSaved?: () => void): Promise<void> {
    // Taken before any waiting, so reading and saving concern the same client even if the input
    // changes in between.
    const { id } = this.user();
    return this.saving.run(async () => {
      // The fetch is inside the attempt too: if the latest list can't be read, nothing is sent and
      // the failure is reported like a failed save.
      const isSaved = await this.attempt(async () => {
        const { apiKeyData } = await firstValueFrom(this.admin.getApiAccess(id));
        return firstValueFrom(this.admin.saveApiAddresses(id, change(apiKeyData?.ips ?? [])));
      });
      if (isSaved) onSaved?.();
    });
  }

  /**
   * Never rejects because of a failed request; callers must check the returned boolean. The reload
   * is started but not awaited, so true means the change was sent successfully, not that the
   * screen is already up to date.
   */
  private async attempt(send: () => Promise<unknown>): Promise<boolean> {
    try {
      await send();
      this.access.reload();
      return true;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    }
  }
}
