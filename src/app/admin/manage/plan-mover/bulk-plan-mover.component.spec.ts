/*
 * Checks how the plan mover recognises a finished move, using a fake pricing service and a fake
 * `run` that calls the check three times while subscriptions change in between. The confirmation
 * is stubbed as well, so the test calls its callback itself.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { OnceOnly } from '@app/core/requests/once.only';
import { LumraPricingService } from '@app/domain/subscriptions/pricing.service';
import { BulkPlanMoverComponent } from './bulk-plan-mover.component';

it("treats a move as done once the plan's own clients are on the new plan, not when as many others are", async () => {
  const plans = ['start', 'grow', 'scale'].map((id) => ({ id, name: id, isActive: true, price: { amount: 9 } }));
  // The position in the list serves as the company id: `onPlans('start', 'grow')` puts company 0
  // on start and company 1 on grow.
  const onPlans = (...ids: string[]) => of({ items: ids.map((planId, companyId) => ({ companyId, planId })) });
  const getAllActiveSubscriptions = vi.fn().mockReturnValue(onPlans('start', 'grow'));
  const results: unknown[] = [];
  const run = async ({ resultIfDone }: { resultIfDone: () => Promise<unknown> }) => {
    results.push(await resultIfDone());
    getAllActiveSubscriptions.mockReturnValue(onPlans('scale', 'grow'));
    // Company 0 has now joined scale, so one client is there, as many as were on grow. Company 1
    // hasn't moved, so the answer must still be `undefined`.
    results.push(await resultIfDone());
    getAllActiveSubscriptions.mockReturnValue(onPlans('scale', 'scale'));
    results.push(await resultIfDone());
  };
  TestBed.configureTestingModule({
    providers: [
      {
        provide: LumraPricingService,
        useValue: { getPricingPlans: () => of({ items: plans }), getAllActiveSubscriptions },
      },
      { provide: OnceOnly, useValue: { run } },
    ],
  });
  const showWithCode = vi.spyOn(TestBed.inject(ConfirmationModalService), 'showWithCode').mockReturnValue();
  const fixture = TestBed.createComponent(BulkPlanMoverComponent);
  const page = fixture.componentInstance;
  // The plans must have loaded, or `move` would find no valid target and stop.
  await fixture.whenStable();
  page['fromPlanId'].set('grow');
  page['newPlanId'].set('scale');
  page['move']();
  await showWithCode.mock.calls[0][0].callback('' as ConfirmationCode);
  expect(results).toEqual([undefined, undefined, { success: true }]);
});
