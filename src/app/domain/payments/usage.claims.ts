import { DestroyRef, Signal, computed, inject, signal } from '@angular/core';

import type { UsageClaim } from '@app/domain/wallets/wallet';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConnectionFailure, messageOf } from '@app/core/requests/failure';

/** Requests usage that replaces the given one. */
type Reservation = (existingUsage: { id?: string }) => Promise<UsageClaim>;

/** How long plan usage stays reserved while the user hasn't paid. */
const LONGEST_STAY = 15 * 60_000;
export const IDLE = 'You have been idle for 15 minutes and so this transaction has been cancelled.';

export interface UsageClaims {
  /** The usage reserved for the newest choice. Usage reserved for an earlier choice is never used for another payment. */
  readonly held: Signal<UsageClaim | undefined>;
  readonly busy: Signal<boolean>;
  /** Resolves to `undefined` if the reservation failed or a newer choice has replaced it. */
  reserve(request: Reservation): Promise<UsageClaim | undefined>;
  /** Pays with the reserved usage, which is then used up. After a failure it stays reserved, unless it may be used up. */
  spend<T>(pay: () => Promise<T>): Promise<T>;
  clear(): void;
  /** Gives back the reserved usage, even if the reservation is still on its way. */
  release(): Promise<void>;
  /** Calls `giveUp` after 15 minutes, unless this is called again or the usage is released or used up first. */
  limit(giveUp: () => void): void;
}

/**
 * Reserves usage of the company's plan for a payment, at most one at a time. With `giveBack`, none stays reserved once the user
 * has left the page without paying.
 */
export function usageClaims(giveBack?: (claim: UsageClaim) => Promise<unknown>): UsageClaims {
  const toaster = inject(ToasterService);
  const page = inject(DestroyRef);
  const held = signal<UsageClaim | undefined>(undefined);
  const [newest, answered] = [signal(0), signal(0)];
  /** What the back end has reserved, for whichever choice. */
  let reserved: UsageClaim | undefined;
  let isPaying = false;
  let last: Promise<unknown> = Promise.resolve();
  let timer: ReturnType<typeof setTimeout> | undefined;
  page.onDestroy(() => clearTimeout(timer));

  const ask = async (request: Reservation, turn: number): Promise<UsageClaim | undefined> => {
    if (turn !== newest()) return undefined;
    try {
      const claim = await request({ id: reserved?.usage?.insertedUsage?.id });
      reserved = claim;
      if (turn !== newest()) return undefined;
      held.set(claim);
      return claim;
    } catch (failure) {
      toaster.error(messageOf(failure, 'Failed to reserve claim. Please try again.'));
      return undefined;
    } finally {
      answered.update((latest) => Math.max(latest, turn));
    }
  };

  const clear = () => {
    held.set(undefined);
    newest.update((turn) => turn + 1);
    answered.set(newest());
  };

  const release = async () => {
    if (isPaying) return;
    clearTimeout(timer);
    clear();
    await last;
    const claim = reserved;
    reserved = undefined;
    if (!claim || !giveBack) return;
    await giveBack(claim).catch((failure) =>
      toaster.error(messageOf(failure, 'Failed to reverse claim. Please try again.')),
    );
  };
  if (giveBack) page.onDestroy(() => void release());

  return {
    held: held.asReadonly(),
    busy: computed(() => newest() > answered()),
    clear,
    release,
    async spend(pay) {
      isPaying = true;
      const useUp = () => {
        clearTimeout(timer);
        reserved = undefined;
        held.set(undefined);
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
        if (page.destroyed) void release();
      }
    },
    limit(giveUp) {
      // Wait for a payment that is on its way.
      const end = () => (isPaying ? wait(1000) : giveUp());
      const wait = (time: number) => (timer = setTimeout(end, time));
      clearTimeout(timer);
      wait(LONGEST_STAY);
    },
    reserve(request) {
      held.set(undefined);
      newest.update((turn) => turn + 1);
      const turn = newest();
      // One after the other, so that each reservation replaces the previous one.
      const claim = last.then(() => ask(request, turn));
      last = claim;
      return claim;
    },
  };
}
