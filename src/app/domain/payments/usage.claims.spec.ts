/*
 * Checks how `usageClaims` keeps at most one reservation at the back end while choices, payments
 * and page exits overlap. The first group reserves repeatedly and looks at the id that each
 * request is told to replace. The second destroys the injector that owns the claims and collects
 * what was given back.
 */
import { EnvironmentInjector, createEnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { ToasterService } from '@app/core/notices/toaster.service';
import { ConnectionFailure } from '@app/core/requests/failure';
import { usageClaims } from './usage.claims';

const claim = (id: string) => ({ usage: { insertedUsage: { id } }, lfx_token: `token-${id}` });

describe('usage claims', () => {
  const createClaims = () => TestBed.runInInjectionContext(() => usageClaims());

  it('replace each other, even if the next choice comes before the response', async () => {
    const claims = createClaims();
    const request = vi.fn().mockResolvedValueOnce(claim('A')).mockResolvedValueOnce(claim('B'));
    const first = claims.reserve(request);
    // Lets the first request go out before the second choice is made. Without this step,
    // `sendRequest` would find number 1 outdated by number 2 and skip it, so A would never be
    // requested.
    await Promise.resolve();
    await Promise.all([first, claims.reserve(request)]);
    expect(request.mock.calls).toEqual([[{ id: undefined }], [{ id: 'A' }]]);
    expect([claims.reserved()?.lfx_token, claims.busy()]).toEqual(['token-B', false]);
  });

  it('are never used for another choice whose own reservation failed', async () => {
    const error = vi.spyOn(TestBed.inject(ToasterService), 'error');
    const claims = createClaims();
    await claims.reserve(async () => claim('A'));
    await claims.reserve(() => Promise.reject({ status: 500 }));
    expect(claims.reserved()).toBeUndefined();
    expect(error).toHaveBeenCalledWith('Failed to reserve claim. Please try again.');
    const request = vi.fn().mockResolvedValue(claim('B'));
    await claims.reserve(request);
    // The failed attempt left A reserved at the back end though `reserved()` is empty, so the next
    // request must still name A as the usage to replace.
    expect(request).toHaveBeenCalledWith({ id: 'A' });
  });
});

describe('usage claims after the user leaves the page', () => {
  async function leaveAfter(action: (claims: ReturnType<typeof usageClaims>) => unknown) {
    const giveBack = vi.fn(async () => undefined);
    // A child injector has its own `DestroyRef`, so destroying it stands for leaving the page
    // while TestBed's injector lives on.
    const injector = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    const claims = runInInjectionContext(injector, () => usageClaims(giveBack));
    await action(claims);
    injector.destroy();
    // Giving back runs in promise callbacks after `destroy`, so a timer turn lets them finish
    // before the calls are read.
    await new Promise((resolve) => setTimeout(resolve));
    // One id per call, so giving A back twice would show as A, A and fail.
    return giveBack.mock.calls.flat().map((claim: any) => claim.usage.insertedUsage.id);
  }

  it.each([
    ['reserved', (claims) => claims.reserve(async () => claim('A')), ['A']],
    ['still being reserved', (claims) => void claims.reserve(async () => claim('A')), ['A']],
    [
      'used for a payment',
      async (claims) => {
        await claims.reserve(async () => claim('A'));
        await claims.spend(async () => 'paid');
      },
      [],
    ],
    [
      'not used after all, as the payment fails',
      async (claims) => {
        await claims.reserve(async () => claim('A'));
        // Not awaited, so the page is left mid-payment: `release` does nothing while paying, and
        // `spend` calls it again once the payment has failed.
        void claims.spend(() => new Promise((_, reject) => setTimeout(reject))).catch(() => undefined);
      },
      ['A'],
    ],
    [
      'perhaps used for a payment',
      async (claims) => {
        await claims.reserve(async () => claim('A'));
        await claims.spend(() => Promise.reject(new ConnectionFailure('Lost.', true))).catch(() => undefined);
      },
      [],
    ],
  ] as [string, (claims: ReturnType<typeof usageClaims>) => unknown, string[]][])(
    'are given back once, unless they may be used up: %s',
    async (_, action, expected) => expect(await leaveAfter(action)).toEqual(expected),
  );
});
