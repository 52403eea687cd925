/*
 * Drives the API key, certification and webhook components through their rendered pages, with each
 * HTTP request answered by hand. `show` creates a component and returns helpers that click and
 * type, while `respond` waits for a request of one method and answers it, so the `respond` calls
 * of a test have to follow the order in which the code sends its requests. The dialogs for codes
 * and confirmations are replaced by stubs, which share `code` and `confirmedAction` with the
 * tests.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';
import { NEVER, firstValueFrom } from 'rxjs';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetProfile } from '@app/core/session/auth.action';
import type { UserRecord } from '@app/core/session/user.record';
import { ApiCertificationRunTestCasesComponent } from './certification/api-certification-run-test-cases.component';
import { EditWhitelistedIpComponent } from './certification/edit-whitelisted-ip.component';
import { GenerateApiKeyComponent } from './generate-api-key.component';
import { ApiWebhookSettingsComponent } from './webhooks/api-webhook-settings.component';
import { EditWebhookSettingsComponent } from './webhooks/edit-webhook-settings.component';
import { WebhookService } from './webhooks/webhook.service';

const noop = () => undefined;
/**
 * Both streams are `NEVER`, so no backdrop click or key press reaches a component under test, and
 * closing does nothing.
 */
const dialogRef = {
  close: noop,
  config: {},
  backdropClick: NEVER,
  keydownEvents: NEVER,
  containerInstance: { _addAriaLabelledBy: noop, _removeAriaLabelledBy: noop },
};

