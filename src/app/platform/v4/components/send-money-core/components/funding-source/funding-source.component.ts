import { Component, input, output } from '@angular/core';

import type { Order } from '@app/shared/models/money';
import type { UsageClaim } from '@app/shared/models/wallet';
import { SendStep } from '../../send.types';

/** Where a client who pays an order by bank transfer sends the money. */
@Component({ selector: 'v-funding-source', template: '<ng-template #footer />' })
export class FundingSourceComponent extends SendStep {
  readonly order = input.required<Order>();
  readonly claimResponse = input<UsageClaim>();
  readonly onUpdateOrder = output<Order>();
}
