/*
 * Checks the lookup of a product by address, and then the rendered side menu with a working router
 * and store. The component tests share one helper that navigates, loads permissions and renders.
 * After that they act through clicks, keys and store actions, wait until the fixture is stable,
 * and read the labelled navigation lists.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { Mparticle } from '@app/core/analytics/mparticle';
import { MissingCodeComponent } from '@app/core/pages/missing-code.component';
import { SetRole } from '@app/core/session/auth.action';
import { ToggleMobileMenuState } from '@app/core/state/config.action';
import { setAvailableTeamPermissions } from '@app/core/permissions/client.team.permissions';
import { SidebarComponent } from './sidebar.component';
import { findTopMostNode } from './top-most-node';
import { ClientMainProducts } from './client.menu';

describe('the side menu', () => {
  // Navigation comes first because the component reads the address when it is created, and
  // permissions are loaded before it renders. The catch-all route accepts any address, so the real
  // pages aren't needed.
  const open = async (address: string, ...permissions: string[]) => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideRouter([{ path: '**', component: MissingCodeComponent }])],
    });
    await TestBed.inject(Router).navigateByUrl(address);
    TestBed.inject(NgxPermissionsService).loadPermissions(permissions);
    const fixture = TestBed.createComponent(SidebarComponent);
    const page = fixture.nativeElement as HTMLElement;
    const texts = (selector: string) =>
      [...page.querySelectorAll(selector)].map((element) => element.textContent!.trim());
    await fixture.whenStable();
    return { fixture, page, texts };
  };
  // Compares the whole trimmed text and takes the first match. Without a match it throws, so a
  // missing entry fails the test right at the click.
  const click = (page: HTMLElement, title: string) =>
    [...page.querySelectorAll<HTMLElement>('button, a')]
      .find((element) => element.textContent!.trim() === title)!
      .click();

  // The lookup takes the address as it is, and a query string makes it find nothing. Callers have
  // to pass a bare path, which findOpenPath gives them.
  it.each([
    ['/platform/cards', 'Collect & Hold'],
    ['/platform/currency-trends', 'Currency trends'],
    ['/platform/cards?id=1', undefined],
  ])('finds the product of %s', (address, title) =>
    expect(findTopMostNode(ClientMainProducts, address)?.title).toBe(title),
  );

  it('highlights the product of the current page, and stays there', async () => {
    const { page, texts } = await open('/platform/cards', 'READ_CARDS');
    expect(texts('nav[aria-label=Products] [aria-current]')).toEqual(['Collect & Hold']);
    expect(texts('nav[aria-label="Collect & Hold"] [aria-current=page]')).toEqual(['Corporate Cards']);
    expect(TestBed.inject(Router).url).toBe('/platform/cards');
    // Payment Links is in the same group as Corporate Cards but needs another permission, so it
    // has to go while the group stays.
    expect(page.textContent).not.toContain('Payment Links');
  });

  it('shows approvers the approval queue once their company manages a team', async () => {
    const { fixture, page, texts } = await open('/platform/dashboard', 'APPROVE_MAKE_PAYMENT_TO_ACCOUNT');
    // None of the pages under Pay is visible yet: the first two need permissions this user lacks,
    // and the queue waits for the team permissions. A group without visible pages is left out as a
    // whole.
    expect(texts('nav[aria-label=Products] li')).not.toContain('Pay');
    const permissions = [{ id: 1, name: 'Manage Team' }];
    TestBed.inject(Store).dispatch(setAvailableTeamPermissions({ permissions, reArrangePermissions: false }));
    await fixture.whenStable();
    click(page, 'Pay');
    await fixture.whenStable();
    expect(texts('nav[aria-label=Pay] li')).toEqual(['Approval Queue']);
    // Pay stays the selected product here; what changes is whether its pages are open.
    click(page, 'Pay');
    await fixture.whenStable();
    expect(texts('nav[aria-label=Pay] li')).toEqual([]);
  });

  it('tracks a click on a product on a phone', async () => {
    const { fixture, page } = await open('/platform/dashboard', 'READ_CARDS');
    const track = vi.spyOn(TestBed.inject(GoogleAnalytics), 'trackEvent');
    const trackProduct = vi.spyOn(Mparticle, 'track');
    TestBed.inject(Store).dispatch(ToggleMobileMenuState());
    await fixture.whenStable();
    // Looks inside the drawer, so that an entry with the same title elsewhere on the page isn't
    // clicked.
    click(page.querySelector('nav[aria-label=Menu]')!, 'Collect & Hold');
    // Comparing the full list of calls also proves that one click is tracked once. The same title
    // ends up as collect_&_hold_menu in one service and COLLECT_AND_HOLD_OPEN in the other.
    expect(track.mock.calls).toEqual([['collect_&_hold_menu', 'click', 'side_menu']]);
    expect(trackProduct.mock.calls.map((call) => call.at(-1))).toEqual(['COLLECT_AND_HOLD_OPEN']);
  });

  it('shows operators the back office, and the pages of each product with one click', async () => {
    const { fixture, page, texts } = await open('/admin/dashboard', 'WRITE_ALL');
    // The role arrives after the first render, so the menus have to react to the change.
    TestBed.inject(Store).dispatch(SetRole('LUMRA_ADMIN' as never));
    await fixture.whenStable();
    expect(texts('nav[aria-label=Products] li')).toEqual(
      'Dashboard Clients Orders Treasury Partners Cases Analytics Manage'.split(' '),
    );
    // Leaves out the first navigation, which lists the products, and keeps those with pages.
    const openPages = () => [...page.querySelectorAll('nav')].slice(1).map((menu) => menu.ariaLabel);
    // The steps build on each other in one component: the second click on Treasury closes what the
    // first one opened, and Dashboard leaves nothing open after Orders.
    for (const [product, shown] of [
      ['Clients', ['Clients']],
      ['Treasury', ['Treasury']],
      ['Treasury', []],
      ['Orders', ['Orders']],
      ['Dashboard', []],
    ] as const) {
      click(page, product);
      await fixture.whenStable();
      expect(openPages(), product).toEqual(shown);
    }
    click(page, 'Clients');
    await fixture.whenStable();
    // The body lies outside the sidebar's host, so this click dismisses the floating pages.
    document.body.click();
    await fixture.whenStable();
    expect(openPages()).toEqual([]);
    click(page, 'Clients');
    await fixture.whenStable();
    // The event has to bubble, because the sidebar listens for Escape on its host and not on the
    // link. Focus must then return to the Clients button.
    page
      .querySelector<HTMLElement>('nav[aria-label=Clients] a')!
      .dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
    await fixture.whenStable();
    expect([openPages(), document.activeElement!.textContent!.trim()]).toEqual([[], 'Clients']);
  });
});
