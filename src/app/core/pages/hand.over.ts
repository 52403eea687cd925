import { Location } from '@angular/common';
import { Service, inject, untracked } from '@angular/core';
import { Router, type NavigationBehaviorOptions } from '@angular/router';
import { Store } from '@ngrx/store';

import { getAuthData } from '@app/core/session/auth.state';

type PageData = Readonly<Record<string, string | number | undefined>>;

/**
 * Passes data to the page that is being opened. It stays in the tab's history after signing out, so records are passed by id only
 * and read again, and the next user gets none of it.
 */
@Service()
export class HandOver {
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly auth = inject(Store).selectSignal(getAuthData);

  open(path: string, data: PageData, options?: NavigationBehaviorOptions): Promise<boolean> {
    return this.router.navigateByUrl(path, { ...options, state: { ...data, of: this.auth().profile?.id } });
  }

  received<T extends object>(): Partial<T> {
    const { of: userId, ...data } = (this.location.getState() ?? {}) as PageData;
    return userId === undefined || userId === untracked(this.auth).profile?.id ? (data as Partial<T>) : {};
  }
}
