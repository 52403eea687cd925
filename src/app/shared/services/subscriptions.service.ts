import { HttpClient } from '@angular/common/http';
import { Service, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { SubscriptionItem } from '@app/store/subscriptions/subscriptions.feature';
import { environment } from '@env';
import { endpoints } from '../data/endpoints';

/** The client company's own side of plans and subscriptions. */
@Service()
export class LumraSubscriptionsService {
  private readonly http = inject(HttpClient);
  private readonly base = environment.subscriptionsApiUrl;

  getUserSubscriptionPlans(): Promise<{ items: SubscriptionItem[] }> {
    return firstValueFrom(this.http.get<{ items: SubscriptionItem[] }>(this.base + endpoints.subscriptions.own));
  }
}
