import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import type { Page } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { endpoint, endpoints } from '@app/core/requests/endpoints';
import { environment } from '@env';
import type { Wallet } from './wallet';

/** The store's requests for wallets. This is loaded from the start, `WalletService` with the pages that use it. */
@Service()
export class UserWalletsService {
  private readonly api = backEndClient(environment.apiUrl);

  getUserWallets({ userId, ...query }: { userId: number | string; listAll?: boolean }): Observable<Page<Wallet>> {
    return this.api.list(endpoint(endpoints.wallets.ofUser, { userId }), query);
  }
}
