import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NgxPermissionsModule } from 'ngx-permissions';
import { NEVER, of } from 'rxjs';

import { AdminService } from '@app/domain/people/admin.service';
import { OtcDealsListComponent } from './otc-deals-list.component';

it('does not say that no client was found while a corrected name is searched for', async () => {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [provideHttpClient(), provideHttpClientTesting()],
  });
  TestBed.overrideComponent(OtcDealsListComponent, { set: { template: '', imports: [] } });
  const list = TestBed.createComponent(OtcDealsListComponent).componentInstance;
  const find = vi.spyOn(TestBed.inject(AdminService), 'getRegisteredCompanies');
  find.mockReturnValue(of({ items: [], metadata: { total: 0 } }));
  await list['search']('Nortgate');
  expect(list['searchedCompany']()).toEqual([]);
  find.mockReturnValue(NEVER);
  void list['search']('Northgate');
  expect(list['searchedCompany']()).toBeNull();
});
