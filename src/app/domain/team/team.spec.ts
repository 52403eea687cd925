/*
 * Runs the team's effects, reducers and components against a fake HTTP back end, and checks the
 * rules for member actions and status texts directly. The HTTP tests dispatch an action or create
 * a component, take the pending request by its path and answer it by hand. That lets them look at
 * the state before, between and after responses.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store } from '@ngrx/store';

import { AppDataService } from '@app/core/permissions/app-data.service';
import {
  companyHasManageTeamAccess,
  refreshAvailableTeamPermissions,
} from '@app/core/permissions/client.team.permissions';
import { EUserProfileType, EUserStatus } from '@app/core/session/user.profile';
import type { UserRecord } from '@app/core/session/user.record';
import { layerStub } from '@brio/layer.testing';
import { PanelService } from '@brio/panel.service';
import { actionsOn, outcomeOf, statusBadge } from './member.rules';
import * as actions from './team.actions';
import * as effects from './team.effects';
import { getClientTeam, getClientTeamRoles } from './team.feature';
import { TeamListComponent } from './team-list.component';
import { TeamOptionsComponent } from './team-options.component';
import { TeamRolesComponent } from './team-roles.component';

const { ACTIVE, BLOCKED, DELETED, INACTIVE } = EUserStatus;
/**
 * Builds just a few fields, hence the cast. Unless told otherwise, the member is an active reader
 * with a verified email.
 */
const member = (id: number, status = ACTIVE, userType = EUserProfileType.CLIENT_READER) =>
  ({ id, profile: { status, userType, isEmailVerified: true } }) as UserRecord;
const query = { customPageSize: 10, page: 1, companyId: 501, searchQuery: '' };

