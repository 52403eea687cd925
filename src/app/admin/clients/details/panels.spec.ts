import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { Store, provideState } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { EPlatformAccessType, type UserRecord } from '@app/core/session/user.record';
import { setActiveUserObject, updateActiveUserObject } from '@app/domain/people/clients.action';
import { adminClientsReducer } from '@app/domain/people/clients.reducer';
import { ADMIN_CLIENTS_FEATURE, getActiveUserObject } from '@app/domain/people/clients.state';
import { AccessDetailsComponent } from './access-details/access-details.component';
import { ProfileSubscriptionsComponent } from './subscriptions/profile-subscriptions.component';
import { UserDetailsComponent } from './user-details/user-details.component';

const client = (id: number, overrides: Partial<UserRecord> = {}): UserRecord => ({
  id,
  accessType: EPlatformAccessType.NORMAL_CLIENT,
  companyId: 500 + id,
  company: { id: 500 + id, companyName: `Client ${id}` },
  profile: { firstName: 'Ada', lastName: 'Obi', email: 'ada@obi.example', address: [{ addressLine1: '' }] },
  companySettings: { blockB2BTransfer: false },
  ...overrides,
});

describe('panels of an open client', () => {
  let backEnd: HttpTestingController;
  let store: Store;

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideState(ADMIN_CLIENTS_FEATURE, adminClientsReducer),
      ],
    });
    backEnd = TestBed.inject(HttpTestingController);
    store = TestBed.inject(Store);
  });

  const clickButton = async (panel: ComponentFixture<unknown>, name: string) => {
    const buttons: HTMLButtonElement[] = [...panel.nativeElement.querySelectorAll('button')];
    buttons.find((button) => button.textContent!.trim().startsWith(name))!.click();
    await panel.whenStable();
  };

  it('save only the edited part, merged into the current record of the back end', async () => {
    store.dispatch(setActiveUserObject({ user: client(1) }));
    const panel = TestBed.createComponent(UserDetailsComponent);
    panel.componentRef.setInput('allowEdit', true);
    await panel.whenStable();
    await clickButton(panel, 'Edit');
    const field: HTMLInputElement = panel.nativeElement.querySelector('input[type=email]');
    field.value = 'new@obi.example';
    field.dispatchEvent(new Event('input'));
    store.dispatch(updateActiveUserObject({ user: client(1, { companySettings: { blockB2BTransfer: true } }) }));
    await panel.whenStable();
    expect(field.value).toBe('new@obi.example');

    await clickButton(panel, 'Save');
    const current = client(1);
    backEnd
      .expectOne(({ method }) => method === 'GET')
      .flush({ user: { ...current, profile: { ...current.profile, firstName: 'Eve' } } });
    await panel.whenStable();
    const request = backEnd.expectOne(({ method }) => method === 'PATCH');
    // Blank addresses are left out, as the real ones may never have been loaded.
    const profile = { firstName: 'Eve', lastName: 'Obi', email: 'new@obi.example' };
    expect(request.request.body).toEqual({ id: 1, profile });

    store.dispatch(setActiveUserObject({ user: client(2) }));
    request.flush({ user: client(1) });
    await panel.whenStable();
    expect(store.selectSignal(getActiveUserObject)()?.id).toBe(2);
  });

  it('save two blocks of policies one after the other', async () => {
    store.dispatch(setActiveUserObject({ user: client(1) }));
    const panel = TestBed.createComponent(AccessDetailsComponent);
    panel.componentRef.setInput('allowEdit', true);
    const respond = async (method: string, response: object) => {
      const request = await vi.waitUntil(() => backEnd.match((sent) => sent.method === method)[0]);
      request.flush(response);
      return request.request.body;
    };
    void respond('GET', {});
    await vi.waitFor(() => expect(panel.nativeElement.textContent).toContain('Forced POBO'));
    const [, ...blocks]: HTMLElement[] = panel.nativeElement.querySelectorAll('app-record-fields');
    for (const block of blocks)
      for (const control of ['button', 'input', 'button[type=submit]']) {
        block.querySelector<HTMLElement>(control)!.click();
        await panel.whenStable();
      }
    for (const flag of ['forcedPobo', 'eligibleForGlobalAndLocalAccount']) {
      await respond('GET', {});
      expect(await respond('PATCH', { success: true })).toEqual({ [flag]: true });
    }
    await vi.waitFor(() => expect(panel.nativeElement.textContent).not.toContain('Save'));
  });

  it("show no plan of another company, and offer no change until the client's own plan has loaded", async () => {
    const panel = TestBed.createComponent(ProfileSubscriptionsComponent);
    panel.componentRef.setInput('allowEdit', true);
    panel.componentRef.setInput('activeUser', client(1));
    await panel.whenStable();
    const searchRequests = () => backEnd.match(({ url }) => url.endsWith('/subscriptions/search'));
    const [first] = searchRequests();
    panel.componentRef.setInput('activeUser', client(2));
    await panel.whenStable();
    expect(first.cancelled).toBe(true);
    searchRequests()[0].flush({ message: 'Out of order' }, { status: 500, statusText: '-' });
    await panel.whenStable();
    expect(panel.nativeElement.textContent).toContain('Out of order');
    expect(panel.nativeElement.textContent).not.toContain('Assign');
  });
});
