/*
 * Adapts the general active case to a client: it says who wrote an entry and under which stamp
 * replies are sent.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { getUserProfileData } from '@app/core/session/session.selector';
import { ActiveCase } from '@app/domain/cases/active.case';
import type { ConversationEntry, PersonStamp } from '@app/domain/cases/case';
import { writerOf } from '@app/domain/cases/person.stamp';

/** The case that the client has open. */
export class ClientCase extends ActiveCase {
  private readonly user = inject(Store).selectSignal(getUserProfileData);

  readonly writerOf = (entry: ConversationEntry): PersonStamp => {
    const writer = writerOf(entry, this.user());
    // For a writer of type user the team is blanked, on a copy, so the stamp it came from stays
    // unchanged.
    return writer.type === 'user' ? { ...writer, team: '' } : writer;
  };

  /**
   * Reference and id are undefined while no profile is loaded.
   */
  protected author(): PersonStamp {
    const { reference, id } = this.user()?.profile ?? {};
    return {
      clientReference: reference,
      firstName: 'client',
      lastName: '',
      type: 'user',
      email: 'client email',
      lumraId: id,
    };
  }
}