describe('a team', () => {
  let store: Store;
  let backEnd: HttpTestingController;
  // `match` also takes the requests it finds off the pending list, so calling this again returns
  // only newer ones. `url` excludes query parameters, which is why the end of the path can be
  // compared.
  const requests = (path: string) => backEnd.match(({ url }) => url.endsWith(path));

  beforeEach(() => {
    // `provideEffects` takes the whole module, so each value it exports has to be an effect.
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideEffects(effects),
        { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
        { provide: DialogRef, useValue: layerStub() },
      ],
    });
    store = TestBed.inject(Store);
    backEnd = TestBed.inject(HttpTestingController);
  });

  it('hides the data of the previous company at once, even if responses are still on their way', () => {
    const [list, roles, hasTeam] = [
      store.selectSignal(getClientTeam),
      store.selectSignal(getClientTeamRoles),
      store.selectSignal(companyHasManageTeamAccess),
    ];
    const permission = { id: 1, name: 'Manage Team' };
    const open = (companyId: number) => {
      store.dispatch(actions.refreshClientTeam({ ...query, companyId }));
      store.dispatch(actions.refreshClientTeamRoles({ companyId }));
      store.dispatch(refreshAvailableTeamPermissions({ companyId }));
    };
    open(501);
    requests('/501/users')[0].flush({ items: [member(1)], metadata: { total: 1 } });
    requests('/501/roles')[0].flush({ roles: [{ id: 5, name: 'Payroll', permissions: [] }] });
    requests('/501/permissions')[0].flush({ rolePermissions: [{ permission, accessLevel: 'write' }] });
    expect([list().items.length, roles().length, hasTeam()]).toEqual([1, 1, true]);

    // The same company again: new requests go out because the earlier ones are complete. They are
    // collected but left unanswered, so that the next change of company finds them still running.
    open(501);
    const outdated = ['users', 'roles', 'permissions'].map((kind) => requests(`/501/${kind}`)[0]);
    open(611);
    // No response for 611 has come yet, so starting the requests must be enough to empty all
    // three.
    expect([list().items.length, roles().length, hasTeam()]).toEqual([0, 0, false]);
    expect(outdated.every(({ cancelled }) => cancelled)).toBe(true);
    requests('/611/users')[0].flush(null, { status: 500, statusText: 'Down' });
    expect(list()).toMatchObject({ items: [], error: expect.any(String) });
  });

  it('requests another page while one is still loading', () => {
    store.dispatch(actions.refreshClientTeam(query));
    const [first] = requests('/501/users');
    store.dispatch(actions.refreshClientTeam({ ...query, page: 2 }));
    store.dispatch(actions.refreshClientTeam({ ...query, page: 2 }));
    const [second, ...others] = requests('/501/users');
    // Page 2 cancels page 1, and the repeated query sends nothing, which leaves `others` empty.
    // Parameters are strings, hence '2'.
    expect([first.cancelled, second.request.params.get('page'), others.length]).toEqual([true, '2', 0]);
    expect(second.request.params.has('searchQuery')).toBe(false);
  });

  it('offers the roles that load after a member was opened, and claims nothing about their role before', async () => {
    const granted = [{ permission: { id: 1, name: 'Invoices', entityType: 'menu' }, accessLevel: 'write' }];
    store.dispatch(refreshAvailableTeamPermissions({ companyId: 501 }));
    requests('/501/permissions')[0].flush({ rolePermissions: granted });
    // This request stays unanswered while the panel opens, so the member's role ID 5 can't be
    // matched to a role yet.
    store.dispatch(actions.refreshClientTeamRoles({ companyId: 501 }));
    const options = TestBed.createComponent(TeamOptionsComponent);
    options.componentRef.setInput('user', { ...member(2), roleId: 5, roleName: 'Payroll' });
    options.componentInstance.openUpdateModal();
    const editPanel = await vi.waitUntil(() => document.querySelector('app-add-user-profile-modal'), 30_000);
    await vi.waitFor(() => expect(editPanel.textContent).toContain('Save changes'));
    // Without the roles, the panel must not claim that the member lacks access.
    expect(editPanel.textContent).not.toContain('No access');

    requests('/501/roles')[0].flush({ roles: [{ id: 5, name: 'Payroll', permissions: granted }] });
    // Both views were open before the roles came, so they have to update by themselves.
    for (const panel of [options.nativeElement, editPanel])
      await vi.waitFor(() => expect(panel.textContent).toContain('Full access'));
    TestBed.inject(PanelService).closeAll();
  });

  it('has no roles only once that is known', async () => {
    store.dispatch(actions.refreshClientTeamRoles({ companyId: 501 }));
    const roles = TestBed.createComponent(TeamRolesComponent);
    const page: HTMLElement = roles.nativeElement;
    await roles.whenStable();
    expect(page.textContent).not.toContain('No roles yet');
    // With no roles and `hasLoaded` still false, the error decides what is shown.
    requests('/501/roles')[0].flush(null, { status: 500, statusText: 'Down' });
    await roles.whenStable();
    expect(page.textContent).toContain('The roles did not load');
    // Pressing the button dispatches a refresh for the company ID in the state, so a second
    // request for 501 appears.
    page.querySelector('button')!.click();
    // An empty list that did load sets `hasLoaded`, and only then may the page say that there are
    // no roles.
    requests('/501/roles')[0].flush({ roles: [] });
    await roles.whenStable();
    expect(page.textContent).toContain('No roles yet');
  });

  it('loads the roles again with the members', async () => {
    const list = TestBed.createComponent(TeamListComponent);
    list.componentRef.setInput('isAdmin', true);
    list.componentRef.setInput('overrideUser', { id: 101, companyId: 501 });
    await list.whenStable();
    // The roles fail here while the members load. Refreshing must then ask for both, once each.
    requests('/501/roles')[0].flush(null, { status: 500, statusText: 'Down' });
    requests('/501/users')[0].flush({ items: [member(2)] });
    await list.whenStable();
    list.nativeElement.querySelector('button[aria-label=Refresh]').click();
    expect([requests('/501/users').length, requests('/501/roles').length]).toEqual([1, 1]);
  });

  // The order matters, since `toEqual` compares positions. Index 3 is 'Block', which `with(3,
  // 'Unblock')` replaces in a copy for the blocked member.
  const allActions = ['edit', 'passwordMail', 'newPassword', 'Block', 'Archive'];
  it.each([
    ['a client for a colleague', member(2), false, allActions],
    ['a client for themselves', member(1), false, ['edit']],
    ['a client for the owner', member(3, ACTIVE, EUserProfileType.CLIENT_SUPER_ADMIN), false, ['edit']],
    ['an operator for the owner', member(3, ACTIVE, EUserProfileType.CLIENT_SUPER_ADMIN), true, allActions],
    ['a client for a blocked member', member(2, BLOCKED), false, allActions.with(3, 'Unblock')],
    ['a client for an archived member', member(2, INACTIVE), false, ['Unarchive']],
    ['an operator for a deleted member', member(2, DELETED), true, []],
  ])('offers the right actions to %s', (_, user, isAdmin, expected) => {
    // The logged-in user has ID 1, so `member(1)` is the user themselves, while 2 and 3 are other
    // people.
    expect(actionsOn(user, { isAdmin, loggedInUser: { id: 1 } })).toEqual(expected);
  });

  it('explains the result of a status change', () => {
    // The member passed in is the one after the change. So 'Unarchive' comes with a blocked member
    // here, and the text then asks for a password setup link.
    expect(outcomeOf('Block', member(1, BLOCKED))).toBe('Account successfully blocked.');
    expect(outcomeOf('Archive', member(1, INACTIVE))).toBe('Account successfully archived.');
    expect(outcomeOf('Unarchive', member(1, BLOCKED))).toContain('Please send password setup link');
    // This profile is active but lacks `isEmailVerified`, so the badge says 'Invited'. It is
    // written out because `member` would set that field to true.
    expect(statusBadge({ id: 1, profile: { status: ACTIVE } } as UserRecord)[0]).toBe('Invited');
    // Statuses that are added later must not break the list.
    expect(statusBadge({ id: 1, profile: { status: 'suspended' } } as unknown as UserRecord)[0]).toBe('Suspended');
  });
});
