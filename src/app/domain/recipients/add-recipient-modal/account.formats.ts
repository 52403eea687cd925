/*
 * Loads the account formats for a place and keeps track of the selected one. A new place cancels
 * the running request and starts another; the response is then filtered by type of holder, and the
 * selection, choices and rules follow from what remains. It has to be called in an injection
 * context.
 */
import { Signal, computed, inject, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { finalize, tap } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import type { AccountFormat, AccountRules } from '@app/domain/wallets/account.format';
import { CCValidationService } from '@app/domain/recipients/cc.validation';
import type { EntityType } from '@app/domain/wallets/recipient';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { messageOf } from '@app/core/requests/failure';

interface FormatQuery {
  /** The currency and country. Nothing is loaded until both are known. */
  place: Signal<{ currencyName: string; countryCode: string } | undefined>;
  entityType: Signal<EntityType>;
  /** The format that the record was saved with. */
  saved: Signal<AccountFormat['id'] | null | undefined>;
}

/** The account formats for a currency and a country. Changing either drops the previous formats. */
export function accountFormats({ place, entityType, saved }: FormatQuery) {
  const wallets = inject(WalletService);
  const names = inject(CCValidationService);
  const loader = inject(LoaderService);
  const toaster = inject(ToasterService);

  const response = rxResource({
    params: place,
    stream: ({ params }) => {
      loader.setBusy();
      // Finalize also runs when a request fails or is cancelled by a new place, so each setBusy
      // gets its unsetBusy.
      return wallets.getAccountRequirements(params.currencyName, params.countryCode).pipe(
        tap({ error: (failure) => failure.error?.message && toaster.warning(messageOf(failure)) }),
        finalize(() => loader.unsetBusy()),
      );
    },
  });
  const availableFormats = computed((): AccountFormat[] => {
    // The check comes first because reading the value of a failed resource can throw. The result
    // is typed as unknown since the response may not hold a list.
    const formats: unknown = response.hasValue() ? response.value()?.instructions : [];
    return Array.isArray(formats)
      ? formats.filter(isFormat).filter((format) => format.entityType === entityType())
      : [];
  });
  // A choice lasts until the formats or the saved ID change. With formats 1 and 3, a saved 3
  // selects 3, no saved ID selects 1, and an empty list gives null.
  const selected = linkedSignal(() => {
    const savedFormat = availableFormats().find(({ id }) => isSameId(id, saved()));
    return (savedFormat ?? availableFormats()[0])?.id ?? null;
  });

  return {
    selected,
    choices: computed(() => availableFormats().map(({ id, rules }) => ({ id, name: nameOf(rules) }))),
    rules: computed(() => availableFormats().find(({ id }) => id === selected())?.rules),
    loading: response.isLoading,
    failed: computed(() => !!response.error()),
    reload: () => response.reload(),
  };

  function nameOf({ bankNumbers, routingCodes }: AccountRules): string {
    // Bank numbers come before routing codes, as in "IBAN + Swift".
    return [...bankNumbers, ...routingCodes]
      .map(({ name }) => names.getFriendlyName(name) ?? names.toSentenceCase(name))
      .join(' + ');
  }
}

/**
 * Drops entries without both lists, because nameOf spreads them and would throw.
 */
function isFormat(format: Partial<AccountFormat> | null): format is AccountFormat {
  return Array.isArray(format?.rules?.bankNumbers) && Array.isArray(format.rules.routingCodes);
}
