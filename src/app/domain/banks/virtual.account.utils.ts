import { partners } from './partners';

/** Currencies offered for virtual bank accounts. */
export const SUPPORTED_CURRENCY = [...new Set(partners.flatMap(({ accounts }) => accounts?.currencies ?? []))];
