import { Service, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import type { AdminNote } from '@app/domain/notes/notes.action';
import { SetAdminUsers } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import type { Operator } from '@app/domain/people/admin.state';
import { getAdminUsers } from '@app/domain/people/applicant.selector';

/** The operators that notes can mention, loaded once per session. */
@Service()
export class Colleagues {
  readonly loading = signal(false);
  private readonly admin = inject(AdminService);
  private readonly store = inject(Store);
  private readonly operators = this.store.selectSignal(getAdminUsers);

  async load(): Promise<void> {
    if (this.operators().length || this.loading()) return;
    this.loading.set(true);
    try {
      const { items } = await firstValueFrom(this.admin.getAllAdminRoles({ search: '' }));
      this.store.dispatch(SetAdminUsers(items));
    } catch {
      // Notes also work without mentions, and the next @ tries again.
    } finally {
      this.loading.set(false);
    }
  }

  /** Operators whose full name contains the text. */
  matching(text: string): Operator[] {
    return this.operators().filter((operator) => nameOf(operator).toLowerCase().includes(text.toLowerCase()));
  }

  /**
   * Returns who is still tagged in a note once its text has been changed. If a colleague's name is unknown, any remaining mention
   * may be theirs.
   */
  async stillTagged(
    { tagUserIds, authorUserRecordId, description }: AdminNote,
    text = '',
  ): Promise<number[] | undefined> {
    await this.load();
    return tagUserIds?.filter((id) => {
      const { firstName = '' } = this.operators().find((operator) => isSameId(operator.id, id)) ?? {};
      return isSameId(id, authorUserRecordId) || !mentions(description, firstName) || mentions(text, firstName);
    });
  }

  nameOf(id: number | undefined): string {
    const colleague = this.operators().find((operator) => isSameId(operator.id, id));
    return colleague ? nameOf(colleague) : '';
  }
}

/** Whether the text mentions somebody with this first name, or anybody if it's empty. "@Anna" doesn't mention Ann. */
const mentions = (text = '', firstName: string): boolean =>
  text
    .split(`@${firstName}`)
    .slice(1)
    .some((rest) => !firstName || !/^\p{L}/u.test(rest));

export const nameOf = ({ firstName, lastName }: Operator): string => `${firstName ?? ''} ${lastName ?? ''}`;
