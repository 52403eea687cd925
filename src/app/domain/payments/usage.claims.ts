import { DestroyRef, Signal, computed, inject, signal } from '@angular/core';

import type { UsageClaim } from '@app/domain/wallets/wallet';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConnectionFailure, messageOf } from '@app/core/requests/failure';

/** Requests usage that replaces the given one. */
type ClaimRequest = (existingUsage: { id?: string }) => Promise<UsageClaim>;

/** How long plan usage stays reserved while the user hasn't paid. */
const MAX_RESERVATION_TIME = 15 * 60_000;
export const IDLE_NOTICE = 'You have been idle for 15 minutes and so this transaction has been cancelled.';

export interface UsageClaims {
  /** The usage reserved for the newest choice. Usage reserved for an earlier choice is never used for another payment. */
  readonly reserved: Signal<UsageClaim | undefined>;
  readonly busy: Signal<boolean>;
  /** Resolves to `undefined` if the reservation failed or a newer choice has replaced it. */
  reserve(request: ClaimRequest): Promise<UsageClaim | undefined>;
  /** Pays with the reserved usage, which is then used up. After a failure it stays reserved, unless it may be used up. */
  spend<T>(pay: () => Promise<T>): Promise<T>;
  clear(): void;
  /** Gives back the reserved usage, even if the reservation is still on its way. */
  release(): Promise<void>;
  /** Calls `onTimeout` after 15 minutes, unless this is called again or the usage is released or used up first. */
  limit(onTimeout: () => void): void;
}

/**
 * Reserves usage of the company's plan for a payment, at most one at a time. With `giveBack`, none stays reserved once the user
 * has left the page without paying.
 */
export function usageClaims(giveBack?: (claim: UsageClaim) => Promise<unknown>): UsageClaims {
  const toaster = inject(ToasterService);
  const destroyRef = inject(DestroyRef);
  const currentClaim = signal<UsageClaim | undefined>(undefined);
  const [lastStarted, lastFinished] = [signal(0), signal(0)];
  /** What the back end has reserved, for whichever choice. */
  let backEndClaim: UsageClaim | undefined;
  let isPaying = false;
  let lastReservation: Promise<unknown> = Promise.resolve();
  let timer: ReturnType<typeof setTimeout> | undefined;
  destroyRef.onDestroy(() => clearTimeout(timer));

  const sendRequest = async (request: ClaimRequest, requestNumber: number): Promise<UsageClaim | undefined> => {
    if (requestNumber !== lastStarted()) return undefined;
    try {
      const claim = await request({ id: backEndClaim?.usage?.insertedUsage?.id });
      backEndClaim = claim;
      if (requestNumber !== lastStarted()) return undefined;
      currentClaim.set(claim);
      return claim;
    } catch (failure) {
      toaster.error(messageOf(failure, 'Failed to reserve claim. Please try again.'));
      return undefined;
    } finally {
      lastFinished.update((latest) => Math.max(latest, requestNumber));
    }
  };

  const clear = () => {
    currentClaim.set(undefined);
    lastStarted.update((requestNumber) => requestNumber + 1);
    lastFinished.set(lastStarted());
  };

  const release = async () => {
    if (isPaying) return;
    clearTimeout(timer);
    clear();
    await lastReservation;
    const claim = backEndClaim;
    backEndClaim = undefined;
    if (!claim || !giveBack) return;
    await giveBack(claim).catch((failure) =>
      toaster.error(messageOf(failure, 'Failed to reverse claim. Please try again.')),
    );
  };
  if (giveBack) destroyRef.onDestroy(() => void release());

  return {
    reserved: currentClaim.asReadonly(),
    busy: computed(() => lastStarted() > lastFinished()),
    clear,
    release,
    async spend(pay) {
      isPaying = true;
      const useUp = () => {
        clearTimeout(timer);
        backEndClaim = undefined;
        currentClaim.set(undefined);
      };
      try {
        const result = await pay();
        useUp();
        return result;
      } catch (failure) {
        if (failure instanceof ConnectionFailure && failure.mayBeDone) useUp();
        throw failure;
      } finally {
        isPaying = false;
        if (destroyRef.destroyed) void release();
      }
    },
    limit(onTimeout) {
      // Wait for a payment that is on its way.
      const endIfIdle = () => (isPaying ? startTimer(1000) : onTimeout());
      const startTimer = (time: number) => (timer = setTimeout(endIfIdle, time));
      clearTimeout(timer);
      startTimer(MAX_RESERVATION_TIME);
    },
    reserve(request) {
      currentClaim.set(undefined);
      lastStarted.update((requestNumber) => requestNumber + 1);
      const requestNumber = lastStarted();
      // One after the other, so that each reservation replaces the previous one.
      const claim = lastReservation.then(() => sendRequest(request, requestNumber));
      lastReservation = claim;
      return claim;
    },
  };
}
