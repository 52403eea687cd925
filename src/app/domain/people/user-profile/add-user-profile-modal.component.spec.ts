/*
 * Drives the panel for adding and changing people through its labels, options and buttons, and
 * answers its requests by hand. Tests open it with `open`, edit with `fill`, `selectRole` and
 * `clickButton`, and then call `respond`, which takes the one matching request, answers it and
 * returns the body that was sent. These helpers all wait for `settle` before they return, so they
 * have to be awaited one after the other. Notices are collected in `notices`, and tests compare
 * their order as well as their text.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetPermission, SetProfile } from '@app/core/session/auth.action';
import { companyHasNoTeam, getAvailableTeamPermissions } from '@app/core/permissions/client.team.permissions';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { getUserProfileData } from '@app/core/session/session.selector';
import { PanelService } from '@brio/panel.service';
import { environment } from '@env';
import { EUserProfileType } from '@app/core/session/user.profile';
import { HEAD_ROLE, type UserRecord } from '@app/core/session/user.record';
import { AdminUserModalService, UserPanelConfig } from '@app/domain/people/admin.user.modal.service';
import { ToasterService } from '@app/core/notices/toaster.service';

/**
 * Everyone made here has the id 7 and the company 501, which is why the same paths return
 * throughout the tests. Only the type, the role's name and the phone number differ.
 */
const user = (userType: EUserProfileType, roleName: string, telephone = '2079460218') =>
  ({
    id: 7,
    companyId: 501,
    roleId: 12,
    roleName,
    profile: {
      firstName: 'Jonas',
      lastName: 'Reid',
      email: 'jonas@northgate.example',
      countryCode: '+44',
      telephone,
      userType,
    },
    profileSettings: { overrideTimeout: null },
  }) as UserRecord;
const reader = user(EUserProfileType.CLIENT_READER, 'CLIENT_READER');
const owner = user(EUserProfileType.CLIENT_SUPER_ADMIN, 'CLIENT_SUPER_ADMIN');
const operator = user(EUserProfileType.ADMIN, 'Compliance');
/**
 * Role 12 is the one that `user` gives everyone. Payroll is the one that tests switch to, so a 16
 * in a request shows that the selection was sent.
 */
const availableRoles = [
  { id: 12, name: 'CLIENT_READER', permissions: [] },
  { id: 16, name: 'Payroll', permissions: [] },
];

