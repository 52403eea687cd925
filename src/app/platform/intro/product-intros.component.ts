/*
 * Gives five products their introduction pages, which differ only in selector and product record.
 * The shared template hands `product` to the frame and calls the inherited `skip()` when the frame
 * emits `skip`, so storing the flag and navigating stay in the base class.
 */
import { Component } from '@angular/core';

import { IntroFrameComponent } from './intro-frame.component';
import { ProductIntro } from './product.intro';
import { products } from './products';

/**
 * The names in it are resolved against each component that uses it, so such a class has to extend
 * `ProductIntro` and import the frame.
 */
const template = '<app-intro-frame [product]="product" (skip)="skip()" />';

@Component({ selector: 'v-collect-intro', imports: [IntroFrameComponent], template })
export class CollectIntroComponent extends ProductIntro {
  protected readonly product = products.collect;
}

@Component({ selector: 'v-convert-intro', imports: [IntroFrameComponent], template })
export class ConvertIntroComponent extends ProductIntro {
  protected readonly product = products.convert;
}

@Component({ selector: 'v-customer-hub-intro', imports: [IntroFrameComponent], template })
export class CustomerHubIntroComponent extends ProductIntro {
  protected readonly product = products.customerHub;
}

@Component({ selector: 'v-hold-intro', imports: [IntroFrameComponent], template })
export class HoldIntroComponent extends ProductIntro {
  protected readonly product = products.hold;
}

@Component({ selector: 'v-pay-intro', imports: [IntroFrameComponent], template })
export class PayIntroComponent extends ProductIntro {
  protected readonly product = products.pay;
}
