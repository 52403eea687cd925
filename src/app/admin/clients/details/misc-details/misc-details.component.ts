/*
 * Declares three groups of client fields and leaves showing and editing them to
 * `app-record-fields`, with this component as the holder of the record. The care and referral
 * blocks follow `allowEdit`, while the device block isn't given it.
 */
import { Component, booleanAttribute, input } from '@angular/core';

import { EPriority } from '@app/core/session/company';
import { BaseDetailsComponent } from '../base-details.component';
import { RecordFieldsComponent } from '../record-fields.component';
import { choiceOf, dayField, field } from '../record.fields';

/** Other details of a client, such as its priority, referral and device. */
@Component({
  selector: 'app-misc-details',
  imports: [RecordFieldsComponent],
  host: { class: 'flex flex-col gap-6' },
  template: `
    <app-record-fields heading="Care" [holder]="this" [fields]="care" [allowEdit]="allowEdit()" />
    <app-record-fields heading="Referral" [holder]="this" [fields]="referral" [allowEdit]="allowEdit()" />
    <app-record-fields heading="Device" [holder]="this" [fields]="device" />
  `,
})
export class MiscDetailsComponent extends BaseDetailsComponent {
  readonly allowEdit = input(false, { transform: booleanAttribute });

  /**
   * The choices come from the enum's values, so a new priority appears here without a change to
   * this list.
   */
  protected readonly care = [
    field('company', 'priority', 'Priority', choiceOf(Object.values(EPriority))),
    field('companySettings', 'triggerChasers', 'Reminder emails', { kind: 'flag', flagTexts: ['On', 'Off'] }),
  ];
  /**
   * The code stays read-only even when the block can be edited, which leaves the commission as the
   * one field to change.
   */
  protected readonly referral = [
    field('company', 'referralCode', 'Referral code', { readOnly: true }),
    field('company', 'referralOrderCommission', 'Commission on orders (%)', { kind: 'figure', figure: 'share' }),
  ];
  protected readonly device = [
    dayField('profile', 'lastActivityAt', 'Last active', { readOnly: true }),
    field('profile', 'sourceIp', 'IP address', { readOnly: true }),
    field('profile', 'browser', 'Browser', { readOnly: true }),
  ];
}
