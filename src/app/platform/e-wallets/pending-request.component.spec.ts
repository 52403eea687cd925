/*
 * Drives the list of pending requests through its loads with an empty template and a fake HTTP
 * backend, so that the test decides when each GET is answered.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { moneyMoved } from '@app/domain/wallets/money.moved';
import { PendingRequestComponent } from './pending-request.component';

it('shows the page before once the only request on the last one is paid', async () => {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [provideHttpClient(), provideHttpClientTesting()],
  });
  TestBed.overrideComponent(PendingRequestComponent, { set: { template: '', imports: [] } });
  const fixture = TestBed.createComponent(PendingRequestComponent);
  const list = fixture.componentInstance;
  const respond = async (total: number, ...items: object[]) => {
    const [request] = TestBed.inject(HttpTestingController).match(({ method }) => method === 'GET');
    request.flush({ request: { items, metadata: { total } } });
    await fixture.whenStable();
  };
  await fixture.whenStable();
  await respond(6, { id: 1 });
  list['showPage'](2);
  await respond(6, { id: 6 });
  TestBed.inject(Store).dispatch(moneyMoved());
  // Page 2 comes back empty with a total of 5, so the list asks for page 1 at page size 5. Until
  // that second answer arrives, the old row stays and loading remains true, which the next check
  // relies on.
  await respond(5);
  expect([list['page'](), list['loading'](), list['walletRequest']()]).toEqual([1, true, [{ id: 6 }]]);
  await respond(5, { id: 1 });
  expect(list['walletRequest']()).toEqual([{ id: 1 }]);
});
