/*
 * Answers a history filter with wallet movements as common rows. The requested type names become
 * the record types of the back end, and a separate condition narrows transfers between wallets,
 * because several names share that record type. On the way back, each record gets its name from
 * its parties first and its type second. Dates, amounts, currency and states are all filtered by
 * the request itself.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { type TransferRequest, typesMappingEnums } from '@app/domain/wallets/transfer.request';
import {
  NAText,
  THFilters,
  THItem,
  THResult,
  THStatusTypes,
  THTransactionType,
} from '@app/domain/history/unified.history';
import { readAmount } from '@app/core/format/amount';
import { firstRows } from '@app/core/requests/responses';
import { getCompanyId } from '@app/core/session/session.selector';
import { TransferRequestService } from '@app/domain/payments/transfer.request.service';
import { isBetweenOwn, partyOf } from '@app/domain/history/movement.name';
import { THProvider, resultOf, transformPayload } from './th.provider';

const { LumraPay, TransferBetweenWallets, CardTopUp, TransferOut, PayIn } = THTransactionType;
const type = typesMappingEnums;

/** Transfers into, out of and between wallets. */
export class WalletProvider extends THProvider {
  /**
   * The order of the names matters, because `getTypesMapping` takes the first one that lists a
   * record's type. A CARD_TO_WALLET record is thus shown as a card top-up, although pay-ins
   * include it as well. For a request, types that are listed under several selected names are sent
   * once.
   */
  protected readonly typesMapping = {
    [LumraPay]: [type.WALLET_TO_WALLET],
    [TransferBetweenWallets]: [type.WALLET_TO_WALLET],
    [CardTopUp]: [type.CARD_TO_WALLET],
    [TransferOut]: [type.WALLET_TO_ACCOUNT],
    [PayIn]: [
      type.ACCOUNT_TO_WALLET,
      type.IBAN_TO_WALLET,
      type.BANK_ACCOUNT_TO_WALLET,
      type.ADMIN_INITIATED,
      type.CARD_TO_WALLET,
      type.WALLET_TO_WALLET,
    ],
  };
  /**
   * Used in both directions: to build the `state` of the query, and to name the status of a row. A
   * state that isn't listed here gives a row an empty status.
   */
  protected override readonly statusMapping = {
    [THStatusTypes.Completed]: ['completed'],
    [THStatusTypes.Pending]: ['requested'],
    [THStatusTypes.Cancelled]: ['disputed', 'refunded'],
  };

  private readonly requests = inject(TransferRequestService);
  private readonly companyId = inject(Store).selectSignal(getCompanyId);

  async getResults(filters: THFilters): Promise<THResult> {
    const types = this.typesOf(filters.types);
    if (!types.length) return resultOf([]);
    const { dateRange, amountRange, pagingInfo, currency, searchTerm } = filters;
    // An empty `state`, as for "All", and an undefined `toSelf` are removed here, so neither
    // restricts the records.
    const query = transformPayload({
      dateFrom: dateRange?.from?.getTime(),
      dateTo: dateRange?.to?.getTime(),
      amountFrom: amountRange?.from,
      amountTo: amountRange?.to,
      currencyId: currency?.id,
      searchQuery: searchTerm,
      state: this.statesOf(filters.status).join(),
      transactionType: types.join(),
      listAll: false,
      toSelf: this.toSelfCondition(filters.types || []),
    });
    // The paging fields are spread last, so they add to the filters or override them, while the
    // filters stay the same for each call.
    const { items, metadata } = await firstRows(pagingInfo?.customPageSize ?? 50, (page) =>
      this.requests.getRequestsByUser({ ...query, ...page }),
    );
    return resultOf(
      [...items].map((record) => this.rowOf(record)),
      metadata.total,
    );
  }

  /** Which transfers between wallets to request: three different movements share that type. */
  toSelfCondition(types: readonly string[]): string | undefined {
    const [hasLumraPay, hasOwnTransfers, hasPayIns] = [LumraPay, TransferBetweenWallets, PayIn].map((label) =>
      types.includes(label),
    );
    // With all three names selected, every transfer between wallets fits, so no condition is
    // needed. Without pay-ins, those that come in from others have to be left out.
    if (hasLumraPay && hasOwnTransfers) return hasPayIns ? undefined : 'excludeIncoming';
    if (hasLumraPay) return 'outgoingOnly';
    if (hasOwnTransfers) return 'selfOnly';
    // If none of the three names is selected, as for card top-ups alone, the result is undefined
    // and the field isn't sent.
    return hasPayIns ? 'incomingOnly' : undefined;
  }

  /**
   * A record without a target amount keeps `amountTo` undefined instead of having a missing value
   * read as an amount. The company is read from the session for each row, to tell which side is
   * the other party.
   */
  private rowOf(record: TransferRequest): THItem {
    return {
      reference: record.reference,
      type: record.type,
      displayType: this.getTypesMapping(record),
      createdAt: new Date(record.createdAt),
      senderName: partyOf(record, this.companyId()) || NAText,
      amountFrom: readAmount(record.amount),
      amountTo: record.amountTo == null ? undefined : readAmount(record.amountTo),
      currencyFrom: record.currency,
      currencyTo: record.currencyTo,
      fxRate: record.rate,
      status: this.getStatusMapping(record.state),
      getAPIItem: () => record,
    };
  }

  /**
   * The check for own wallets must come first: the record type is the same for transfers to
   * others, and the mapping alone would name it `LumraPay`. A type that no name lists gives an
   * empty text.
   */
  private getTypesMapping(record: TransferRequest): string {
    if (isBetweenOwn(record, this.companyId())) return TransferBetweenWallets;
    const labels = Object.entries<string[]>(this.typesMapping);
    return labels.find(([, types]) => types.includes(record.type))?.[0] ?? '';
  }
}
