/*
 * Declares the inputs of the confirmation step, an order and a request that may both be undefined,
 * and its event for a forced reload.
 */
import { Component, input, output } from '@angular/core';

import type { AnyRecord, Order } from '@app/shared/models/money';
import { SendStep } from '../../send.types';

/** How far the money has come. */
@Component({ selector: 'v-confirmation', template: '<ng-template #footer />' })
export class ConfirmationComponent extends SendStep {
  readonly order = input<Order>();
  readonly request = input<AnyRecord>();
  readonly onForceReload = output<void>();
}
