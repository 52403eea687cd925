import { Directive, type Signal, computed, inject, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { mergeChangedFields, mergeChanges } from '@app/core/helpers/changes';
import { Utils } from '@app/core/helpers/utils';
import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import type { Address } from '@app/core/session/address';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import { updateActiveUserObject, updateUser } from '@app/domain/people/clients.action';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { signInCode } from '@app/domain/people/sign.in.code';
import { type RecordField, copyFields } from './record.fields';

type OptionalUser = UserRecord | null | undefined;

/** Base class of the panels about the open client: its record, an editable copy, and how changes are saved. */
@Directive()
export abstract class BaseDetailsComponent {
  protected readonly service = inject(AuthenticatorService);
  protected readonly admin = inject(AdminService);
  protected readonly store = inject(Store);
  protected readonly loader = inject(LoaderService);
  protected readonly toaster = inject(ToasterService);
  protected readonly inTurn = inTurn();
  private readonly signInCode = signInCode();

  protected readonly activeClient = this.store.selectSignal(getActiveUserObject);

  /** The record as saved. */
  readonly original: Signal<OptionalUser> = this.activeClient;
  /** The current record with the unsaved changes. */
  readonly modified = linkedSignal<OptionalUser, OptionalUser>({
    source: computed(() => this.original()),
    computation: (current, previous) =>
      current && previous?.source && isSameId(current.id, previous.source.id)
        ? mergeChanges(current, previous.source, previous.value)
        : current,
  });

  /** Discards unsaved changes to the given fields, or to all. */
  reset(fields?: readonly RecordField[]): void {
    const [saved, client] = [this.original(), this.modified()];
    this.modified.set(fields && saved && client ? copyFields(client, saved, fields) : saved);
  }

  /** Saves the changes to the given fields, or to all. Returns whether they were saved; if not, they stay in the form. */
  async update(fields?: readonly RecordField[]): Promise<boolean> {
    const [saved, changed] = [this.original(), this.modified()];
    if (!saved || !changed) return false;
    const edited = fields ? copyFields(saved, changed, fields) : changed;
    const code = await this.signInCode(saved.profile, edited.profile);
    if (code === undefined) return false;
    this.loader.setBusy();
    try {
      await this.inTurn(['client', saved.id], async () => {
        // Each part of a record is saved as a whole, and a colleague may have changed other fields in it.
        const { user: current } = await firstValueFrom(this.admin.getUserDetails(saved.id));
        const changes = withoutUnknownAddresses(mergeChangedFields(current, saved, edited), saved, edited);
        const response = await firstValueFrom(this.service.updateUser({ ...changes, id: saved.id }, code));
        this.take(response.user ?? { ...current, ...changes }, fields);
      });
      return true;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Updates the client in the lists, and in the open panels unless another client has been opened. */
  protected take(user: UserRecord, fields?: readonly RecordField[]): void {
    this.store.dispatch(updateUser({ user }));
    if (!isSameId(this.activeClient()?.id, user.id)) return;
    this.reset(fields);
    this.store.dispatch(updateActiveUserObject({ user }));
  }
}

const isBlank = (address: Address) => Object.values(address).every((text) => !text);
const hasAddress = (part?: { address?: Address[] } | null) => !!part?.address && !part.address.every(isBlank);

/**
 * Leaves out address lists that are entirely blank, unless the user has emptied them: the real addresses may never have been
 * loaded, and must be kept.
 */
function withoutUnknownAddresses(
  client: Partial<UserRecord>,
  saved: UserRecord,
  edited: UserRecord,
): Partial<UserRecord> {
  const parts = (['company', 'profile'] as const)
    .filter((name) => client[name] && !hasAddress(client[name]))
    .filter((name) => !hasAddress(saved[name]) || hasAddress(edited[name]))
    .map((name) => [name, Utils.omit(['address'], client[name]!)]);
  return { ...client, ...Object.fromEntries(parts) };
}
