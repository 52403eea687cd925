import { Component } from '@angular/core';

/** The place of a payment's processor. There is nothing to tell of any yet. */
@Component({ selector: 'app-payment-processor', template: '' })
export class PaymentProcessorComponent {}
