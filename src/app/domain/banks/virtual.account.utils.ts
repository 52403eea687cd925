import { BANKINGCIRCLE_SUPPORTED_CURRENCY } from './bankingcircle.utils';

/** Currencies offered for virtual bank accounts. */
export const SUPPORTED_CURRENCY = [...BANKINGCIRCLE_SUPPORTED_CURRENCY, 'NGN'];
