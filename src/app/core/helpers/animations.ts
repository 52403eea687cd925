import { animate, group, query, style, transition, trigger } from '@angular/animations';

const slide = (view: ':enter' | ':leave', from: string, to: string) =>
  query(
    view,
    [
      style({ transform: `translateX(${from})` }),
      animate('0.6s ease-in-out', style({ transform: `translateX(${to})` })),
    ],
    { optional: true },
  );

/** Slides the next routed view in from the right when the route's state becomes "Onboarding". */
export const slideInAnimation = trigger('routeAnimations', [
  transition('* => Onboarding', [
    query(':enter, :leave', style({ position: 'fixed', width: '100%' }), { optional: true }),
    group([slide(':enter', '100%', '0%'), slide(':leave', '0%', '-100%')]),
  ]),
]);

/** Fades an element in; when it leaves, it is gone at once. */
export const fadeInAnimation = trigger('enterAnimation', [
  transition(':enter', [
    style({ transform: 'translateZ(100px)', opacity: 0 }),
    animate('1000ms', style({ transform: 'translateZ(0)', opacity: 1 })),
  ]),
  transition(':leave', [
    style({ transform: 'translateZ(0)', opacity: 0 }),
    animate('10ms', style({ transform: 'translateZ(100px)', opacity: 0 })),
  ]),
]);
