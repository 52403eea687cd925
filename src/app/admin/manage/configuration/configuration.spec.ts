/*
 * Tests how the grants of a role are listed, toggled and coloured, and how the platform settings
 * are loaded and saved. The permission tests share a small tree and build roles from it, partly
 * calling plain functions and partly creating components. The settings tests drive the real page
 * through its DOM and answer its requests by hand, so the order of responses and waits matters
 * there.
 */
import { BreakpointObserver } from '@angular/cdk/layout';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { NgxPermissionsModule } from 'ngx-permissions';
import { of } from 'rxjs';

import { RowsPage } from '@app/core/lists/rows.page';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { EPlatformAccessType } from '@app/core/session/user.record';
import type { RoleRecord } from '@app/domain/people/admin.service';
import { MasterConfigComponent } from './master-config.component';
import { AddPermissionComponent } from './roles/add-permission.component';
import { type Grant, grantsOf, getStatusColor, grantsByKind, permissionRows, withToggled } from './roles/role.grants';
import { RolesPermissionsListComponent } from './roles/roles-permissions-list.component';

const permission = (id: number, entityType: string, parentId: number | null = null) => ({
  id,
  name: `${entityType} ${id}`,
  entityType,
  parentId,
});
/**
 * One chain, 1 > 2 > 3 > 4, and menu 5 with nothing below it. The tests use 5 to see that a change
 * in one branch leaves the other alone.
 */
const catalogue = [
  permission(1, 'menu'),
  permission(2, 'submenu', 1),
  permission(3, 'tab', 2),
  permission(4, 'button', 3),
  permission(5, 'menu'),
];
/**
 * Makes one entry per level: [1, 'read', 'write'] becomes two entries for permission 1. The ids
 * have to be in the catalogue; the tests that need an unknown one, 99, write it out themselves.
 */
const roleWith = (...grants: [id: number, ...levels: string[]][]): RoleRecord => ({
  id: 7,
  name: 'Desk',
  permissions: grants.flatMap(([id, ...levels]) =>
    levels.map((accessLevel) => ({ ...catalogue.find((item) => item.id === id)!, accessLevel })),
  ),
});
const textsOf = (grants: readonly Grant[]) => grants.map(({ id, accessLevel }) => `${id} ${accessLevel}`);

describe('the permission list of a role', () => {
  it("contains each grant once, and loses everything below an item with the item's last level", () => {
    // The second "read" of permission 1 is the duplicate that has to disappear.
    const grants = grantsOf(roleWith([1, 'read', 'write', 'read'], [2, 'read', 'write'], [3, 'read'], [4, 'write']));
    expect(textsOf(grants)).toEqual(['1 read', '1 write', '2 read', '2 write', '3 read', '4 write']);
    // Permission 2 still has "read" after this, so 3 and 4 stay. Taking "read" away as well
    // removes its last level, and 3 and 4 go with it.
    const withoutWrite = withToggled(grants, catalogue, catalogue[1], 'write');
    expect(textsOf(withoutWrite)).toEqual(['1 read', '1 write', '2 read', '3 read', '4 write']);
    expect(textsOf(withToggled(withoutWrite, catalogue, catalogue[1], 'read'))).toEqual(['1 read', '1 write']);
    // The first toggle leaves menu 1 with "write", so only the second one empties the branch.
    const withoutMenu = withToggled(
      withToggled(grants, catalogue, catalogue[0], 'read'),
      catalogue,
      catalogue[0],
      'write',
    );
    expect(grantsByKind(withoutMenu)).toEqual({ menus: [], submenus: [], tabs: [], miscs: [] });
  });

  it('keeps everything below a permission that is reduced from "Change" to "See"', async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    // Without a template and its imports, only the logic of the class runs. Its non-public members
    // are reached with brackets.
    TestBed.overrideComponent(AddPermissionComponent, { set: { imports: [], template: '' } });
    const fixture = TestBed.createComponent(AddPermissionComponent);
    const component = fixture.componentInstance;
    fixture.componentRef.setInput('role', roleWith([1, 'write'], [2, 'read'], [3, 'write'], [5, 'read']));
    fixture.componentRef.setInput('screen', 'WEB');
    // Set directly, in place of a response from the server.
    component['permissions'].set(catalogue);
    // "write" is the only level of permission 1, so this removes it along with 2 and 3.
    component['selectPermission'](catalogue[0], 'write');
    expect(textsOf(component['grants']())).toEqual(['5 read']);
    // Going from "Change" to "See" takes two calls, a removal and then an addition. What was below
    // has to survive in between: 2 and 3 return with their own levels, 3 still with "write",
    // although 1 now has "read".
    component['selectPermission'](catalogue[0], 'read');
    expect(textsOf(component['grants']())).toEqual(['5 read', '1 read', '2 read', '3 write']);
  });

  it('shows permissions below a ticked one, and always those that are ticked themselves', () => {
    const idsAndDepths = (grants: Grant[]) => permissionRows(grants, catalogue).map((row) => [row.item.id, row.depth]);
    // Not in the catalogue, so it has no place in the tree. It is expected as a row of its own, at
    // depth 0 and before the others.
    const fullAccess = { id: 99, name: 'All', accessLevel: 'write', entityType: 'button' };
    // With no grants, only the top level shows.
    expect(idsAndDepths([])).toEqual([
      [1, 0],
      [5, 0],
    ]);
    // Ticking 1 reveals its child 2, but not 3, because 2 isn't ticked.
    expect(idsAndDepths([{ id: 1, name: '', accessLevel: 'read', entityType: 'menu' }, fullAccess])).toEqual([
      [99, 0],
      [1, 0],
      [2, 1],
      [5, 0],
    ]);
    // Neither 1 nor 2 is ticked here, yet 3 appears, at its real depth of 2.
    expect(idsAndDepths(grantsOf(roleWith([3, 'read'])))).toContainEqual([3, 2]);
  });

  it.each([
    ['bg-success', roleWith([1, 'read', 'write'])],
    ['bg-warning', roleWith([1, 'read'])],
    ['bg-danger', roleWith([2, 'write'])],
    ['bg-success', { ...roleWith(), permissions: [{ id: 99, name: 'All', accessLevel: 'write' }] }],
  ])('shows access as %s', (colour, role) => {
    // The menu examined is 1. Both levels give success and "read" alone a warning. A grant on its
    // child 2 doesn't count for the menu itself, whereas "write" on the unknown permission 99
    // does.
    expect(getStatusColor(role, catalogue[0])).toBe(colour);
  });
});

