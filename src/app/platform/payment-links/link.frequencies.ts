import { PaymentFrequencies as Frequency, type PaymentLinkDetails } from '@app/domain/payment-links/payment.link';

export const frequencies: { value: Frequency; name: string; unit?: string }[] = [
  { value: Frequency.ONE_TIME, name: 'One Time' },
  { value: Frequency.WEEKLY, name: 'Weekly', unit: 'weeks' },
  { value: Frequency.MONTHLY, name: 'Monthly', unit: 'months' },
  { value: Frequency.QUARTERLY, name: 'Quarterly', unit: 'quarters' },
];

const unitOf = (frequency?: string | null) => frequencies.find(({ value }) => value === frequency)?.unit;

/** The durations to choose from for a series. */
export function durationsOf(frequency: Frequency): { value: number; name: string }[] {
  const unit = unitOf(frequency);
  return unit ? [3, 6, 9, 12].map((value) => ({ value, name: `${value} ${unit}` })) : [];
}

/** What changing or cancelling a link doesn't affect; empty for a link that is paid once. */
export function seriesNote(link?: PaymentLinkDetails): string {
  return link?.isRecurring ? 'The other payment links of this series stay as they are.' : '';
}

/** For example "6 months"; empty for a link that is paid once. */
export function durationOf({
  paymentFrequency,
  duration,
}: Pick<PaymentLinkDetails, 'duration' | 'paymentFrequency'>): string {
  const unit = unitOf(paymentFrequency);
  return unit && duration ? `${duration} ${unit}` : '';
}
