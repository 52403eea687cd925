import { accountCurrencies } from './partners';

/** Currencies in which Clearbank can open accounts for wallets. */
export const CLEARBANK_SUPPORTED_CURRENCY = accountCurrencies('clearbank');
