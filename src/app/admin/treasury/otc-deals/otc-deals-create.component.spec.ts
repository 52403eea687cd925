import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NgxPermissionsModule } from 'ngx-permissions';
import { of } from 'rxjs';

import { AdminService } from '@app/domain/people/admin.service';
import { OtcDealsCreateComponent } from './otc-deals-create.component';

it('offers only the platform accounts in the currency that the client sells', async () => {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [provideHttpClient(), provideHttpClientTesting(), { provide: DialogRef, useValue: {} }],
  });
  TestBed.overrideComponent(OtcDealsCreateComponent, { set: { template: '', imports: [] } });
  const panel = TestBed.createComponent(OtcDealsCreateComponent).componentInstance;
  const items = [
    { id: 1, bankName: 'Eurobank', currency: { currencyName: 'GBP' } },
    { id: 2, bankName: 'Clearbank', currency: { currencyName: 'EUR' } },
  ];
  vi.spyOn(TestBed.inject(AdminService), 'getAdminAccounts').mockReturnValue(of({ items, metadata: { total: 2 } }));
  panel['currencySellected']('SELL_AMOUNT', 'EUR');
  await panel['loadLumraAccounts']();
  expect(panel['lumraAccountOptions']().map(({ name }) => name)).toEqual(['Clearbank']);
});
