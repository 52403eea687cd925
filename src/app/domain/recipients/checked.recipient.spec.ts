/*
 * Checks that a recipient's state separates deleted, failed and loaded. Each case first loads an
 * existing account, then changes the answer of the fake back end and reads it again.
 */
import { HttpErrorResponse, HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';

import { checkedRecipient } from './checked.recipient';

const existing = { account: { id: 5, adminVerified: 'approved', representativeName: 'Tallow' } };

it.each([
  ['still exists', existing, [false, false, true]],
  ['is missing from the response', {}, [true, false, false]],
  ['can no longer be found', 404, [true, false, false]],
  ['does not load', 500, [false, true, false]],
])('tells a deleted recipient from one that did not load: one that %s', async (_, nextResponse, expected) => {
  let response: object | number = existing;
  // Answers in place of the network and looks at `response` on each request, so reassigning it
  // changes the next answer.
  const backEnd = () =>
    typeof response === 'number'
      ? throwError(() => new HttpErrorResponse({ status: response as number }))
      : of(new HttpResponse({ status: 200, body: response }));
  TestBed.configureTestingModule({ providers: [provideHttpClient(withInterceptors([backEnd]))] });
  // In order: deleted, failed, account present.
  const status = () => [recipient.isDeleted(), recipient.failed(), !!recipient.account()];
  // A timer lets pending resource loads finish first.
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  const recipient = TestBed.runInInjectionContext(() => checkedRecipient(() => 5));
  await settle();
  expect(status()).toEqual([false, false, true]);

  // The recipient is read again before a payment.
  response = nextResponse;
  if (nextResponse !== 500) expect(await recipient.isUnchanged()).toBe(nextResponse === existing);
  else await expect(recipient.isUnchanged()).rejects.toMatchObject({ status: 500 });
  // The failed check rejects without touching the shown account, so only a reload brings up the
  // failed state.
  if (nextResponse === 500) recipient.reload();
  await settle();
  expect(status()).toEqual(expected);
});
