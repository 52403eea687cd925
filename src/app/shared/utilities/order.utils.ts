interface Order {
  currencyFrom?: { currencyName?: string } | null;
  currencyTo?: { currencyName?: string } | null;
  rate?: number | string | null;
  executedRate?: number | string | null;
  amountFrom?: number | string | null;
  amountTo?: number | string | null;
}

/** Naira sold for dollars are quoted the other way round from every other pair. */
const isInverted = ({ currencyFrom, currencyTo }: Order) =>
  currencyFrom?.currencyName === 'NGN' && currencyTo?.currencyName === 'USD';
const number = (value?: number | string | null) => Number(value ?? NaN);
const finite = (value: number) => (Number.isFinite(value) ? value : 0);

/** An order's figures in the convention of its pair. */
export const OrderUtils = {
  getRate: (order: Order): number => finite(isInverted(order) ? 1 / number(order.rate) : number(order.rate)),

  /** What the executed rate brings beyond the promised amount, in the bought currency. */
  getProfit(order: Order): number {
    const [sold, promised, rate] = [order.amountFrom, order.amountTo, order.executedRate].map(number);
    return finite((isInverted(order) ? sold / rate : sold * rate) - promised);
  },
};
