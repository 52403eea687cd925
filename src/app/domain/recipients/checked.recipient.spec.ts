import { HttpErrorResponse, HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';

import { checkedRecipient } from './checked.recipient';

const found = { account: { id: 5, adminVerified: 'approved', representativeName: 'Tallow' } };

it.each([
  ['still exists', found, [false, false, true]],
  ['is missing from the response', {}, [true, false, false]],
  ['can no longer be found', 404, [true, false, false]],
  ['does not load', 500, [false, true, false]],
])('tells a deleted recipient from one that did not load: one that %s', async (_, now, told) => {
  let answer: object | number = found;
  const backEnd = () =>
    typeof answer === 'number'
      ? throwError(() => new HttpErrorResponse({ status: answer as number }))
      : of(new HttpResponse({ status: 200, body: answer }));
  TestBed.configureTestingModule({ providers: [provideHttpClient(withInterceptors([backEnd]))] });
  const seen = () => [recipient.isDeleted(), recipient.failed(), !!recipient.account()];
  const settled = () => new Promise((resolve) => setTimeout(resolve));
  const recipient = TestBed.runInInjectionContext(() => checkedRecipient(() => 5));
  await settled();
  expect(seen()).toEqual([false, false, true]);

  // The recipient is read again before a payment.
  answer = now;
  if (now !== 500) expect(await recipient.isUnchanged()).toBe(now === found);
  else await expect(recipient.isUnchanged()).rejects.toMatchObject({ status: 500 });
  if (now === 500) recipient.reload();
  await settled();
  expect(seen()).toEqual(told);
});
