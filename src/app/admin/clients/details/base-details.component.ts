import { Directive, type Signal, computed, inject, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { mergeChangedFields, mergeChanges } from '@app/core/helpers/changes';
import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { Address } from '@app/core/session/address';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import { updateActiveUserObject, updateUser } from '@app/domain/people/clients.action';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { signInCode } from '@app/domain/people/sign.in.code';
import { type RecordField, copyFields } from './record.fields';

type Held = UserRecord | null | undefined;

/** What the panels about an open client share: its record, a copy for their fields, and how that is saved. */
@Directive()
export abstract class BaseDetailsComponent {
  protected readonly service = inject(AuthenticatorService);
  protected readonly admin = inject(AdminService);
  protected readonly store = inject(Store);
  protected readonly loader = inject(LoaderService);
  protected readonly toaster = inject(ToasterService);
  private readonly signInCode = signInCode();

  protected readonly active = this.store.selectSignal(getActiveUserObject);

  /** As it is saved. */
  readonly original: Signal<Held> = this.active;
  /** What holds by now, with the changes that are not saved yet. */
  readonly modified = linkedSignal<Held, Held>({
    source: computed(() => this.original()),
    computation: (now, previous) =>
      now && previous?.source && isSameId(now.id, previous.source.id)
        ? mergeChanges(now, previous.source, previous.value)
        : now,
  });

  /** Takes back what is not saved, of these fields or of all. */
  reset(fields?: readonly RecordField[]): void {
    const [saved, client] = [this.original(), this.modified()];
    this.modified.set(fields && saved && client ? copyFields(client, saved, fields) : saved);
  }

  /** Saves what was edited in these fields, or in all. Answers whether it is done; if not, the changes stay. */
  async update(fields?: readonly RecordField[]): Promise<boolean> {
    const [saved, changed] = [this.original(), this.modified()];
    if (!saved || !changed) return false;
    const edited = fields ? copyFields(saved, changed, fields) : changed;
    const code = await this.signInCode(saved.profile, edited.profile);
    if (code === undefined) return false;
    this.loader.setBusy();
    try {
      // Each part of a record is saved as a whole, and a colleague may have changed something else in it.
      const { user: now } = await firstValueFrom(this.admin.getUserDetails(saved.id));
      const changes = withoutBlankAddresses(mergeChangedFields(now, saved, edited));
      const answer = await firstValueFrom(this.service.updateUser({ ...changes, id: saved.id }, code));
      this.take(answer.user ?? { ...now, ...changes }, fields);
      return true;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Every list and panel shows what was saved. Who has opened another client by then keeps that one. */
  protected take(user: UserRecord, fields?: readonly RecordField[]): void {
    this.store.dispatch(updateUser({ user }));
    if (!isSameId(this.active()?.id, user.id)) return;
    this.reset(fields);
    this.store.dispatch(updateActiveUserObject({ user }));
  }
}

const isBlank = (address: Address) => Object.values(address).every((text) => !text);

/** A list without a single address may stand for one that was never read: it must not replace the real one. */
function withoutBlankAddresses(client: Partial<UserRecord>): Partial<UserRecord> {
  const { company, profile } = client;
  const known = <T extends { address?: Address[] }>({ address, ...rest }: T) =>
    address && !address.every(isBlank) ? { ...rest, address } : rest;
  return {
    ...client,
    ...(company && { company: known(company) as typeof company }),
    ...(profile && { profile: known(profile) as typeof profile }),
  };
}
