import { accountCurrencies } from '@app/domain/banks/partners';

/** Currencies in which Providus can open accounts for wallets. */
export const PROVIDUS_SUPPORTED_CURRENCY = accountCurrencies('providus');
