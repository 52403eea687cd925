import { Service, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { fullNameOf } from '@app/core/helpers/full.name';
import { AdminService } from '@app/domain/people/admin.service';

export interface ClientName {
  /** The company's name, or the person's if there's no company. */
  name: string;
  person: string;
  reference?: string;
}

/** The names of the users in ledger entries, each loaded once. */
@Service()
export class ClientNames {
  private readonly admin = inject(AdminService);
  private readonly requestedIds = new Set<string>();
  private readonly namesById = signal<Record<string, ClientName>>({});

  of(userId: number | string | undefined): ClientName | undefined {
    return this.namesById()[`${userId}`];
  }

  load(userIds: (number | string | undefined)[]): void {
    for (const id of new Set(userIds.filter(Boolean).map(String)))
      if (!this.requestedIds.has(id)) void this.loadName(id);
  }

  /** After a failure, the next list that contains the user tries again. */
  private async loadName(id: string): Promise<void> {
    this.requestedIds.add(id);
    try {
      const { user } = await firstValueFrom(this.admin.getUserDetails(id));
      const person = fullNameOf(user.profile);
      const name = { name: user.company?.companyName ?? person, person, reference: user.profile?.reference };
      this.namesById.update((names) => ({ ...names, [id]: name }));
    } catch {
      this.requestedIds.delete(id);
    }
  }
}
