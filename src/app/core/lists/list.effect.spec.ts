/*
 * Runs listEffect against a real store and router, with requests that are answered by hand. A
 * dispatched load or refresh goes through both the reducer and the effect; the effect's request
 * lands in a shared array, and the test answers it by index to control order, failure and overlap.
 * What counts is the resulting state and the number of requests, as a needless reload is as wrong
 * as a missing one. The last test calls the list functions directly.
 */
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { Store, createAction, createFeature, createReducer, on, props, provideState, provideStore } from '@ngrx/store';
import { Subject } from 'rxjs';

import { Logout } from '@app/core/session/auth.action';
import { PagedResponse, emptyList, listChanges as list } from './paged.list';
import { listEffect } from './list.effect';

interface Query {
  page: number;
  userId?: string;
}
interface Row {
  id: number;
}

const load = createAction('load', props<Query>());
const refresh = createAction('refresh', props<Query>());
/**
 * Carries the query along with the rows, so the state can tell which query they belong to.
 */
const set = createAction('set', props<{ payload: PagedResponse<Row>; query: Query }>());
const failure = createAction('failure', props<{ message: string }>());
const remove = createAction('remove', props<Row>());
/**
 * The reducer has no case for it, but the effect emits it when a list is opened with its rows
 * already on screen.
 */
const fromStore = createAction('from store');

/**
 * Load and refresh differ only in the last argument of startLoading. The action's type is taken
 * out first, as it isn't part of the query.
 */
const rows = createFeature({
  name: 'rows',
  reducer: createReducer(
    emptyList<Row, Query>(),
    on(load, (state, { type: _, ...query }) => list.startLoading(state, query)),
    on(refresh, (state, { type: _, ...query }) => list.startLoading(state, query, true)),
    on(set, (state, { payload, query }) => list.set(state, payload, query)),
    on(remove, (state, { id }) => list.remove(state, id)),
    on(failure, (state, { message }) => list.fail(state, message)),
  ),
});