describe('the developer API', () => {
  /** The code that the user enters; `undefined` if they close the dialog. */
  let code: string | undefined;
  // Set by the confirmation stub when a component asks; a test calls it to play the user who
  // confirms.
  let confirmedAction: () => Promise<unknown>;
  let http: HttpTestingController;

  // `expectOne` throws while no request matches, so `waitFor` repeats it until one of this method
  // is open. It also takes that request off the open list, which lets a later call pick up the
  // next request of the same method. Two open requests of one method make it throw too, so a test
  // with such a pair needs `http.match`.
  const respond = async (method: string, body: object | null = {}, status = 200) => {
    const request = await vi.waitFor(() => http.expectOne((sent) => sent.method === method));
    // A status outside 200 to 299 reaches the code as an `HttpErrorResponse`, with the body as its
    // `error`.
    request.flush(body, { status, statusText: `${status}` });
    return request.request;
  };
  async function show<T>(component: Type<T>, inputs: object = {}) {
    const fixture = TestBed.createComponent(component);
    // Inputs are set before the first change detection, because reading a required input that has
    // no value throws.
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.autoDetectChanges();
    const page: HTMLElement = fixture.nativeElement;
    const click = (name: string) =>
      [...page.querySelectorAll('button')].find((button) => button.textContent!.includes(name))!.click();
    const type = (text: string) => {
      const field = page.querySelector('input')!;
      // Setting `value` from code fires no event, so the input event is sent by hand.
      field.value = text;
      field.dispatchEvent(new Event('input'));
    };
    return { fixture, page, click, type };
  }

  beforeEach(() => {
    const codes = {
      open: async ({ callbackFn }: { callbackFn: (code: string) => Promise<unknown> }) => {
        // Resolves to false for a closed dialog as well as for a failed callback, and to true once
        // the callback has succeeded. The failure itself is dropped here.
        if (!code) return false;
        return callbackFn(code).then(
          () => true,
          () => false,
        );
      },
    };
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        onceOnlyStub,
        { provide: DialogRef, useValue: dialogRef },
        { provide: OtpV2ModalService, useValue: codes },
        {
          provide: ConfirmationModalService,
          useValue: {
            // Keeps the callback without running it, so nothing is deleted until the test
            // confirms.
            showWithCode: ({ callback }: { callback: typeof confirmedAction }) => (confirmedAction = callback),
          },
        },
      ],
    });
    http = TestBed.inject(HttpTestingController);
    // `GenerateApiKeyComponent` reads the user's id in its first load, so the profile is stored
    // before a component is created.
    TestBed.inject(Store).dispatch(SetProfile({ id: 101, company: { id: 501 } } as UserRecord));
    // A test may clear the code to close the dialog, so each one starts with a code again.
    code = '246810';
  });

  it('adds the address typed last to the current list', async () => {
    const apiDetails = { id: 1, userId: 101, isApiEnabled: true, rateLimit: 60, permission: 'read', ips: ['10.0.0.1'] };
    const { click, type } = await show(EditWhitelistedIpComponent);
    code = undefined;
    type('10.0.0.2');
    click('Add address');
    await new Promise((resolve) => setTimeout(resolve));
    code = '246810';
    type('10.0.0.3');
    click('Add address');
    await respond('GET', { apiKeyData: apiDetails });
    expect((await respond('PUT')).body).toEqual({ ...apiDetails, ips: ['10.0.0.1', '10.0.0.3'] });
  });

  it('shows a key in an unknown state under its own name, and only offers to delete it', async () => {
    const { page } = await show(GenerateApiKeyComponent);
    // `suspended` has no entry in `badges`, so `menuOf` leaves out the switch and the deletion
    // remains.
    await respond('GET', { result: [{ id: 7, userRecordId: 101, status: 'suspended' }] });
    await vi.waitFor(() => expect(page.querySelector('tbody')!.textContent).toContain('Suspended'));
    page.querySelector<HTMLButtonElement>('tbody [aria-haspopup]')!.click();
    const entries = [...document.querySelectorAll('[role=menuitem]')].map((entry) => entry.textContent!.trim());
    expect(entries).toEqual(['Delete key']);
  });

  it('keeps recording off if the earlier test cases could not be deleted', async () => {
    const { page, fixture } = await show(ApiCertificationRunTestCasesComponent);
    const box = () => page.querySelector<HTMLInputElement>('[role=switch]')!;
    expect(box().disabled).toBe(true);
    // Both requests are open at once, which `respond` would refuse. They are told apart by the
    // order in which the component sends them.
    const [list, profile] = http.match(({ method }) => method === 'GET');
    list.flush({ items: [], metadata: { total: 0 } });
    profile.flush({ user: { companySettings: {} } });
    await vi.waitFor(() => expect(box().disabled).toBe(false));
    box().click();
    // The handler is attached before the answer arrives, so the rejection is caught and its
    // message can be compared.
    const outcome = confirmedAction().catch((failure) => failure.error.message);
    await respond('DELETE', { message: 'Down for a moment.' }, 500);
    expect(await outcome).toBe('Down for a moment.');
    await respond('GET', { items: [] });
    await fixture.whenStable();
    expect(box().checked).toBe(false);
  });

  it('doesn’t save a webhook that a colleague has switched on since the question for the code', async () => {
    const setting = { type: 'FX_STATUS_CHANGE' as const, url: 'https://a.example', enabled: false };
    const editor = await show(EditWebhookSettingsComponent, { webhookSettingsDetails: setting });
    editor.type('https://b.example');
    editor.click('Save webhook');
    await respond('GET', [setting]);
    // The read made with the code finds the webhook on, while the question was about one that is
    // off, so `save` updates the form and stops before the PATCH.
    await respond('GET', [{ ...setting, enabled: true }]);
    await vi.waitFor(() => expect(editor.page.querySelector('[role=switch]')).toHaveProperty('checked', true));
    http.expectNone(({ method }) => method === 'PATCH');

    // The form now includes the colleague's change, so switching the webhook off is an edit.
    editor.page.querySelector<HTMLElement>('[role=switch]')!.click();
    editor.click('Save webhook');
    await respond('GET', [{ ...setting, enabled: true }]);
    await respond('GET', [{ ...setting, enabled: true }]);
    // The address typed before the conflict still counts as an edit: the form's base now holds
    // a.example and on, and the form holds b.example and off.
    expect((await respond('PATCH')).body).toEqual({ ...setting, url: 'https://b.example' });
  });

  it('asks for the address of a webhook that was stored without one', async () => {
    const settings = firstValueFrom(TestBed.inject(WebhookService).getWebhookSettings());
    // The null has to leave the service as text, or `trim` in the editor would throw. The webhook
    // is on, so saving it then stops at the missing address.
    await respond('GET', [{ type: 'FX_STATUS_CHANGE', url: null, enabled: true }]);
    const editor = await show(EditWebhookSettingsComponent, { webhookSettingsDetails: (await settings)[0] });
    editor.click('Save webhook');
    await editor.fixture.whenStable();
    expect(editor.page.textContent).toContain('Enter webhook url');
  });

  it('lists every kind of webhook, and sends an edited one with all its fields', async () => {
    const setting = {
      type: 'FX_STATUS_CHANGE' as const,
      url: 'https://a.example',
      enabled: true,
      userId: 7,
      region: 'eu',
    };
    const settings = await show(ApiWebhookSettingsComponent);
    expect((await respond('GET', [setting, { ...setting, type: 'OTHER' }])).headers.keys()).toEqual(['Authorization']);
    // `OTHER` gets no row, while a known kind without a stored setting does, so the count is that
    // of `webhookTypes`.
    await vi.waitFor(() => expect(settings.page.querySelectorAll('tbody tr')).toHaveLength(3));

    const saved = vi.fn();
    const editor = await show(EditWebhookSettingsComponent, { webhookSettingsDetails: setting });
    editor.fixture.componentInstance.saved.subscribe(saved);
    editor.type('  https://b.example ');
    editor.click('Save webhook');
    // Read once for the question, and again with the code.
    await respond('GET', [{ ...setting, enabled: false }]);
    await respond('GET', [{ ...setting, enabled: false }]);
    const sent = await respond('PATCH', { message: 'No such host.' }, 400);
    // Both reads agree, so there is no conflict. The user left the switch alone, so the
    // colleague's `false` stays, and the address is sent without its spaces.
    expect(sent.body).toEqual({ ...setting, url: 'https://b.example', enabled: false });
    expect(sent.headers.get('X-MFA')).toBe('246810');
    // The refused PATCH makes the code stub resolve to false, and `save` returns before it emits.
    expect(saved).not.toHaveBeenCalled();
  });
});
