import { Component } from '@angular/core';

/** A placeholder for a payment's processor, which has nothing to show yet. */
@Component({ selector: 'app-payment-processor', template: '' })
export class PaymentProcessorComponent {}
