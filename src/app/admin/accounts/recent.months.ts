/*
 * Offers the last 24 months as select options and compares dates by month, whatever their day.
 */
import { addMonths, format, isSameMonth, startOfMonth } from 'date-fns';
import { today } from '@brio/now';

const MONTHS = 24;

/** Options for a select, starting with the current month. */
export function recentMonths() {
  const latest = startOfMonth(today());
  return Array.from({ length: MONTHS }, (_, monthsAgo) => {
    const value = addMonths(latest, -monthsAgo);
    return { name: format(value, 'MMMM yyyy'), value };
  });
}

/**
 * With no second date, nothing matches.
 */
export const isMonth = (a: Date, b?: Date | null) => !!b && isSameMonth(a, b);