it('says what a role can do only once the permissions have loaded, on a phone', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      { provide: BreakpointObserver, useValue: { observe: () => of({ matches: true }) } },
    ],
  });
  const fixture = TestBed.createComponent(RolesPermissionsListComponent);
  // The loader rejects because it isn't meant to supply anything; the rows come from showLoaded.
  const page = new RowsPage<RoleRecord>(() => Promise.reject());
  page.showLoaded({ items: [roleWith([1, 'write'])], metadata: { total: 1 } }, 1, 10);
  for (const [name, value] of Object.entries({ page, entityType: 'menu', screen: EPlatformAccessType.LUMRA_ADMIN }))
    fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  const text = () => fixture.nativeElement.textContent;
  expect(text()).toContain('Desk');
  // The role can change menu 1, so "No access" would be a false statement while the catalogue is
  // still on its way.
  expect(text()).not.toContain('No access');
  TestBed.inject(HttpTestingController)
    .expectOne(({ method }) => method === 'GET')
    .flush({ permissions: catalogue });
  // Polls, as the text may appear only some time after the response.
  await vi.waitFor(() => expect(text()).toContain('Change menu 1.'));
});

describe('the platform settings page', () => {
  /** Responses arrive one macrotask later. */
  const waitForResponse = async (fixture: ComponentFixture<unknown>) => {
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  const open = async () => {
    const fixture = TestBed.createComponent(MasterConfigComponent);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const click = async (target: HTMLElement) => {
      target.click();
      await fixture.whenStable();
    };
    // Fills the first input of the page, the time-out for clients. Setting the value from code
    // fires no event, so one is dispatched for the form to notice.
    const type = async (text: string) => {
      const field = page.querySelector('input')!;
      field.value = text;
      field.dispatchEvent(new Event('input'));
      await fixture.whenStable();
    };
    return { fixture, page, click, type };
  };

  beforeEach(() =>
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
        { provide: ToasterService, useValue: { warning: vi.fn(), success: vi.fn() } },
      ],
    }),
  );

  it('sends all current settings, but never a time-out out of range', async () => {
    const { fixture, page, click, type } = await open();
    const http = TestBed.inject(HttpTestingController);
    // The time-outs are stored in seconds and typed in minutes, as the 0,5 below becomes 30. The
    // field named other stands for a setting that isn't edited here.
    const setting = { id: 1, idleTimeoutClient: 900, idleTimeoutAdmin: 1800, isNewFxEnabled: true, other: 'kept' };
    http.expectOne(({ method }) => method === 'GET').flush({ setting });
    await waitForResponse(fixture);
    const save = page.querySelector<HTMLElement>('button[type=submit]')!;
    // Too small, just under the accepted half minute, just over 540 minutes, and empty.
    for (const wrong of ['0', '0.4', '540.1', '']) {
      await type(wrong);
      await click(save);
    }
    // A valid save starts with a GET, so a wrong value that got through would also make the next
    // expectOne fail, as it would find more than one.
    http.expectNone(({ method }) => method === 'PUT');
    // A comma has to work as decimal separator: 0,5 minutes are 30 seconds.
    await type('0,5');
    await click(save);
    // Differs from what the page loaded at first, as if someone had saved in the meantime.
    const current = { ...setting, idleTimeoutAdmin: 600, other: 'changed' };
    http.expectOne(({ method }) => method === 'GET').flush({ setting: current });
    await waitForResponse(fixture);
    const { request } = http.expectOne(({ method }) => method === 'PUT');
    // The values just read, 600 and "changed", have to be sent back, with only the client time-out
    // replaced. Sending the 1800 loaded earlier would undo the other change.
    expect(request.body).toEqual({ ...current, idleTimeoutClient: 30 });
  });

  it('offers nothing to save if loading failed', async () => {
    const { fixture, page } = await open();
    TestBed.inject(HttpTestingController)
      .expectOne(({ method }) => method === 'GET')
      .flush({ message: 'Down' }, { status: 500, statusText: 'x' });
    await waitForResponse(fixture);
    expect(page.textContent).toContain('Down');
    // Without loaded settings there is nothing to merge a change into, so the field may not even
    // appear.
    expect(page.querySelector('input')).toBeNull();
  });
});
