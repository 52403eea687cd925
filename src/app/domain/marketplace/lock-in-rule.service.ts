import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '@env';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';

/** The percentages of a trade and of a bid that stay locked in the wallet while they're open. */
export interface LockInRule {
  tradeLockedPercent?: number;
  offerLockedPercent?: number;
}

@Service()
export class LockInRuleService {
  private readonly api = backEndClient(environment.apiUrl);

  /** Returns no rule if the platform hasn't set one for the currency. */
  getLockInRule(currencyId: number | string): Promise<{ response?: LockInRule }> {
    return firstValueFrom(
      this.api.get<{ response?: LockInRule }>(endpoint(agreedEndpoints.orders.lockPercent, { currencyId })),
    );
  }
}
