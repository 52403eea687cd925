/*
 * Includes the client in a case, or takes them out, with one checkbox. `includeClient` is the
 * saved state and `shouldInclude` the edited one; the tab can be saved while they differ. After a
 * save, the parent passes in the updated case, which makes them equal again.
 */
import { Component, computed, input, linkedSignal } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import type { AccessEntry } from '@app/domain/cases/case';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { MISSING_CLIENT_ERROR, clientAccessText } from '@app/domain/cases/operators/case.rules';
import { TicketSetting } from './ticket.setting';

/** Settings tab for including the client in a case. */
@Component({
  selector: 'app-ticket-setting-client',
  imports: [BrioCheckboxComponent],
  template: `
    <br-checkbox
      [label]="clientAccessText(ticket().isPrivate)"
      [hint]="isClientOwner() ? 'The client raised this case, so this can’t be changed.' : ''"
      [disabled]="isClientOwner()"
      [(checked)]="shouldInclude"
    />
  `,
})
export class TicketSettingClientComponent extends TicketSetting {
  /** The client behind the case, if known. */
  readonly user = input<UserRecord>();

  protected readonly clientAccessText = clientAccessText;
  /** Whether the client is included in the saved case. */
  protected readonly includeClient = computed(() => !!this.ticket().permissions?.some(isClient));
  /**
   * An owner entry can't be taken away here, so the checkbox is disabled and `onSubmit` does
   * nothing.
   */
  protected readonly isClientOwner = computed(
    () => !!this.ticket().permissions?.some((entry) => entry.accessLevel === 'owner' && isClient(entry)),
  );
  /**
   * Starts again from the saved state when that flips. Other updates of the case leave an unsaved
   * choice alone.
   */
  protected readonly shouldInclude = linkedSignal(() => this.includeClient());
  readonly isReady = computed(() => this.shouldInclude() !== this.includeClient());

  onSubmit(): Promise<void> | undefined {
    // Both are read before the save starts, so a later click can't alter what is being sent.
    const [shouldInclude, user] = [this.shouldInclude(), this.user()];
    if (shouldInclude === this.includeClient() || this.isClientOwner()) return undefined;
    if (shouldInclude && !user) {
      this.toaster.error(MISSING_CLIENT_ERROR);
      return undefined;
    }
    return this.save(
      async () => {
        const { permissions = [] } = await this.readCurrent();
        // Dropping the `client` entries before adding one prevents a duplicate if a colleague has
        // included the client in the meantime.
        const others = permissions.filter(({ accessLevel }) => accessLevel !== 'client');
        return { permissions: shouldInclude ? [...others, entryOf(user!)] : others };
      },
      () => undefined,
    );
  }
}

/**
 * Goes by the type of user, not the access level, so a client who owns the case counts too.
 */
function isClient({ user }: AccessEntry): boolean {
  return user.type === 'user';
}

function entryOf({ id, profile }: UserRecord): AccessEntry {
  const user = { clientReference: profile?.reference, type: 'user', lumraId: id, team: 'Normal User' } as const;
  return { accessLevel: 'client', user };
}
