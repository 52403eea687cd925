import { Component, computed, input, linkedSignal } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import type { AccessEntry } from '@app/domain/cases/case';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { NO_CLIENT, clientPart } from '@app/domain/cases/operators/case.rules';
import { TicketSetting } from './ticket.setting';

/** Settings tab for including the client in a case. */
@Component({
  selector: 'app-ticket-setting-client',
  imports: [BrioCheckboxComponent],
  template: `
    <br-checkbox
      [label]="clientPart(ticket().isPrivate)"
      [hint]="isClientOwner() ? 'The client raised this case, so this can’t be changed.' : ''"
      [disabled]="isClientOwner()"
      [(checked)]="isWanted"
    />
  `,
})
export class TicketSettingClientComponent extends TicketSetting {
  /** The client behind the case, if known. */
  readonly user = input<UserRecord>();

  protected readonly clientPart = clientPart;
  /** Whether the client is included in the saved case. */
  protected readonly includeClient = computed(() => !!this.ticket().permissions?.some(isClient));
  protected readonly isClientOwner = computed(
    () => !!this.ticket().permissions?.some((entry) => entry.accessLevel === 'owner' && isClient(entry)),
  );
  protected readonly isWanted = linkedSignal(() => this.includeClient());
  readonly isReady = computed(() => this.isWanted() !== this.includeClient());

  onSubmit(): Promise<void> | undefined {
    const [isWanted, user] = [this.isWanted(), this.user()];
    if (isWanted === this.includeClient() || this.isClientOwner()) return undefined;
    if (isWanted && !user) {
      this.toaster.error(NO_CLIENT);
      return undefined;
    }
    return this.save(
      async () => {
        const { permissions = [] } = await this.held();
        const others = permissions.filter(({ accessLevel }) => accessLevel !== 'client');
        return { permissions: isWanted ? [...others, entryOf(user!)] : others };
      },
      () => undefined,
    );
  }
}

function isClient({ user }: AccessEntry): boolean {
  return user.type === 'user';
}

function entryOf({ id, profile }: UserRecord): AccessEntry {
  const user = { clientReference: profile?.reference, type: 'user', lumraId: id, team: 'Normal User' } as const;
  return { accessLevel: 'client', user };
}
