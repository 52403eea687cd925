/*
 * Supplies a payment link form with wallets, purposes and a preview of the payment page. Calling
 * `linkChoices` starts loading at once: wallets go through the store, purposes through the
 * document service, which also keeps them for later forms. The selected wallet is a writable
 * signal tied to the wallet list, so it survives reloads of that list yet picks up fresh data from
 * it. The call needs an injection context.
 */
import { computed, inject, linkedSignal, signal } from '@angular/core';
import { Router } from '@angular/router';
import { Store, createSelector } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { getCompanyName } from '@app/core/session/session.selector';
import { getCardSupportedWalletItems } from '@app/domain/cards/card.supported.currencies';
import { DocumentService } from '@app/domain/documents/document.service';
import type { CreatePaymentLinkRq, PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { loadEWallets } from '@app/domain/wallets/e-wallet.actions';
import { areEWalletsLoading, getEWalletError, getEWalletListKind } from '@app/domain/wallets/e-wallet.feature';
import type { Wallet } from '@app/domain/wallets/wallet';
import { isSameId } from '@app/core/lists/by.id';

/**
 * The wallets that links can pay into: the default wallet of each currency that takes cards. Empty while the store holds another
 * page's list, such as search results.
 */
export const getLinkWallets = createSelector(getCardSupportedWalletItems, getEWalletListKind, (wallets, kind) =>
  kind?.listAll ? wallets.filter(({ isDefault }) => isDefault) : [],
);

/** What a payment link form offers to choose from: wallets and purposes. */
export function linkChoices(link: () => PaymentLinkDetails | undefined) {
  const store = inject(Store);
  const documents = inject(DocumentService);
  const toaster = inject(ToasterService);
  const router = inject(Router);
  const company = store.selectSignal(getCompanyName);
  // Starts with the purposes the service already holds, so a form opened later can show them
  // without another request.
  const purposes = signal(documents.getPurposeDocs());

  const loadPurposes = async () => {
    try {
      const { documentTypes } = await firstValueFrom(documents.getDocumentTypes(true));
      // Stored in the service for the next form and in the signal for this one. Updating just the
      // service wouldn't refresh the options on screen.
      documents.setPurposeDocs(documentTypes);
      purposes.set(documentTypes);
    } catch (failure) {
      toaster.error(messageOf(failure, GENERIC_ERROR));
    }
  };
  // Requested for every form. `getLinkWallets` stays empty until the store holds the complete
  // list, so a list left by a search can't be used instead.
  store.dispatch(loadEWallets({ listAll: true }));
  // Not awaited, which is fine because `loadPurposes` catches its own failures and shows them. It
  // is also returned below, so a form can try again.
  if (!purposes().length) void loadPurposes();

  const wallets = store.selectSignal(getLinkWallets);
  const areWalletsLoading = store.selectSignal(areEWalletsLoading);
  const walletError = store.selectSignal(getEWalletError);
  const wallet = linkedSignal<readonly Wallet[], Wallet | null>({
    source: wallets,
    // Runs again whenever the wallet list changes. A wallet already selected is looked up by id to
    // get its current data, and is kept as it was if the list lacks it, for instance while the
    // list is reloading. Without a selection, the link's own wallet comes first, then the one in
    // GBP, then the first in the list. With EUR and GBP wallets and no link, GBP is chosen; with
    // EUR and USD, whichever is listed first. An empty list and no link give null, so the next
    // list gets to choose a default.
    computation: (walletOptions, previous) => {
      const selected = previous?.value;
      // With its current balance.
      if (selected) return walletOptions.find(({ id }) => isSameId(id, selected.id)) ?? selected;
      const initialLink = link();
      if (initialLink) return walletOptions.find(({ id }) => isSameId(id, initialLink.walletId)) ?? initialLink.wallet;
      return walletOptions.find(({ currency }) => currency.currencyName === 'GBP') ?? walletOptions[0] ?? null;
    },
  });
  return {
    company,
    wallets,
    areWalletsLoading,
    /** The client's choice is kept. The default is the link's wallet, or else the one in pounds. */
    wallet,
    /** Why there's no wallet to choose. */
    walletProblem: computed(() => {
      // No problem is reported while a wallet is selected, wallets are on offer or loading is
      // under way. Without the loading check, the advice to add a wallet would flash up before the
      // list arrives.
      if (wallet() || wallets().length || areWalletsLoading()) return '';
      // A loading error takes precedence, because an empty list then says nothing about which
      // wallets the client has.
      return walletError() || 'None of your wallets takes card payments. Add one in pounds, euros or dollars first.';
    }),
    purposes: computed(() => purposes().map(({ id, title = '' }) => ({ name: title, value: id }))),
    loadPurposes,
    // Compares with `isSameId` because the form's purpose id can be a number or a string. An
    // unknown id gives an empty name.
    purposeName: (id: unknown) => purposes().find((purpose) => isSameId(purpose.id, id))?.title ?? '',

    /** Opens a preview of the payment page in a new tab. */
    preview({ customerName, customerEmail, ...request }: CreatePaymentLinkRq, wallet: Wallet): void {
      // The `wallet` parameter hides the signal of the same name, so the preview uses the wallet
      // passed in, not the current selection.
      const { amount, paymentPurposeId, dueDate, expiryDate, paymentReminder, paymentFrequency } = request;
      const { currencyName, currencySymbol } = wallet.currency;
      // The preview gets its data through the URL, as the link may not exist yet. Reminders "1,3"
      // become the array ['1', '3'], which the router writes as a repeated parameter.
      const queryParams = {
        customerName,
        customerEmail,
        walletId: wallet.id,
        amount,
        paymentPurposeId,
        dueDate,
        expiryDate,
        paymentFrequency,
        duration: request.duration,
        paymentReminder: paymentReminder?.split(','),
        invoiceReferenceId: request.invoiceReferenceId,
        invoiceDocumentLink: request.invoiceDocumentLink,
        currencyName,
        currencySymbol,
        companyName: company(),
      };
      const previewUrl = router.createUrlTree(['/pay', 'preview'], { queryParams });
      // With `noopener`, the new tab gets no reference to this window, and `window.open` returns
      // no handle to it either.
      window.open(router.serializeUrl(previewUrl), '_blank', 'noopener');
    },
  };
}
