import { DestroyRef, Signal, computed, inject, signal } from '@angular/core';

import type { UsageClaim } from '@app/domain/wallets/wallet';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConnectionFailure, messageOf } from '@app/core/requests/failure';

/** Asks for usage in place of the one that is named. */
type Reservation = (existingUsage: { id?: string }) => Promise<UsageClaim>;

/** So long may usage stay reserved for somebody who does not pay. */
const LONGEST_STAY = 15 * 60_000;
export const IDLE = 'You have been idle for 15 minutes and so this transaction has been cancelled.';

export interface UsageClaims {
  /** What is reserved for the newest choice; what an earlier one had never goes with another payment. */
  readonly held: Signal<UsageClaim | undefined>;
  readonly busy: Signal<boolean>;
  /** Gives nothing when it failed, or when a newer choice has taken its place. */
  reserve(request: Reservation): Promise<UsageClaim | undefined>;
  /** Pays with what is held, which is then used up. After a failure it is held as before, unless it may be used up. */
  spend<T>(pay: () => Promise<T>): Promise<T>;
  clear(): void;
  /** Hands back what is reserved, also what is only on its way. */
  release(): Promise<void>;
  /** Gives up 15 minutes from now, unless that is told anew, or what is held was released or used up by then. */
  limit(giveUp: () => void): void;
}

/**
 * Reserves usage of the company's plan for a payment. At most one usage is reserved at a time. With `giveBack`, none
 * stays reserved once the page has been left without a payment.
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
      // A payment that is on its way is waited for.
      const end = () => (isPaying ? wait(1000) : giveUp());
      const wait = (time: number) => (timer = setTimeout(end, time));
      clearTimeout(timer);
      wait(LONGEST_STAY);
    },
    reserve(request) {
      held.set(undefined);
      newest.update((turn) => turn + 1);
      const turn = newest();
      // One after the other, so that each replaces the one before it.
      const claim = last.then(() => ask(request, turn));
      last = claim;
      return claim;
    },
  };
}
