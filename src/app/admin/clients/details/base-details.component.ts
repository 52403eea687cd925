import { Directive, type Signal, inject, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { Address } from '@app/core/session/address';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { UserRecord } from '@app/core/session/user.record';
import { updateActiveUserObject, updateUser } from '@app/domain/people/clients.action';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { withChanges } from './changes';

type Held = UserRecord | null | undefined;

/** What the panels about an open client share: its record, a copy for their fields, and how that is saved. */
@Directive()
export abstract class BaseDetailsComponent {
  protected readonly service = inject(AuthenticatorService);
  protected readonly store = inject(Store);
  protected readonly loader = inject(LoaderService);
  protected readonly toaster = inject(ToasterService);

  /** As it is saved. */
  readonly original: Signal<Held> = this.store.selectSignal(getActiveUserObject);
  /** What holds by now, with the changes that are not saved yet. */
  readonly modified = linkedSignal<Held, Held>({
    source: () => this.original(),
    computation: (now, previous) =>
      now && previous?.source && isSameId(now.id, previous.source.id)
        ? withChanges(now, previous.source, previous.value)
        : now,
  });

  /** Takes back what is not saved. */
  reset(): void {
    this.modified.set(this.original());
  }

  /** Answers whether it is saved. If not, the changes stay. */
  async update(): Promise<boolean> {
    const client = this.modified();
    if (!client) return false;
    this.loader.setBusy();
    try {
      const { user } = await firstValueFrom(this.service.updateUser(withoutBlankAddresses(client)));
      this.take(user);
      return true;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Every list and panel shows what was saved. Who has opened another client by then keeps that one. */
  protected take(user: UserRecord): void {
    this.store.dispatch(updateUser({ user }));
    if (!isSameId(this.store.selectSignal(getActiveUserObject)()?.id, user.id)) return;
    this.reset();
    this.store.dispatch(updateActiveUserObject({ user }));
  }
}

const isBlank = (address: Address) => Object.values(address).every((text) => !text);

/** A list without a single address may stand for one that was never read: it must not replace the real one. */
function withoutBlankAddresses(client: UserRecord): UserRecord {
  const { company, profile } = client;
  const known = <T extends { address?: Address[] }>({ address, ...rest }: T) =>
    address && !address.every(isBlank) ? { ...rest, address } : rest;
  return {
    ...client,
    ...(company && { company: known(company) as typeof company }),
    ...(profile && { profile: known(profile) as typeof profile }),
  };
}
