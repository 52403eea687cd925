/*
 * Creates, replaces, cancels and reminds about payment links, and mirrors the outcome in the
 * store. Before an existing link is acted on, `recheck` compares it with the server's current
 * state. Creating and cancelling run through one shared `once` guard, reminders through a guard of
 * their own. `send` lets failures reach its caller, which can pass them to `showError`, whereas
 * `cancelNow` and `remind` report failures themselves and return a boolean.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { fetchAllRows } from '@app/core/requests/responses';
import { ConflictError, GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { matchesSent } from '@app/core/requests/find.created';
import { onceOnly } from '@app/core/requests/once.only';
import { PayByLinkV4Service } from '@app/domain/payment-links/pay-by-link.v4.service';
import { addPaylinks, cancelPaylink, updatePaylinks } from '@app/domain/payment-links/paylinks.action';
import {
  type CreatePaymentLinkRq,
  EPaymentLinkStatus,
  type PaymentLinkDetails,
} from '@app/domain/payment-links/payment.link';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { seriesNote } from './link.frequencies';

/** Actions on payment links, guarded against double submission. They also update the list in the store. */
export function linkActions() {
  // The services are injected when `linkActions` is called, so the call belongs in an injection
  // context such as a field initialiser.
  const links = inject(PayByLinkV4Service);
  const store = inject(Store);
  const toaster = inject(ToasterService);
  const panels = inject(PanelService);
  const once = onceOnly();
  const reminder = oneAtATime();

  // A failure with status 423 is shown as a warning, every other one as an error. Failures without
  // a usable message get the generic text.
  const showError = (failure: unknown) => {
    const isWarning = (failure as { status?: number }).status === 423;
    toaster[isWarning ? 'warning' : 'error'](messageOf(failure, GENERIC_ERROR));
  };

  /** The payer or a colleague may have acted first. */
  const recheck = (link: PaymentLinkDetails) =>
    ensureUnchanged(link.id, {
      recordLabel: 'payment link',
      shown: link,
      read: async () => (await links.getPaymentLinkDetails(link.id)).result,
      // Status is the field that the action depends on. A difference elsewhere, such as in the
      // comments, isn't named as a reason to stop.
      dependsOn: ({ status }) => [status],
      // Copies just the fresh status onto the link already shown, so the list is corrected without
      // replacing its other fields.
      show: (current) =>
        current && store.dispatch(updatePaylinks({ paymentLink: { ...link, status: current.status } })),
    });

  // Asks the server rather than the store, since the store may not know yet that somebody else
  // cancelled the link.
  const isCancelled = async (id: PaymentLinkDetails['id']) =>
    (await links.getPaymentLinkDetails(id)).result.status === EPaymentLinkStatus.CANCELLED;

  /** Creates a link, or the links of a series. If `replaced` is given, they take its place. */
  const send = async (link: CreatePaymentLinkRq, replaced?: PaymentLinkDetails): Promise<PaymentLinkDetails[]> => {
    let previousIds: Set<unknown> | undefined;
    let created: PaymentLinkDetails[] = [];
    // Fetches the active links. The first call also fixes the ids that existed by then, and `??=`
    // keeps later calls from overwriting them. If the first call finds 4 and 5 and a later one 4,
    // 5, 6 and 7, then 6 and 7 count as new.
    const loadActiveLinks = async () => {
      const query = { listAll: false, status: EPaymentLinkStatus.ACTIVE };
      const items = await fetchAllRows((page) => links.loadAllPaymentLinks({ ...page, ...query }));
      previousIds ??= new Set(items.map(({ id }) => id));
      return items;
    };
    // A `seen` value exists just when a link is being replaced, because `check` skips the
    // comparison otherwise. It selects the update request; without it, the link is created singly
    // or as a series.
    const sendRequest = async (seen?: Seen<PaymentLinkDetails['id']>) => {
      if (seen) return (await links.updatePaymentLink(seen, link)).result;
      return link.isRecurring
        ? (await links.createRecurringPaymentLink(link)).result
        : (await links.createPaymentLink(link)).result;
    };
    // The action key includes the replaced link's id and the whole request, so editing any field
    // makes it a different submission.
    const firstLink = await once.run({
      actionKey: ['payment link', replaced?.id, link],
      check: async () => replaced && recheck(replaced),
      existing: loadActiveLinks,
      sent: link,
      send: async (seen) => {
        // The response may be one link or an array of them, and `flat` brings both to an array.
        // The outer variable keeps the whole series, because `once.run` is handed just the first
        // link.
        created = [await sendRequest(seen)].flat();
        if (!created[0]) throw new Error('No payment link was returned.');
        return created[0];
      },
      message: 'Your payment link is ready.',
    });
    // After a lost response, the new links are looked up in the list. Those of a series differ in their dates.
    const { dueDate: _due, expiryDate: _expiry, ...sentWithoutDates } = link;
    // Still empty if `once.run` resolved without a response that filled it. The links are then
    // those that weren't in the first list and match what was sent. With no first list to compare
    // against, the one link that `once.run` returned has to do.
    if (!created.length)
      created = previousIds
        ? (await loadActiveLinks()).filter(
            (activeLink) => !previousIds!.has(activeLink.id) && matchesSent(activeLink, sentWithoutDates),
          )
        : [firstLink];
    // Reached after `once.run` has resolved; a rejection leaves the method before these updates.
    // The replaced link is marked as cancelled and the new ones are added.
    if (replaced) store.dispatch(cancelPaylink({ id: replaced.id }));
    for (const paymentLink of created) store.dispatch(addPaylinks({ paymentLink }));
    return created;
  };

  /**
   * Returns whether there's nothing left to do: the link is cancelled, or has changed in the meantime. If it couldn't be
   * cancelled, a notice has explained why.
   */
  const cancelNow = async (link: PaymentLinkDetails): Promise<boolean> => {
    const { id } = link;
    try {
      await once.run({
        record: ['payment link', id],
        check: () => recheck(link),
        send: (seen) => links.cancelPaymentLink(seen),
        // Turns false into undefined, so that "not cancelled" isn't passed on as a result.
        resultIfDoneByAnyone: async () => (await isCancelled(id)) || undefined,
      });
      store.dispatch(cancelPaylink({ id }));
      toaster.success('Payment Link cancelled successfully.');
      return true;
    } catch (failure) {
      showError(failure);
      // A conflict means that the link has changed meanwhile, so there's nothing left to do for
      // this one. After other failures the caller gets false and can let the client try again.
      return failure instanceof ConflictError;
    }
  };

  return {
    busy: once.busy,
    isReminding: reminder.busy,
    showError,
    send,
    cancelNow,

    /** Asks for confirmation first. Returns whether there's nothing left to do, as `cancelNow` does. */
    async cancel(link: PaymentLinkDetails): Promise<boolean> {
      const confirmation = panels.openDialog(
        () => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent),
        {
          inputs: {
            heading: 'Cancel this payment link?',
            text: `${link.customerName} will no longer be able to pay ${amountText(link.amount, link.wallet.currency.currencyName)} with it. You can still duplicate it. ${seriesNote(link)}`.trim(),
            confirmLabel: 'Cancel payment link',
            cancelLabel: 'Keep link',
            danger: true,
            // The dialog runs the cancellation itself, through the same `cancelNow` that callers
            // can use directly without confirmation.
            action: () => cancelNow(link),
          },
        },
      );
      // Waits for the dialog to close. Closing it without a result counts as false, so the link is
      // treated as kept.
      return !!(await firstValueFrom(confirmation.closed));
    },

    /** Returns whether the reminder was sent, or has become pointless. */
    async remind(link: PaymentLinkDetails): Promise<boolean> {
      // Set from inside the guarded task. It stays false if the task doesn't run or fails for a
      // reason other than a conflict.
      let isFinished = false;
      await reminder.run(async () => {
        try {
          // The link is compared with the server first, and the request takes the result of that
          // check. If the check throws, no reminder is sent.
          await links.sendReminder(await recheck(link));
          isFinished = true;
          toaster.success('Reminder sent successfully.');
        } catch (failure) {
          showError(failure);
          isFinished = failure instanceof ConflictError;
        }
      });
      return isFinished;
    },
  };
}
