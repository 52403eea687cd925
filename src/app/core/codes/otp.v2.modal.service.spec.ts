/*
 * Checks that a code requested on one page can't confirm an action after the user has moved on.
 * Two requests with the same wording start on addresses that differ only in their query, and both
 * wait for the same subject. Only the second may open a dialog.
 */
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { EMPTY, Subject, of } from 'rxjs';

import { SharedPanels } from '@app/core/panels/shared.panels';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { OtpV2ModalService } from './otp.v2.modal.service';

it('never confirms what was begun on a page that the user has left, even if only its query differed', async () => {
  const open = vi.fn(() => ({ closed: of(undefined), close: () => undefined }));
  const sentCode = new Subject<{ mode: string }>();
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      { provide: SharedPanels, useValue: { preload: () => undefined, open } },
      { provide: AuthenticatorService, useValue: { accountResendOTP: () => sentCode, sessionStarted: EMPTY } },
    ],
  });
  const router = TestBed.inject(Router);
  const codes = TestBed.inject(OtpV2ModalService);
  const [former, current] = [vi.fn(), vi.fn()];
  await router.navigateByUrl('/card?id=1');
  const results = [codes.open({ authorises: 'block the card', callbackFn: former })];
  await router.navigateByUrl('/card?id=2');
  results.push(codes.open({ authorises: 'block the card', callbackFn: current }));
  // Answers both waiting requests at once.
  sentCode.next({ mode: 'sms' });
  // The first is false because its page was left, the second because the stubbed panel counts as
  // closed before a code is entered.
  expect(await Promise.all(results)).toEqual([false, false]);
  expect(open).toHaveBeenCalledOnce();
  const [[, { inputs }]] = open.mock.calls as unknown as [[string, { inputs: { callback(code: string): unknown } }]];
  await inputs.callback('246810');
  expect([former.mock.calls, current.mock.calls]).toEqual([[], [['246810']]]);
});
