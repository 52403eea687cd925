import { FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import { addDays, differenceInCalendarDays, isSameDay, max } from 'date-fns';

import { digitsOf, readTypedAmount } from '@app/core/format/amount';
import { dayOf } from '@app/core/format/read.date';
import { notBlank } from '@app/core/forms/not.blank';
import { REGEX_PATTERN } from '@app/core/forms/patterns';
import { Utils } from '@app/core/helpers/utils';
import {
  type CreatePaymentLinkRq,
  PaymentFrequencies,
  type PaymentLinkDetails,
  isRecurringFrequency,
} from '@app/domain/payment-links/payment.link';
import { today } from '@brio/now';

const reminders = [
  { value: 1, name: '1 day before due date' },
  { value: 2, name: '2 days before due date' },
  { value: 3, name: '3 days before due date' },
];

/** A reminder can go out from tomorrow on. Those already chosen stay. */
export function remindersFor(dueDate: Date | null, chosen: readonly number[] = []): typeof reminders {
  const days = dueDate ? differenceInCalendarDays(dueDate, today()) : 1;
  return reminders.filter(({ value }) => value <= Math.max(1, days) || chosen.includes(value));
}

/** The days in a stored list such as "1,3". */
export function reminderDays(stored?: string | null): number[] {
  return (stored ?? '').split(',').map(Number).filter(Boolean);
}

/** The end of a storage key, which tells documents apart. */
export function shortKey(key: string): string {
  const name = key.split('?')[0];
  return name.length > 14 ? `...${name.slice(-14)}` : name;
}

const anAmount: ValidatorFn = ({ value }) =>
  readTypedAmount(`${value ?? ''}`) ? null : { amount: 'Enter an amount.' };
const text = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });
const day = () => new FormControl<Date | null>(null, notBlank);

/** What the forms of both interface generations ask for, and what they make of it. */
export class LinkForm {
  readonly group = new FormGroup({
    customerName: text(notBlank),
    customerEmail: text(notBlank, Validators.pattern(REGEX_PATTERN.EMAIL)),
    customerPhone: text(),
    amount: text(anAmount),
    paymentPurposeId: new FormControl<number | string | null>(null, notBlank),
    paymentFrequency: new FormControl(PaymentFrequencies.ONE_TIME, { nonNullable: true }),
    duration: new FormControl<number | null>(null),
    dueDate: day(),
    expiryDate: day(),
    paymentReminder: new FormControl<number[]>([], { nonNullable: true }),
    invoiceReferenceId: text(),
    comments: text(),
  });
  readonly errors = {
    pattern: 'Enter an email address.',
    dateMin: 'Due Date must be smaller than Expiry Date',
  };
  private readonly today = today();
  private readonly tomorrow = addDays(this.today, 1);
  /** Of the link that was taken over: the day may have come. */
  private keptDueDate: Date | null = null;
  /** Of the series that the link belongs to. */
  private occurrence?: number;

  /** Takes over a link to change it, or to make another one like it, which is due tomorrow. */
  fill(link: PaymentLinkDetails, isCopy = false): void {
    const purpose = link.paymentPurpose?.documentType?.id ?? link.paymentPurposeId;
    const isRecurring = isRecurringFrequency(link.paymentFrequency);
    this.occurrence = isRecurring ? link.occurrence : undefined;
    this.keptDueDate = isCopy ? null : dayOf(link.dueDate);
    this.group.setValue({
      customerName: link.customerName ?? '',
      customerEmail: link.customerEmail ?? '',
      customerPhone: link.customerPhone ?? '',
      amount: Number(link.amount) ? digitsOf(link.amount) : '',
      paymentPurposeId: purpose ?? null,
      paymentFrequency: link.paymentFrequency ?? PaymentFrequencies.ONE_TIME,
      duration: (isRecurring && link.duration) || null,
      dueDate: isCopy ? this.tomorrow : this.keptDueDate,
      expiryDate: isCopy ? addDays(this.tomorrow, 1) : dayOf(link.expiryDate),
      paymentReminder: reminderDays(link.paymentReminder),
      invoiceReferenceId: link.invoiceReferenceId ?? '',
      comments: link.comments ?? '',
    });
  }

  /** From tomorrow on, unless the chosen day is the one that the link has. */
  minDueDate(chosen: Date | null): Date {
    const isKept = chosen && this.keptDueDate && isSameDay(chosen, this.keptDueDate);
    return isKept && chosen < this.tomorrow ? chosen : this.tomorrow;
  }

  minExpiryDate(dueDate: Date | null): Date {
    return max([addDays(dueDate ?? this.tomorrow, 1), this.today]);
  }

  /** What is sent. Fields without a value are left out. */
  request(
    more: Pick<CreatePaymentLinkRq, 'walletId' | 'invoiceDocumentLink' | 'companyName'> & { customerEmail?: string },
  ): CreatePaymentLinkRq {
    const { amount, dueDate, expiryDate, paymentReminder, ...values } = this.group.getRawValue();
    const isRecurring = isRecurringFrequency(values.paymentFrequency);
    return Utils.removeEmptyProps({
      ...values,
      ...more,
      amount: readTypedAmount(amount),
      dueDate: dueDate && Utils.formatDateToYYYYMMDD(dueDate),
      expiryDate: expiryDate && Utils.formatDateToYYYYMMDD(expiryDate),
      paymentReminder: paymentReminder.join(','),
      isRecurring,
      occurrence: this.occurrence,
      notifyViaEmailUponGeneration: true,
      notifyViaSmsUponGeneration: false,
    }) as unknown as CreatePaymentLinkRq;
  }
}