describe('AddUserProfileModalComponent', () => {
  let backEnd: HttpTestingController;
  let store: Store;
  let notices: string[];
  const base = environment.apiUrl;
  // Looks the panel up again on each call, as it comes and goes during a test.
  const panel = () => document.querySelector('br-panel');

  // Loads the first panels in advance, which can take long.
  beforeAll(
    () => Promise.all([import('./add-user-profile-modal.component'), import('@app/core/codes/verify.component')]),
    120_000,
  );
  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting(), onceOnlyStub],
    });
    backEnd = TestBed.inject(HttpTestingController);
    store = TestBed.inject(Store);
    notices = [];
    const toaster = TestBed.inject(ToasterService);
    // Records the text of a notice instead of showing it. The kind is lost, so tests can't tell a
    // warning from an error by `notices`.
    for (const kind of ['success', 'warning', 'error'] as const)
      vi.spyOn(toaster, kind).mockImplementation((text: string) => void notices.push(text));
  });
  // Panels are added to the document rather than to a fixture, so one left open could be found by
  // the next test's queries.
  afterEach(() => TestBed.inject(PanelService).closeAll());

  // Each turn lets waiting promises and timers run and then has Angular render. Work that starts
  // during one render gets the following turns to finish and to show.
  async function settle(): Promise<void> {
    for (let turn = 0; turn < 3; turn++) {
      await new Promise((resolve) => setTimeout(resolve));
      TestBed.tick();
    }
  }

  async function open(config: UserPanelConfig): Promise<void> {
    // `config` is spread last, so a test can replace the available roles.
    TestBed.inject(AdminUserModalService).show({ availableRoles, ...config });
    await vi.waitUntil(panel);
    await settle();
  }

  // Goes from the label's exact text to its control through `for` and `id`, so a test also fails
  // if the two aren't linked.
  function field(label: string): HTMLInputElement {
    const labelElement = [...document.querySelectorAll('label')].find(
      (element) => element.textContent.trim() === label,
    )!;
    return document.getElementById(labelElement.htmlFor) as HTMLInputElement;
  }

  async function fill(entries: Record<string, string>): Promise<void> {
    for (const [label, text] of Object.entries(entries)) {
      field(label).value = text;
      // Setting `value` from a script fires no event, so the form learns of the new text only
      // through this one.
      field(label).dispatchEvent(new Event('input'));
    }
    await settle();
  }

  async function selectRole(role: string): Promise<void> {
    // The options are in the document only while the list is open, and the arrow key opens it.
    field('Role').dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown', bubbles: true }));
    await settle();
    // Part of the name is enough here, and the first option that contains it is clicked.
    [...document.querySelectorAll<HTMLElement>('.ng-option')]
      .find((option) => option.textContent.includes(role))!
      .click();
    await settle();
  }

  async function clickButton(label: string): Promise<void> {
    [...document.querySelectorAll('button')].find((button) => button.textContent.trim() === label)!.click();
    await settle();
  }

  async function respond(method: string, path: string, body: object = { user: reader }, status = 200): Promise<any> {
    // Throws unless exactly one request matches, so every use also proves that the request was
    // sent, and sent once.
    const request = backEnd.expectOne({ method, url: base + path });
    // Answers with a copy, so that nothing in the application can change the constants that the
    // tests share.
    request.flush(structuredClone(body), { status, statusText: '-' });
    await settle();
    return request.request.body;
  }

  it('adds a member with the role as their type', async () => {
    await open({ isAdmin: false, overrideCompanyId: 501 });
    expect(panel()!.textContent).toContain('Add Team Member');
    await fill({
      'First name': 'Ines',
      'Last name': 'Duarte',
      Email: 'ines@northgate.example',
      'Phone number': '20 7946 0300',
    });
    await clickButton('Add team member');
    // Nothing was sent without a role: had the first click made a request too, `expectOne` would
    // later find two and throw.
    expect(notices).toEqual(['Please select role']);
    await selectRole('Payroll');
    await clickButton('Add team member');
    // The number loses its spaces, `20 7946 0300` becoming `2079460300`. The test never enters a
    // country code, so `+44` is the form's initial value, and the role's name doubles as
    // `userType`.
    expect(await respond('POST', '/companies/501/users')).toMatchObject({
      roleId: 16,
      roleName: 'Payroll',
      profile: {
        firstName: 'Ines',
        countryCode: '+44',
        telephone: '2079460300',
        userType: 'Payroll',
        status: 'ACTIVE',
      },
    });
    expect(notices[1]).toBe('Profile added successfully. An email has been sent to the user to set up a password.');
    expect(panel()).toBeNull();
  });

  it('shows an error and keeps what was typed', async () => {
    await open({ inEditMode: true, isAdminAccount: true, user: operator });
    await fill({ 'First name': 'Ines' });
    await clickButton('Save changes');
    await respond('PATCH', '/users/7', { message: 'Someone uses this email address already.' }, 409);
    await clickButton('Save changes');
    await respond('PATCH', '/users/7', {}, 500);
    // The first response has a message of its own, which is shown. The second has none, so the
    // general text takes its place.
    expect(notices).toEqual([
      'Someone uses this email address already.',
      'We are sorry, but an error has occurred. We are looking into it.',
    ]);
    expect(field('First name').value).toBe('Ines');
  });

  it("updates the signed-in operator's own session", async () => {
    // Signs the operator in with the same record that the panel then edits.
    store.dispatch(SetProfile(operator));
    await open({ inEditMode: true, isAdminAccount: true, user: operator });
    await fill({ 'First name': 'Ines' });
    await clickButton('Save changes');
    const renamed = { ...operator, profile: { ...operator.profile, firstName: 'Ines' } };
    const body = await respond('PATCH', '/users/7', { user: renamed });
    // Besides the id, only the changed field is sent.
    expect(body).toEqual({ id: 7, profile: { firstName: 'Ines' } });
    expect(store.selectSignal(getUserProfileData)()?.profile?.firstName).toBe('Ines');
  });

  it('requests approval for changes to the owner, which replace earlier requests for the same fields', async () => {
    await open({ inEditMode: true, isAdmin: false, user: owner });
    await fill({ 'Phone number': '20 7946 0300' });
    await clickButton('Request changes');
    // The phone number is pending twice and the country code once. A new number replaces both
    // fields, with one deletion for each, while the pending last name stays.
    const pending = ['telephone', 'lastName', 'countryCode', 'telephone'].map((field) => ({ field, changes: {} }));
    await respond('GET', '/profile/changes/7?type=userDetails', { changes: pending });
    // The deletions come one at a time: if both were waiting together, `expectOne` would find two
    // and throw. The new request follows only after them.
    for (const field of ['telephone', 'countryCode'])
      expect(await respond('DELETE', '/profile/changes/7')).toMatchObject({ action: { field, type: 'userDetails' } });
    const change = { field: 'telephone', changes: { oldValue: '2079460218', newValue: '2079460300' } };
    expect(await respond('POST', '/profile/changes')).toEqual({
      action: [{ ...change, status: 'pending', type: 'userDetails' }],
      userRecordId: 7,
      status: 'pending',
    });
    // Opens the panel again and changes nothing, which gives a notice of its own and closes the
    // panel as well.
    await open({ inEditMode: true, isAdmin: false, user: owner });
    await clickButton('Request changes');
    expect(notices).toEqual(['User profile change request raised.', 'No details updated.']);
    expect(panel()).toBeNull();
  });

  it('changes a member once the client has entered the right code', async () => {
    await open({ inEditMode: true, isAdmin: false, user: reader });
    await selectRole('Payroll');
    await clickButton('Save changes');
    // `mode` belongs to the answer, not to what the panel sends.
    await respond('POST', '/profile/resend-otp', { mode: 'sms' });
    const dialog = () => document.querySelector('v-verify');
    await vi.waitUntil(dialog);
    await settle();
    // The first code is refused and the second accepted, both in the same dialog.
    for (const [code, status] of [
      ['111111', 403],
      ['246810', 200],
    ] as const) {
      // Pasting enters the whole code at once. A plain event is enough, with the `getData` method
      // that the handler reads added to it.
      const paste = Object.assign(new Event('paste', { bubbles: true }), { clipboardData: { getData: () => code } });
      dialog()!.querySelector('input')!.dispatchEvent(paste);
      await settle();
      // Doesn't use `respond`, as the header with the code has to be checked too. With `isAdmin:
      // false` a member is updated under the company's path, while the tests without it expect
      // `/users/7`.
      const update = backEnd.expectOne(`${base}/companies/501/users/7`);
      expect([update.request.headers.get('X-MFA'), update.request.body.roleId]).toEqual([code, 16]);
      update.flush({ user: reader, message: 'This code is not right.' }, { status, statusText: '-' });
      await settle();
      // After the 403 the dialog shows the message, so both sides are true. After the 200 the
      // dialog is gone and the left side is `undefined`, which `false || undefined` matches.
      expect(dialog()?.textContent.includes('This code is not right.')).toBe(status === 403 || undefined);
      // The panel stays open until the changes are saved.
      expect(!!panel()).toBe(status === 403);
    }
    expect(notices).toEqual(['Profile updated successfully.']);
  });

  it("sends codes to a member's own new number at once", async () => {
    store.dispatch(SetProfile({ ...reader, company: { id: 501 } } as UserRecord));
    // Hands a code to the callback without showing a dialog. The result is negated, so `open`
    // resolves to true if the callback returns nothing.
    vi.spyOn(TestBed.inject(OtpV2ModalService), 'open').mockImplementation(
      async ({ callbackFn }) => !(await callbackFn('246810')),
    );
    await open({ inEditMode: true, isAdmin: false, user: reader });
    await fill({ 'Phone number': '20 7946 0300' });
    await clickButton('Save changes');
    const profile = { ...reader.profile, telephone: '2079460300' };
    // The response has no company, yet the session must keep the one it had, or the client would
    // lose it by changing a phone number.
    await respond('PATCH', '/companies/501/users/7', { user: { ...reader, company: null, profile } });
    expect(store.selectSignal(getUserProfileData)()).toMatchObject({ company: { id: 501 }, profile });
  });

  it("finds another role for a client's owner, which limits what the company can grant", async () => {
    const permission = { id: 4, name: 'Cards', entityType: 'menu', parentId: null };
    await open({ inEditMode: true, user: owner });
    field('Role').value = 'own';
    field('Role').dispatchEvent(new Event('input'));
    const query = `${base}/admin/roles/available-roles?search=own&role=NORMAL_CLIENT`;
    // The search may not be sent at once, so this polls for it. Unlike `expectOne`, `match` gives
    // an empty list until there is a request, and removes the request from the queue once found.
    const search = await vi.waitUntil(() => backEnd.match(query)[0]);
    search.flush({ items: [{ id: 11, name: 'Owner', permissions: [{ permission, accessLevel: 'write' }] }] });
    await settle();
    document.querySelector<HTMLElement>('.ng-option')!.click();
    await settle();
    expect(document.querySelector('app-roles-permissions')!.textContent).toContain('Cards');
    await clickButton('Save changes');
    // The empty profile shows that nothing but the role was changed.
    expect(await respond('PATCH', '/users/7')).toEqual({ id: 7, roleId: 11, profile: {} });
    // The role keeps `accessLevel` next to `permission`, whereas the store has the name and the
    // level in one object.
    expect(store.selectSignal(getAvailableTeamPermissions)()).toMatchObject([{ name: 'Cards', accessLevel: 'write' }]);
  });

  it("doesn't take a company's team away if an owner is saved before its permissions have loaded", async () => {
    await open({ inEditMode: true, user: owner });
    await fill({ 'First name': 'Ines' });
    await clickButton('Save changes');
    await respond('PATCH', '/users/7', { user: owner });
    expect(panel()).toBeNull();
    // No response has brought the owner's permissions by now, and their absence mustn't be taken
    // for a company without a team.
    expect(store.selectSignal(companyHasNoTeam)()).toBe(false);
  });

  it('stays open after an authenticator reset if there are unsaved changes', async () => {
    store.dispatch(SetPermission([], HEAD_ROLE));
    const confirmation = TestBed.inject(ConfirmationModalService);
    // Confirms at once, giving the callback a code without a dialog.
    vi.spyOn(confirmation, 'showWithCode').mockImplementation(({ callback }) => callback('246810' as ConfirmationCode));
    const reset = async () => {
      await clickButton('Reset authenticator');
      await respond('DELETE', '/users/7/authenticator', { user: operator });
    };
    await open({ inEditMode: true, isAdminAccount: true, user: operator });
    await fill({ 'Phone number': '20 7946 0300' });
    // The response to the reset still has the old number, but what was typed must survive it, as
    // the next save shows.
    await reset();
    await clickButton('Save changes');
    expect((await respond('PATCH', '/users/7')).profile).toEqual({ telephone: '2079460300' });
    expect(panel()).toBeNull();

    // The same reset without any edits, after which the panel closes by itself.
    await open({ inEditMode: true, isAdminAccount: true, user: operator });
    await reset();
    expect(panel()).toBeNull();
  });

  it('sends the phone number only if it was changed', async () => {
    // The stored number has dashes. Compared with its plain form `2079460218`, it would look
    // changed although nobody touched it, and would be sent.
    const member = user(EUserProfileType.CLIENT_READER, 'CLIENT_READER', '20-7946-0218');
    await open({ inEditMode: true, user: member });
    await clickButton('Save changes');
    expect((await respond('PATCH', '/users/7')).profile).toEqual({});
  });

  // The field is in minutes and the saved value in seconds: `0,5`, with a decimal comma, gives 30,
  // and `540` gives 32,400, the highest value accepted here. An empty field is valid and saves
  // `null`.
  it.each([
    ['0.4', false],
    ['0,5', true, 30],
    ['540', true, 32_400],
    ['540.1', false],
    ['', true, null],
  ])('with a sign-out after "%s" minutes, saves: %s', async (minutes, isValid, seconds?: number | null) => {
    // The 1800 seconds to start with differ from every expected result, so each valid entry is a
    // real change.
    const member = { ...reader, profileSettings: { overrideTimeout: 1800 } };
    await open({ inEditMode: true, user: member });
    await fill({ 'Sign out when idle for': minutes });
    await clickButton('Save changes');
    // Answers whatever lookups are waiting, and there may be none, which `match` allows.
    for (const request of backEnd.match(({ method }) => method === 'GET')) request.flush({ items: [member] });
    await settle();
    // An invalid entry sends nothing, for which `match` gives an empty list where `expectOne`
    // would throw.
    const sentTimeouts = backEnd
      .match(`${base}/users/7`)
      .map(({ request }) => request.body.profileSettings.overrideTimeout);
    expect(sentTimeouts).toEqual(isValid ? [seconds] : []);
  });
});
