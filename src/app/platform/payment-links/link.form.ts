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

/** Offers reminders for today or later, and always the one a day before. Those already selected stay. */
export function remindersFor(dueDate: Date | null, selected: readonly number[] = []): typeof reminders {
  const days = dueDate ? differenceInCalendarDays(dueDate, today()) : 1;
  return reminders.filter(({ value }) => value <= Math.max(1, days) || selected.includes(value));
}

/** The days in a stored list such as "1,3". */
export function reminderDays(stored?: string | null): number[] {
  return (stored ?? '').split(',').map(Number).filter(Boolean);
}

/** The end of a storage key, which is enough to tell documents apart. */
export function shortKey(key: string): string {
  const name = key.split('?')[0];
  return name.length > 14 ? `...${name.slice(-14)}` : name;
}

const amountValidator: ValidatorFn = ({ value }) =>
  readTypedAmount(`${value ?? ''}`) ? null : { amount: 'Enter an amount.' };
const textField = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });
const dateField = () => new FormControl<Date | null>(null, notBlank);

/** The form fields for both interfaces, and the request made from them. */
export class LinkForm {
  readonly group = new FormGroup({
    customerName: textField(notBlank),
    customerEmail: textField(notBlank, Validators.pattern(REGEX_PATTERN.EMAIL)),
    customerPhone: textField(),
    amount: textField(amountValidator),
    paymentPurposeId: new FormControl<number | string | null>(null, notBlank),
    paymentFrequency: new FormControl(PaymentFrequencies.ONE_TIME, { nonNullable: true }),
    duration: new FormControl<number | null>(null),
    dueDate: dateField(),
    expiryDate: dateField(),
    paymentReminder: new FormControl<number[]>([], { nonNullable: true }),
    invoiceReferenceId: textField(),
    comments: textField(),
  });
  readonly errors = {
    pattern: 'Enter an email address.',
    dateMin: 'Due Date must be smaller than Expiry Date',
  };
  private readonly today = today();
  private readonly tomorrow = addDays(this.today, 1);
  /** The due date of the link that the form was filled from, which may have passed. */
  private originalDueDate: Date | null = null;
  /** From the series that the link belongs to. */
  private occurrence?: number;

  /**
   * Fills the form from a link, to change it or to make a copy that is due tomorrow. The form for copies doesn't show the phone
   * number and the comments, so they are left out.
   */
  fill(link: PaymentLinkDetails, isCopy = false): void {
    const purpose = link.paymentPurpose?.documentType?.id ?? link.paymentPurposeId;
    const isRecurring = isRecurringFrequency(link.paymentFrequency);
    this.occurrence = isRecurring ? link.occurrence : undefined;
    this.originalDueDate = isCopy ? null : dayOf(link.dueDate);
    this.group.setValue({
      customerName: link.customerName ?? '',
      customerEmail: link.customerEmail ?? '',
      customerPhone: (!isCopy && link.customerPhone) || '',
      amount: Number(link.amount) ? digitsOf(link.amount) : '',
      paymentPurposeId: purpose ?? null,
      paymentFrequency: link.paymentFrequency ?? PaymentFrequencies.ONE_TIME,
      duration: (isRecurring && link.duration) || null,
      dueDate: isCopy ? this.tomorrow : this.originalDueDate,
      expiryDate: isCopy ? addDays(this.tomorrow, 1) : dayOf(link.expiryDate),
      paymentReminder: reminderDays(link.paymentReminder),
      invoiceReferenceId: link.invoiceReferenceId ?? '',
      comments: (!isCopy && link.comments) || '',
    });
  }

  /** Tomorrow, unless the selected date is the link's own and earlier. */
  minDueDate(selected: Date | null): Date {
    const isOriginalDate = selected && this.originalDueDate && isSameDay(selected, this.originalDueDate);
    return isOriginalDate && selected < this.tomorrow ? selected : this.tomorrow;
  }

  minExpiryDate(dueDate: Date | null): Date {
    return max([addDays(dueDate ?? this.tomorrow, 1), this.today]);
  }

  /** The request to send. Empty fields are left out. */
  request(
    otherFields: Pick<CreatePaymentLinkRq, 'walletId' | 'invoiceDocumentLink' | 'companyName'> & {
      customerEmail?: string;
    },
  ): CreatePaymentLinkRq {
    const { amount, dueDate, expiryDate, paymentReminder, ...values } = this.group.getRawValue();
    const isRecurring = isRecurringFrequency(values.paymentFrequency);
    return Utils.removeEmptyProps({
      ...values,
      ...otherFields,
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
