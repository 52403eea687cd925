/*
 * Runs the team and subscription effects against a fake back end, from a dispatched action through
 * the request to a selector. The cases cover loading once, sorting, and a sign-out while requests
 * are still open. Nothing is answered by itself: each test takes its requests from `http` and
 * flushes those it wants answered.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store } from '@ngrx/store';

import { Logout } from './core/session/auth.action';
import { companyHasManageTeamAccess, loadAvailableTeamPermissions } from './core/permissions/client.team.permissions';
import {
  getLumraPricingFeatureEnabled,
  getLumraUserSubscriptions,
  loadLumraUserSubscriptions,
} from './domain/subscriptions/subscriptions.feature';
import * as teamEffects from './domain/team/team.effects';
import * as subscriptionEffects from './domain/subscriptions/subscriptions.effects';

const rolePermissions = [{ permission: { id: 1, name: 'Manage Team' }, accessLevel: 'WRITE' }];
/**
 * The later one comes first, so storing them in the order received would fail the test.
 */
const items = [
  { id: 'later', planId: 'b', startedAt: '2026-03-01' },
  { id: 'earlier', planId: 'a', startedAt: '2026-02-01' },
];

describe('the store after sign-in', () => {
  let store: Store;
  let http: HttpTestingController;
  // `match` also removes what it finds from the open requests, so each call returns those sent
  // since the last one. That is why a length of 0 after the third `load` proves that nothing more
  // was sent.
  const permissionRequests = (companyId: number) => http.match(({ url }) => url.includes(`/${companyId}`));
  const settle = () => new Promise((resolve) => setTimeout(resolve));

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideEffects(teamEffects, subscriptionEffects)],
    });
    store = TestBed.inject(Store);
    http = TestBed.inject(HttpTestingController);
  });

  it('loads team permissions once, but again after a failure', () => {
    const load = () => store.dispatch(loadAvailableTeamPermissions({ companyId: 7 }));
    load();
    // The failure must not count as loaded, or the next `load` would send no request to answer.
    permissionRequests(7)[0].flush(null, { status: 500, statusText: 'Down' });
    load();
    permissionRequests(7)[0].flush({ rolePermissions });
    load();
    expect(permissionRequests(7)).toHaveLength(0);
    expect(store.selectSignal(companyHasManageTeamAccess)()).toBe(true);
  });

  it('stores subscriptions oldest first, and enables the pricing feature', async () => {
    store.dispatch(loadLumraUserSubscriptions());
    http.match(() => true)[0].flush({ items });
    await settle();
    expect(
      store
        .selectSignal(getLumraUserSubscriptions)()
        .map(({ id }) => id),
    ).toEqual(['earlier', 'later']);
    expect(store.selectSignal(getLumraPricingFeatureEnabled)()).toBe(true);
  });

  it("keeps one company's data from the next user who signs in", async () => {
    store.dispatch(loadLumraUserSubscriptions());
    const [subscriptionRequest] = http.match(() => true);
    store.dispatch(loadAvailableTeamPermissions({ companyId: 7 }));
    const [firstRequest] = permissionRequests(7);
    store.dispatch(Logout());
    store.dispatch(loadAvailableTeamPermissions({ companyId: 8 }));
    expect(firstRequest.cancelled).toBe(true);
    expect(permissionRequests(8)).toHaveLength(1);

    // This request is still open after the sign-out, as `flush` throws for a cancelled one. So the
    // store itself has to ignore an answer that arrives late.
    subscriptionRequest.flush({ items });
    await settle();
    expect(store.selectSignal(getLumraPricingFeatureEnabled)()).toBe(false);
  });
});
