/*
 * Tests the quick actions with the real menu and permission check, while navigation and panels are
 * replaced by spies where a test would trigger them. The first two tests work through the rendered
 * page; the tables below them call the component's methods directly. Each test gets its own
 * component from createComponent, and permissions are granted only after the first render.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { SetRole } from '@app/core/session/auth.action';
import { PanelHandle, PanelService } from '@brio/panel.service';
import { QuickActionComponent } from './quick-action.component';

describe('quick actions', () => {
  const createComponent = async (role = 'NORMAL_CLIENT') => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    // The role has to be in the store before the component is created, so that the first render
    // already has the right viewer.
    TestBed.inject(Store).dispatch(SetRole(role as never));
    const fixture = TestBed.createComponent(QuickActionComponent);
    await fixture.whenStable();
    // Waits for the fixture to settle, so that the menu has been filtered again before a test
    // opens it.
    const grant = async (...names: string[]) => {
      TestBed.inject(NgxPermissionsService).loadPermissions(names);
      await fixture.whenStable();
    };
    // Reads the whole document, so that options rendered outside the component's own element are
    // found too.
    const shownActions = () =>
      [...document.querySelectorAll('[role=option]')].map((option) => option.textContent!.trim());
    const open = async () => {
      // The first button is the menu's, because the template puts the menu before the tiles.
      fixture.nativeElement.querySelector('button').click();
      await vi.waitFor(() => expect(document.querySelector('[role=listbox]')).not.toBeNull());
      await fixture.whenStable();
    };
    return { fixture, grant, shownActions, open, actions: fixture.componentInstance };
  };

  // The queries above search the whole document, so a panel left open by one test could be found
  // by the next.
  afterEach(() => TestBed.inject(PanelService).closeAll());

  it('offer clients what their permissions allow, even if those load late, and can be searched', async () => {
    const { fixture, grant, shownActions, open } = await createComponent();
    // Any one permission of a list is enough, so granting the last one shows that the check looks
    // beyond the first.
    await grant(CorePermission.writeExchangeNowMenu.at(-1)!);
    await open();
    expect(shownActions()).toEqual(['Send at the Lumra rate', 'Convert between wallets']);
    const search = document.querySelector<HTMLInputElement>('[role=combobox]')!;
    // Setting the value from code fires no event, hence the dispatch that follows. The capitals
    // show that case is ignored.
    search.value = 'WALLET';
    search.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    expect(shownActions()).toEqual(['Convert between wallets']);
  });

  it('run the chosen action once, and close', async () => {
    const { grant, shownActions, open } = await createComponent('LUMRA_ADMIN');
    // The 'Orders' tile needs the same permission, but it's shown beside the menu, so the menu has
    // one option.
    await grant(CorePermission.showTransaction.at(-1)!);
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    await open();
    expect(shownActions()).toEqual(['Process order']);
    document.querySelector<HTMLElement>('[role=option]')!.click();
    await vi.waitFor(() => expect(document.querySelector('[role=listbox]')).toBeNull());
    // Comparing the whole list of calls also proves that there was no second navigation.
    expect(navigate.mock.calls).toEqual([['/admin/transactions']]);
  });

  // The last column lists the inputs that must be present, and others may be passed as well. With
  // undefined the inputs aren't checked.
  it.each([
    ['Send at the Lumra rate', 'SendMoneyComponent', { sendTo: 'bank', sendToMyAccount: true }],
    ['Post a trade', 'MarketplaceNewOrderComponent', undefined],
    ['Convert between wallets', 'WalletExchangeComponent', {}],
    ['Refer a business', 'InviteBusinessComponent', undefined],
    ['Add beneficiary account', 'AddRecipientModalComponent', { inEditMode: false, entity: 'recipient' }],
  ])('open the panel for "%s"', async (title, panel, inputs) => {
    const { actions } = await createComponent();
    const open = vi.spyOn(TestBed.inject(SharedPanels), 'open').mockReturnValue(new PanelHandle());
    const track = vi.spyOn(TestBed.inject(GoogleAnalytics), 'trackEvent');
    actions.selectedOption(title);
    expect([open.mock.calls.length, open.mock.calls[0][0]]).toEqual([1, panel]);
    if (inputs) expect(open.mock.calls[0][1]!.inputs).toMatchObject(inputs);
    expect(track).toHaveBeenCalledWith(expect.anything(), 'open', 'dashboard_screen:existing_user');
  });

  // The columns are path, label, panels opened, events tracked and tab. The first two rows share a
  // path, so only the label decides whether a panel opens; the third has no label and so tracks
  // nothing.
  it.each([
    ['/platform/e-wallets', 'add_money_to_wallet', 1, 1, ''],
    ['/platform/e-wallets', 'wallets', 0, 1, ''],
    ['/platform/transactions', undefined, 0, 0, 'at-lumra-rate'],
  ])('lead to %s for %s', async (path, label, panels, events, tab) => {
    const { actions } = await createComponent();
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    const open = vi.spyOn(TestBed.inject(SharedPanels), 'open').mockReturnValue(new PanelHandle());
    const track = vi.spyOn(TestBed.inject(GoogleAnalytics), 'trackEvent');
    await actions.routeTo(path, label);
    expect(navigate).toHaveBeenCalledWith(path, { state: { tab } });
    expect([open.mock.calls.length, track.mock.calls.length]).toEqual([panels, events]);
  });
});
