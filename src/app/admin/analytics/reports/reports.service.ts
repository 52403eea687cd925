/*
 * Builds the requests for the operators' reports and returns them as observables for the caller to
 * await. Each response has its rows under the key that is passed along with the request. Ids and
 * days are turned into text here. No state is shared apart from the client, so the methods can be
 * called in any order.
 */
import { Service } from '@angular/core';
import { type Observable, map } from 'rxjs';

import { normaliseList } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedOperatorEndpoints } from '@app/core/requests/operator.endpoints';
import type { UserRecord } from '@app/core/session/user.record';
import type { Referral } from '@app/domain/referrals/referral.service';
import type { Wallet } from '@app/domain/wallets/wallet';
import { environment } from '@env';

type Id = number | string;

/** A wallet with the client it belongs to. */
export type OwnedWallet = Pick<Wallet, 'id' | 'balance' | 'currency' | 'currencyId'> & { userRecord: UserRecord };

/**
 * walletLogRows uses only updatedBalance and the wallet, while dailyRows copies every field except
 * the wallet into the transaction.
 */
export interface WalletLog {
  updatedBalance?: number | string;
  amount?: number | string;
  status?: string;
  mode?: string;
  isCredited?: boolean;
  wallet: OwnedWallet;
}

/** Requests the data for operators' reports. */
@Service()
export class ReportsService {
  private readonly api = backEndClient(environment.apiUrl);

  getWalletReport(
    currencies: readonly Id[],
  ): Observable<{ wallet: OwnedWallet[]; lockedBalance?: { walletId: Id; amount: number | string }[] }> {
    // Joins the ids with commas, so 1 and 4 become 1,4.
    return this.api.list(agreedOperatorEndpoints.reports.wallets, { currencies: currencies.join() }, 'wallet');
  }

  getWalletLogsReport(
    selectedDate: Date,
    showOnlyActiveWallets: boolean,
    currencies: readonly Id[],
  ): Observable<{ walletLogs: WalletLog[] }> {
    // A date in a template string is written in local time with its offset, so the text shows the
    // day that the user picked.
    const query = { selectedDate: `${selectedDate}`, showOnlyActiveWallets, currencies: currencies.join() };
    return this.api.list(agreedOperatorEndpoints.reports.walletLogs, query, 'walletLogs');
  }

  getDailyWalletReport(selectedDate: Date): Observable<{ walletLogs: WalletLog[] }> {
    return this.api.list(
      agreedOperatorEndpoints.reports.dailyWallets,
      { selectedDate: `${selectedDate}` },
      'walletLogs',
    );
  }

  getAllReferralReport(): Observable<{ referrals: Referral[] }> {
    return this.api.list(agreedOperatorEndpoints.reports.referrals, {}, 'referrals');
  }

  getWeeklyReferralReport(lastThursdayDate: Date): Observable<{ referrals: Referral[] }> {
    // Uses the same endpoint as the full report, but posts the first day. The time is sent in UTC:
    // local midnight one hour ahead of UTC becomes 23:00 on the day before, which is the same
    // instant. The list is normalised here because this request does not go through api.list.
    return this.api
      .post<{ referrals: Referral[] }>(agreedOperatorEndpoints.reports.referrals, {
        lastThursdayDate: lastThursdayDate.toISOString(),
      })
      .pipe(map((response) => normaliseList(response, 'referrals')));
  }
}
