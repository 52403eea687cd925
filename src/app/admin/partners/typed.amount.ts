import { numberOf } from '@app/core/format/amount';

/** What is typed as an amount to move; 0 for anything else, such as "-5". */
export const typedAmount = (text = ''): number => (/[^\d.,\s'’]/.test(text) ? 0 : (numberOf(text) ?? 0));
