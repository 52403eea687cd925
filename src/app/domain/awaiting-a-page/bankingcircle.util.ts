import { accountCurrencies } from '@app/domain/banks/partners';

/** Currencies in which Banking Circle can give a wallet an account of its own. */
export const BANKINGCIRCLE_SUPPORTED_CURRENCY = accountCurrencies('bankingCircle');
