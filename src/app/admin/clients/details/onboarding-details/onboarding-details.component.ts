import { Component, booleanAttribute, input } from '@angular/core';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import type { UserRecord } from '@app/core/session/user.record';
import { EOnboardingAMStatus, EOnboardingCMStatus } from '@app/domain/onboarding/onboarding.record';
import { EOnboardingV3State } from '@app/domain/onboarding/older.onboarding';
import { BaseDetailsComponent } from '../base-details.component';
import { RecordFieldsComponent } from '../record-fields.component';
import { field, named, topField } from '../record.fields';

const words = new EnumFormatterPipe();
const choice = (values: readonly string[]) => named(values, (value) => words.transform(value));

/** How far a client’s onboarding is. */
@Component({
  selector: 'app-onboarding-details',
  imports: [RecordFieldsComponent],
  host: { class: 'flex flex-col gap-6' },
  template: `
    <app-record-fields heading="Onboarding" [of]="this" [fields]="state" [allowEdit]="allowEdit()" />
    <app-record-fields heading="Checks" [of]="this" [fields]="checks" />
  `,
})
export class OnboardingDetailsComponent extends BaseDetailsComponent {
  readonly user = input<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });

  protected readonly state = [
    field('onboardingData', 'onboardingState', 'Step', choice([...Object.values(EOnboardingV3State), 'complete'])),
    topField('amStatus', 'With account managers', choice(Object.values(EOnboardingAMStatus))),
    topField('cmStatus', 'With compliance', choice(Object.values(EOnboardingCMStatus))),
    field('companySettings', 'triggerEDDQuestions', 'Ask the due diligence questions', { kind: 'flag' }),
  ];
  protected readonly checks = [
    field('onboardingData', 'onboardingVersion', 'Generation', { fixed: true }),
    field('company', 'isKYBDone', 'Company verified', { kind: 'flag', fixed: true }),
    field('profile', 'isKYCDone', 'Person verified', { kind: 'flag', fixed: true }),
    field('profile', 'isUserDetailsApproved', 'Person approved', { kind: 'flag', fixed: true }),
  ];
}
