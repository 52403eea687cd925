import { accountCurrencies } from '@app/domain/banks/partners';

/** Currencies in which Providus can give a wallet an account of its own. */
export const PROVIDUS_SUPPORTED_CURRENCY = accountCurrencies('providus');
