import { accountCurrencies } from './partners';

/** Currencies in which Clearbank can give a wallet an account of its own. */
export const CLEARBANK_SUPPORTED_CURRENCY = accountCurrencies('clearbank');
