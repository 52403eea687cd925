/*
 * Shows a client's onboarding step and the state of its checks as two blocks of record fields. The
 * first block can be edited when `allowEdit` is set; the second is read-only. Most of the data is
 * read from the client's record, but the two status fields take theirs from the applicant in the
 * store.
 */
import { Component, booleanAttribute, input } from '@angular/core';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import type { UserRecord } from '@app/core/session/user.record';
import { EOnboardingAMStatus, EOnboardingCMStatus } from '@app/domain/onboarding/onboarding.record';
import { EOnboardingV3State } from '@app/domain/onboarding/older.onboarding';
import { getApplicantData } from '@app/domain/people/applicant.selector';
import { BaseDetailsComponent } from '../base-details.component';
import { RecordFieldsComponent } from '../record-fields.component';
import { type RecordField, choiceOf, field } from '../record.fields';

/**
 * The pipe is used as a plain formatter outside a template, so one instance is created by hand and
 * shared by the choices below.
 */
const enumFormatter = new EnumFormatterPipe();
const enumChoice = (values: readonly string[]) => choiceOf(values, (value) => enumFormatter.transform(value));

/** A client's progress in onboarding. */
@Component({
  selector: 'app-onboarding-details',
  imports: [RecordFieldsComponent],
  host: { class: 'flex flex-col gap-6' },
  template: `
    <app-record-fields heading="Onboarding" [holder]="this" [fields]="state" [allowEdit]="allowEdit()" />
    <app-record-fields heading="Checks" [holder]="this" [fields]="checks" />
  `,
})
export class OnboardingDetailsComponent extends BaseDetailsComponent {
  readonly user = input<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });

  /**
   * "complete" is added after the enum's values, so it can be chosen as the last step.
   */
  protected readonly state = [
    field('onboardingData', 'onboardingState', 'Step', enumChoice([...Object.values(EOnboardingV3State), 'complete'])),
    field('companySettings', 'triggerEDDQuestions', 'Ask the due diligence questions', { kind: 'flag' }),
  ];
  /**
   * `store` comes from the base class, whose fields are set before the ones here.
   */
  private readonly applicant = this.store.selectSignal(getApplicantData);
  protected readonly checks = [
    this.statusField('amStatus', 'AM status', EOnboardingAMStatus),
    this.statusField('cmStatus', 'CM status', EOnboardingCMStatus),
    field('onboardingData', 'onboardingVersion', 'Generation', { readOnly: true }),
    field('company', 'isKYBDone', 'Company verified', { kind: 'flag', readOnly: true }),
    field('profile', 'isKYCDone', 'Person verified', { kind: 'flag', readOnly: true }),
    field('profile', 'isUserDetailsApproved', 'Person approved', { kind: 'flag', readOnly: true }),
  ];

  /** A status from the company's onboarding record. It's read-only here, and changed in the review. */
  private statusField(name: 'amStatus' | 'cmStatus', label: string, values: object): RecordField {
    // The applicant in the store may belong to another company. With an applicant of company 501
    // and a client of company 502, this gives undefined instead of the wrong company's status.
    const read = ({ companyId }: UserRecord) => {
      const applicant = this.applicant();
      return applicant?.companyId === companyId ? applicant?.[name] : undefined;
    };
    // `read` follows the spread, so the field takes its value from the applicant, while the enum
    // still supplies the texts.
    return field('onboardingData', name, label, { ...enumChoice(Object.values(values)), read, readOnly: true });
  }
}