describe('a paged list', () => {
  const requests: { query: Query; response: Subject<PagedResponse<Row>> }[] = [];
  const request = vi.fn((query: Query) => {
    const response = new Subject<PagedResponse<Row>>();
    requests.push({ query, response });
    return response;
  });
  // Created once for all tests, but its body runs anew whenever a test provides it, so no running
  // query or remembered path carries over.
  const effect = listEffect<Query, PagedResponse<Row>>({
    load,
    refresh,
    list: (state) => rows.selectRowsState(state as any),
    request: () => request,
    set: (payload, query) => set({ payload, query }),
    failure: (message) => failure({ message }),
    fromStore,
  });
  let store: Store;
  const state = () => store.selectSignal(rows.selectRowsState)();
  // Leaves the request open, so its query still counts as running and the same one wouldn't be
  // sent again.
  const respond = (index: number, id: number) =>
    requests[index].response.next({ items: [{ id }], metadata: { total: 9 } });

  // Completing the response ends the running query, after which the same one can be sent again.
  // The total stays at 12 however few rows are given, which the tests on refilling depend on.
  const finish = (index: number, ids: number[]) => {
    requests[index].response.next({ items: ids.map((id) => ({ id })), metadata: { total: 12 } });
    requests[index].response.complete();
  };

  beforeEach(() => {
    // Emptied in place, because the request mock and the helpers hold on to this array.
    requests.length = 0;
    TestBed.configureTestingModule({
      providers: [
        provideStore(),
        provideState(rows),
        provideEffects({ effect }),
        provideRouter([
          { path: 'lists', pathMatch: 'full', redirectTo: 'lists/first' },
          { path: '**', children: [] },
        ]),
      ],
    });
    store = TestBed.inject(Store);
  });

  it('shows the response to the latest query, and sends a running query only once', () => {
    store.dispatch(load({ page: 1 }));
    store.dispatch(load({ page: 1 }));
    store.dispatch(load({ page: 2 }));
    expect(requests.map(({ query }) => query.page)).toEqual([1, 2]);
    respond(1, 20);
    // The query for page 2 has already unsubscribed from this response, so it must change nothing.
    respond(0, 10);
    expect(state()).toMatchObject({ items: [{ id: 20 }], total: 9, loading: false });
  });

  it('reloads each time it opens, keeps its rows until then and if that fails, and shows as loading if it is empty', () => {
    store.dispatch(load({ page: 1 }));
    finish(0, [10]);
    store.dispatch(load({ page: 1 }));
    expect(state()).toMatchObject({ items: [{ id: 10 }], loading: false });
    requests[1].response.error({ error: { message: 'Closed' } });
    expect(state()).toMatchObject({ items: [{ id: 10 }], error: 'Closed' });
    store.dispatch(load({ page: 1 }));
    requests[2].response.next({ items: [], metadata: { total: 0 } });
    requests[2].response.complete();
    // The same query was loaded before, but without rows there is nothing to keep on screen.
    store.dispatch(load({ page: 1 }));
    expect(state()).toMatchObject({ items: [], loading: true });
  });

  it('keeps no rows of another page when a page fails to load', () => {
    store.dispatch(load({ page: 1 }));
    finish(0, [10]);
    store.dispatch(load({ page: 2 }));
    requests[1].response.error({ error: { message: 'Closed' } });
    expect(state()).toMatchObject({ items: [], error: 'Closed' });
  });

  it('reloads when the page that shows it is opened again', async () => {
    const router = TestBed.inject(Router);
    store.dispatch(load({ page: 1 }));
    finish(0, [10]);
    await router.navigateByUrl('/');
    await router.navigateByUrl('/');
    expect(requests.map(({ query }) => query)).toEqual([{ page: 1 }, { page: 1 }]);
    await router.navigateByUrl('/lists');
    // The redirect ends at /lists/first, and that path is remembered with this load. Opening
    // /lists again leads there too, so it has to count as the same page.
    store.dispatch(load({ page: 2 }));
    finish(2, [20]);
    await router.navigateByUrl('/lists');
    expect(requests.map(({ query }) => query.page)).toEqual([1, 1, 2, 2]);
    // The last load belongs to another path, so opening this page twice requests nothing.
    await router.navigateByUrl('/elsewhere');
    await router.navigateByUrl('/elsewhere');
    expect(requests).toHaveLength(4);
  });

  it('shows no rows of another client, nor of an ended session', () => {
    store.dispatch(load({ page: 1, userId: 'a' }));
    respond(0, 10);
    store.dispatch(load({ page: 1, userId: 'b' }));
    expect(state()).toMatchObject({ items: [], loading: true });
    // Ends the running request, so the response that follows has no subscriber.
    store.dispatch(Logout());
    respond(1, 20);
    expect(state().items).toEqual([]);
  });

  it('goes back to the last page with rows, once', () => {
    store.dispatch(load({ page: 3 }));
    finish(0, []);
    // Page 3 came back empty although 12 rows were reported, so the last page that should have
    // rows is requested.
    expect(requests[1].query).toEqual({ page: 2 });
    finish(1, [11]);
    expect(state()).toMatchObject({ items: [{ id: 11 }], pageNumber: 2 });
    store.dispatch(refresh({ page: 2 }));
    finish(2, []);
    // By the reported total, page 2 is still the last one. Requesting it again after each empty
    // response could go on forever, so the list settles without rows.
    expect(requests).toHaveLength(3);
    expect(state().loading).toBe(false);
  });

  it('moves the next row up when one was removed', () => {
    store.dispatch(load({ page: 1 }));
    finish(0, [1, 2]);
    // Two rows out of 12 alone don't cause another request; rows must have been lost under the
    // same query.
    expect(requests).toHaveLength(1);
    store.dispatch(remove({ id: 1 }));
    expect(requests[1].query).toEqual({ page: 1 });
  });

  it('loads again if a row was removed while loading, as the response may still contain it', () => {
    store.dispatch(load({ page: 1 }));
    finish(0, [1, 2]);
    store.dispatch(load({ page: 1 }));
    // Replaces the items that the running request took note of. Its response, which still has row
    // 1, is therefore dropped and the query is sent a third time.
    store.dispatch(remove({ id: 1 }));
    finish(1, [1, 2]);
    expect(state()).toMatchObject({ items: [{ id: 2 }] });
    finish(2, [2, 3]);
    expect(state()).toMatchObject({ items: [{ id: 2 }, { id: 3 }], loading: false });
    expect(requests).toHaveLength(3);
  });

  it('reports a failure, and can load again', () => {
    store.dispatch(load({ page: 1 }));
    requests[0].response.error({ error: { message: 'Closed' } });
    expect(state()).toMatchObject({ error: 'Closed', loading: false });
    // The failure ended the running query, so the same one isn't held back as a duplicate.
    store.dispatch(load({ page: 1 }));
    expect(state()).toMatchObject({ error: null, loading: true });
  });

  it('starts at page 1 with a new page size, and keeps a full page full', () => {
    const full = { ...emptyList<Row>(2), items: [{ id: 1 }, { id: 2 }], total: 5, pageNumber: 2 };
    // The new row goes to the front and pushes row 2 off the page, which holds two.
    expect(list.add(full, { id: 3 })).toMatchObject({ items: [{ id: 3 }, { id: 1 }], total: 6 });
    // Row 9 isn't on this page, yet the total drops from 5 to 4.
    expect(list.remove(full, 9)).toMatchObject({ items: full.items, total: 4 });
    expect(list.setPageSize(full, 20)).toMatchObject({ pageSize: 20, pageNumber: 1 });
  });
});
