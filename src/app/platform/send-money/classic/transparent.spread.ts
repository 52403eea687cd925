import { fixed, multiply, readTypedAmount, subtract } from '@app/core/format/amount';
import { ConversionUtils } from '@app/domain/orders/conversion.utils';

interface QuotedAmount {
  amountFrom: string;
  originalRate?: number;
  rateAfterSpread?: number;
}

/** The cost of the platform's spread for an amount, in per cent and as money, and what's left to convert. */
export function transparentSpread({ amountFrom, originalRate, rateAfterSpread }: QuotedAmount) {
  const amount = readTypedAmount(amountFrom);
  if (!originalRate || !rateAfterSpread)
    return { conversationFeePerc: '', conversionFee: fixed(0, 3), convertedAmount: 0 };
  const { conversationFeePerc: percent } = ConversionUtils.calc_transparent_spread(originalRate, rateAfterSpread);
  const fee = fixed(multiply(amount ?? 0, percent / 100), 3);
  return {
    conversationFeePerc: fixed(percent, 3),
    conversionFee: fee,
    convertedAmount: amount ? subtract(amount, fee) : 0,
  };
}
