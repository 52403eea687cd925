import { addMonths, format, isSameMonth, startOfMonth } from 'date-fns';

const MONTHS = 24;

/** For a select: the running month first. */
export function recentMonths() {
  const today = startOfMonth(new Date());
  return Array.from({ length: MONTHS }, (_, back) => {
    const value = addMonths(today, -back);
    return { name: format(value, 'MMMM yyyy'), value };
  });
}

export const isMonth = (one: Date, other?: Date | null) => !!other && isSameMonth(one, other);
