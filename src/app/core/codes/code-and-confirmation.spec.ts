/*
 * Checks the confirmation dialog, the dialog for one-time codes and the layout switch of a page,
 * each created for real in TestBed. The helper `open` builds the module, replaces the dialog
 * reference and returns the rendered page with a way to click buttons. All tests share the mock
 * `close`, which records when a dialog closes. State in the store, the session or HTTP is arranged
 * through TestBed's injector.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { layerStub } from '@brio/layer.testing';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalComponent } from '@app/core/panels/confirmation-modal.component';
import { SetRole, SetToken } from '@app/core/session/auth.action';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { EPlatformAccessType } from '@app/core/session/user.record';
import { TwoStepVerificationModalComponent } from './two-step-verification-modal.component';
import { VersionSwitchComponent } from '@app/core/awaiting-a-page/version-switch.component';

describe('shared dialogs', () => {
  const close = vi.fn();
  // `arrange` runs after the provider is overridden, because its first `TestBed.inject` fixes the
  // module's setup, and before the component is created, so that the component finds the prepared
  // state.
  const open = async <C>(component: Type<C>, inputs: object, arrange?: () => void) => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter([])],
    });
    TestBed.overrideProvider(DialogRef, { useValue: layerStub(close) });
    arrange?.();
    const fixture = TestBed.createComponent(component);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    // Matches the whole trimmed label, so "Delete" wouldn't find "Delete card"; without a match,
    // the test fails here.
    const clickButton = async (text: string) => {
      [...page.querySelectorAll('button')].find((button) => button.textContent.trim() === text)!.click();
      await fixture.whenStable();
    };
    return { fixture, page, clickButton, component: fixture.componentInstance };
  };

  // Runs after a failed test too, so that fake timers, counted calls of the shared mock or a
  // stored layout can't leak into the next one.
  afterEach(() => {
    vi.useRealTimers();
    close.mockClear();
    localStorage.clear();
  });

  it('runs a confirmed action once, and closes together with the calling panel, even after a failure', async () => {
    const callback = vi.fn(() => Promise.reject({ error: { message: 'Not today.' } }));
    const { component, clickButton } = await open(ConfirmationModalComponent, {
      callback,
      text: 'delete card',
      isSidePanel: true,
    });
    const [confirmed, warning] = [vi.fn(), vi.spyOn(TestBed.inject(ToasterService), 'warning')];
    component.onConfirmPressed.subscribe(confirmed);
    // Not awaited, so that the click below comes while the first confirmation is still running.
    // The single call of `callback` shows that the second attempt is ignored.
    void component.confirm();
    await clickButton('Delete card');
    await vi.waitFor(() => expect(close).toHaveBeenCalledOnce());
    // The event still reports true although the action was rejected; the user learns of the
    // failure from the warning.
    expect([callback.mock.calls.length, confirmed.mock.calls]).toEqual([1, [[true]]]);
    expect(warning).toHaveBeenCalledWith('Not today.');
  });

  it('waits for the phrase before an action that must not happen by accident', async () => {
    const callback = vi.fn();
    const { page, clickButton, fixture } = await open(ConfirmationModalComponent, {
      callback,
      text: 'cancel this order',
      displayToken: true,
    });
    await clickButton('Cancel this order');
    expect(callback).not.toHaveBeenCalled();
    const field = page.querySelector('input')!;
    // Differs from the text by a capital and surplus spaces, and is still accepted.
    field.value = 'Cancel  this order ';
    // Setting a value from a script fires no event, so the component would otherwise not notice
    // the phrase.
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    await clickButton('Cancel this order');
    expect(callback).toHaveBeenCalledOnce();
  });

  // The columns are the age of the code in minutes, the session's limit, a required phrase and
  // whether one click is enough. A code of 14 minutes passes a limit of 15, but one of 31 fails
  // even if the session allows 60.
  it.each([
    ['within its window', 14, 15, '', true],
    ['after its window', 16, 15, '', false],
    ['after half an hour, whatever the session allows', 31, 60, '', false],
    ['within its window, if a phrase is required too', 14, 15, 'delete this role', false],
  ])(
    'lets an operator confirm with one click only if the current code is enough: %s',
    async (_, age, mfaTimeout, phrase, isDone) => {
      const callback = vi.fn();
      const inputs = { callback, text: phrase || 'pay out', displayToken: true, isFinal: !!phrase };
      const { component } = await open(ConfirmationModalComponent, inputs, () => {
        TestBed.inject(Store).dispatch(SetRole(EPlatformAccessType.LUMRA_ADMIN));
        // The limit is read from the middle part of the token, which is JSON in base64.
        TestBed.inject(Store).dispatch(SetToken(`h.${btoa(JSON.stringify({ mfaTimeout }))}.s`));
        const mfaCreatedAt = new Date(Date.now() - age * 60_000);
        Object.assign(TestBed.inject(AuthenticatorService), { mfaToken: '111111', mfaCreatedAt });
      });
      await component.confirm();
      // The action receives the code already held by the session, so nobody has to enter it again.
      expect(callback.mock.calls).toEqual(isDone ? [['111111']] : []);
    },
  );

  it('leaves the calling panel open if nothing is confirmed', async () => {
    const { component, clickButton } = await open(ConfirmationModalComponent, {
      text: 'delete card',
      isSidePanel: true,
    });
    const confirmed = vi.fn();
    component.onConfirmPressed.subscribe(confirmed);
    await clickButton('Go back');
    // Going back still closes the dialog, hence one call, but emits nothing to the caller.
    expect([close.mock.calls.length, confirmed.mock.calls.length]).toEqual([1, 0]);
  });

  it('shows a message as it will arrive, without anything executable', async () => {
    // Entities are decoded exactly once: `&lt;b&gt;` becomes a real tag, while `&amp;lt;i&amp;gt;`
    // ends as visible text. The image stays, but loses its handler.
    const message = '&lt;b&gt;Hello&lt;/b&gt;<img src="x" onerror="alert(1)"> &amp;lt;i&amp;gt;';
    const { page } = await open(ConfirmationModalComponent, { text: 'send this message', payload: { message } });
    // The message is rendered in a shadow root, which a query on the page doesn't reach into.
    const shadowRoot = page.querySelector('br-letter > div')!.shadowRoot!;
    expect(shadowRoot.querySelector('div')!.innerHTML).toBe('<b>Hello</b><img src="x"> &lt;i&gt;');
  });

  it('reports that a code could not be sent, and counts down its validity', async () => {
    // Only the clock and the intervals are faked; `setTimeout` stays real for whatever else the
    // test waits for.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
    const { component, page, fixture } = await open(TwoStepVerificationModalComponent, {});
    const error = vi.spyOn(TestBed.inject(ToasterService), 'error');
    const [request] = TestBed.inject(HttpTestingController).match(() => true);
    request.flush({ message: 'No signal.' }, { status: 503, statusText: 'down' });
    await vi.advanceTimersByTimeAsync(1000);
    await fixture.whenStable();
    expect(error).toHaveBeenCalledWith('No signal.');
    expect(page.textContent).toContain('No code has been sent yet.');
    // Not awaited, since its request is only answered by the flush below.
    void component.getCodeByOtherMeans('email');
    TestBed.inject(HttpTestingController)
      .match(() => true)[0]
      .flush({});
    await vi.advanceTimersByTimeAsync(2000);
    await fixture.whenStable();
    // Two seconds after the successful request, 300 - 2 = 298 seconds are left, which is 04:58.
    // The earlier failure started no countdown.
    expect(page.textContent).toContain('Valid for 04:58.');
  });

  it('remembers the layout chosen for a page', async () => {
    const { clickButton, component } = await open(VersionSwitchComponent, { pageName: 'Cards' });
    const changed = vi.fn();
    component.onViewChange.subscribe(changed);
    await clickButton('Switch to old layout');
    await clickButton('Try new layout');
    // The layout emitted on init is missing from the list, because the test subscribes after
    // `open` has rendered the component.
    expect([changed.mock.calls, localStorage.getItem('Cards')]).toEqual([[['old'], ['new']], 'new']);
  });
});
