import { addMonths, format, isSameMonth, startOfMonth } from 'date-fns';
import { today } from '@brio/now';

const MONTHS = 24;

/** Options for a select, starting with the current month. */
export function recentMonths() {
  const latest = startOfMonth(today());
  return Array.from({ length: MONTHS }, (_, back) => {
    const value = addMonths(latest, -back);
    return { name: format(value, 'MMMM yyyy'), value };
  });
}

export const isMonth = (one: Date, other?: Date | null) => !!other && isSameMonth(one, other);
