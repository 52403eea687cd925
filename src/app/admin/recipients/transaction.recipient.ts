/*
 * Derives the recipient's id from an order or transfer request and loads the account in an effect
 * each time the subject changes. An order takes precedence if both are set. It calls inject() and
 * effect(), so it has to be called in an injection context, such as a field initialiser.
 */
import { Signal, computed, effect, inject, signal, untracked } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { type Order, recipientIdOf } from '@app/domain/orders/order';
import { AdminService } from '@app/domain/people/admin.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';

/**
 * The values also appear in the error message for a missing recipient.
 */
export enum EntityType {
  ORDER = 'order',
  REQUEST = 'request',
}

export const FAILED = 'Oops! something went wrong.';

/** The recipient of an order or a transfer request, with its name and reference formatted for display. */
export function recipientOf(
  order: Signal<Order | null | undefined>,
  request: Signal<TransferRequest | null | undefined>,
) {
  const [admin, loader, toaster] = [inject(AdminService), inject(LoaderService), inject(ToasterService)];
  const account = signal<Recipient | null>(null);
  const entityType = computed(() => (order() ? EntityType.ORDER : EntityType.REQUEST));
  const reference = computed(() => order()?.reference ?? request()?.reference ?? '');
  // Numbers become text and a missing id becomes an empty string: 42 gives "42", null gives "".
  const accountId = computed(() => `${(order() ? recipientIdOf(order()) : request()?.account?.id) ?? ''}`);
  // One string for everything that identifies the recipient, such as "order/R1/42". A new object
  // with the same values leaves it equal, so nothing is loaded again.
  const subject = computed(() => `${entityType()}/${reference()}/${accountId()}`);

  effect(() => {
    const requestedSubject = subject();
    void untracked(async () => {
      // The previous name disappears before the new account arrives.
      account.set(null);
      // No reference means that there is no payment yet, which is not an error. A payment without
      // a recipient is reported below.
      if (!reference()) return;
      if (!accountId()) return toaster.error(`We are sorry, but there is no beneficiary for this ${entityType()}.`);
      loader.setBusy();
      try {
        const response = await firstValueFrom(admin.getBeneficiaryById(accountId()));
        // The subject may have changed during the request; an outdated account must not appear
        // under the new payment.
        if (requestedSubject === subject()) account.set(response.account);
      } catch {
        if (requestedSubject === subject()) toaster.error(FAILED);
      } finally {
        loader.unsetBusy();
      }
    });
  });

  return {
    entityType,
    reference,
    accountId,
    subject,
    beneficiaryName: computed(() => {
      const recipient = account();
      if (!recipient) return '';
      const isCompany = recipient.beneficiaryEntityType === 'company';
      const name = isCompany
        ? (recipient.beneficiaryCompanyName ?? recipient.representativeName ?? '')
        : `${recipient.beneficiaryFirstName ?? ''} ${recipient.beneficiaryLastName ?? ''}`;
      return `"${name}"`;
    }),
    beneficiaryId: computed(() => (account()?.reference ? `(${account()!.reference})` : '')),
  };
}
