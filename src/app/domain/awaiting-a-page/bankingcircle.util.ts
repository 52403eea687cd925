import { accountCurrencies } from '@app/domain/banks/partners';

/** Currencies in which Banking Circle can open accounts for wallets. */
export const BANKINGCIRCLE_SUPPORTED_CURRENCY = accountCurrencies('bankingCircle');
