import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store } from '@ngrx/store';

import { latestAllowances, offeredPlans } from './client.plans';
import * as effects from './subscriptions.effects';
import {
  getAllowances,
  getLumraSubscriptionState,
  loadLumraUserPlans,
  refreshLumraUserSubscriptions,
  setLumraUserSubscriptionData,
  updateLumraUserSubscriptions,
} from './subscriptions.feature';

const plan = (id: string, amount: number, fields: object = {}) => ({
  id,
  name: id,
  price: { amount, currency: 'GBP' },
  isActive: true,
  ...fields,
});

describe('plans offered to a company', () => {
  it('are the three cheapest standard plans, then its own at any price', () => {
    const standard = [30, 10, 50, 20, 40].map((amount) => plan(`p${amount}`, amount));
    const ownPlan = plan('own', 5, { companyId: '7' });
    const others = [plan('other', 1, { companyId: '8' }), plan('old', 2, { companyId: '7', isActive: false })];
    const { plans, customPlan } = offeredPlans([...standard, ...others, ownPlan], '7');
    expect(plans.map(({ id }) => id)).toEqual(['p10', 'p20', 'p30', 'own']);
    expect(customPlan?.id).toBe('own');
    expect(plans[0].price.symbol).toBe('£');
  });

  it('have the usage of the latest month', () => {
    const month = (year: number, month: number) => ({ year, month, allowances: { lumralocalUsages: year + month } });
    expect(latestAllowances([month(2026, 0), month(2025, 11), month(2026, 2)])).toEqual({ lumralocalUsages: 2028 });
  });
});

describe('the subscription store', () => {
  let store: Store;
  let http: HttpTestingController;
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  const state = () => store.selectSignal(getLumraSubscriptionState)();
  const respond = async (path: string, body: object | null, status = 200) => {
    const requests = http.match(({ url }) => url.includes(path));
    for (const request of requests) request.flush(body, { status, statusText: `${status}` });
    await settle();
    return requests.length;
  };
  const subscriptionItems = [
    { id: 's1', planId: 'start', startedAt: '2026-02-01' },
    { id: 's2', planId: 'grow', startedAt: '2026-03-01' },
  ];
  const respondWithPlans = async () => {
    await respond('/plans/offered', { items: [plan('grow', 20), plan('start', 10)] });
    await respond('/plans/start', plan('start', 10));
    await respond('/plans/grow', plan('grow', 20));
  };

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideEffects(effects)],
    });
    store = TestBed.inject(Store);
    http = TestBed.inject(HttpTestingController);
  });

  it('loads plans and allowances once, and again on a refresh', async () => {
    store.dispatch(updateLumraUserSubscriptions({ subscriptionItems }));
    store.dispatch(loadLumraUserPlans({ companyId: '7' }));
    store.dispatch(loadLumraUserPlans({ companyId: '7' }));
    await respond('/s1/allowances', { items: [{ year: 2026, month: 1, allowances: { lumralocalUsages: 3 } }] });
    await respondWithPlans();
    expect(state()).toMatchObject({
      loading: false,
      plans: [{ id: 'start' }, { id: 'grow' }],
      currentPlan: { id: 'start', startedAt: '2026-02-01' },
      nextPlan: { id: 'grow', startedAt: '2026-03-01' },
    });
    expect(store.selectSignal(getAllowances)()).toEqual({ lumralocalUsages: 3 });

    store.dispatch(loadLumraUserPlans({ companyId: '7' }));
    http.verify();

    store.dispatch(refreshLumraUserSubscriptions({ companyId: '7' }));
    await respond('/subscriptions/own', { items: subscriptionItems.slice(1) });
    expect(await respond('/s2/allowances', { items: [] })).toBe(1);
    await respondWithPlans();
    expect(state()).toMatchObject({ currentPlan: { id: 'grow' }, nextPlan: undefined, allowances: undefined });
  });

  it('keeps its plans if they cannot be reloaded, and says why', async () => {
    store.dispatch(updateLumraUserSubscriptions({ subscriptionItems }));
    store.dispatch(setLumraUserSubscriptionData({ payload: { nextPlan: plan('grow', 20) } }));
    store.dispatch(loadLumraUserPlans({ companyId: '7' }));
    await respond('/plans/offered', { message: 'Down for a moment.' }, 500);
    expect(state()).toMatchObject({ loading: false, error: 'Down for a moment.', nextPlan: { id: 'grow' } });
  });
});
