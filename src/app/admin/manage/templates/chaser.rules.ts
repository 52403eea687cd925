import { array, boolean, enum as oneOf, type infer as Infer, looseObject, object, string, union, unknown } from 'zod';

import { parseJson } from '@app/core/helpers/parse.json';
import type { BrioOption } from '@brio/select.component';

const conditionSchema = looseObject({ field: string(), operator: string(), value: unknown() });
const groupSchema = looseObject({
  collapsed: boolean().optional(),
  condition: oneOf(['and', 'or']),
  get rules() {
    return array(union([groupSchema, conditionSchema]));
  },
});
const chaserSchema = object({
  ...groupSchema.shape,
  /** Delays after the trigger: the notification is sent once after each of them. */
  value: array(string()),
  trigger: string(),
});

/** "Email Verified is No", in the format of the back end, which sends the notifications. */
export type Condition = Infer<typeof conditionSchema>;
export type RuleGroup = Infer<typeof groupSchema>;
export type Rule = Condition | RuleGroup;
/** The stored rule of a rule-based template: who gets it, and when. */
export type Chaser = Infer<typeof chaserSchema>;

interface RuleField {
  key: string;
  label: string;
  entity: 'user' | 'referral';
  values: readonly BrioOption[];
  /** For a new condition. */
  initialValue: unknown;
}

const yesNoField = (key: string, label: string, entity: RuleField['entity'] = 'user'): RuleField => ({
  key,
  label,
  entity,
  values: [
    { name: 'Yes', value: true },
    { name: 'No', value: false },
  ],
  initialValue: false,
});

/** What conditions can check. */
export const CHASER_CONFIG: readonly RuleField[] = [
  yesNoField('isEmailVerified', 'Email Verified'),
  yesNoField('isReferralAccepted', 'Referral Accepted', 'referral'),
  yesNoField('isKYCDone', 'KYC Verified'),
  yesNoField('isDemoConducted', 'Demo Given'),
  {
    key: 'onboardingStateForV3',
    label: 'Onboarding State (V3)',
    entity: 'user',
    values: [
      { name: 'Business Information', value: 'business_information' },
      { name: 'Basic Questionnaire', value: 'basic_questionnaire' },
      { name: 'Director Details', value: 'directors' },
      { name: 'Document Verification', value: 'document_verification' },
    ],
    initialValue: 'business_information',
  },
  {
    key: 'businessDetails',
    label: 'Missing Business Details',
    entity: 'user',
    values: [
      { name: 'More about you', value: 'firstName' },
      { name: 'Company Selection/Identification', value: 'companyName' },
      { name: 'Business Address', value: 'companyAddressLine1' },
      { name: 'Business Type', value: 'companyType' },
      { name: 'Business Category', value: 'companyCategory' },
    ],
    initialValue: 'companyName',
  },
];

export const delayOptions: readonly BrioOption<string>[] = [
  ...['1 hour', '2 hours', '4 hours', '8 hours', '1 day', '2 days', '3 days', '4 days', '7 days', '10 days', '14 days'],
].map((value) => ({ name: value, value }));

export const delayTriggers: readonly BrioOption<string>[] = [
  { name: 'User Registered', value: 'createdAt' },
  { name: 'KYC Completed', value: 'kycCompletedOn' },
  { name: 'Email Verified', value: 'emailVerifiedOn' },
  { name: 'Last Updated', value: 'updatedAt' },
  { name: 'Referral mail Sent', value: 'referredAt' },
];

export const newGroup = (): RuleGroup => ({ condition: 'and', rules: [newCondition()] });

export function newCondition({ key: field, initialValue, entity } = CHASER_CONFIG[0]): Condition {
  return { field, operator: '=', value: initialValue, entity };
}

export function isGroup(rule: Rule): rule is RuleGroup {
  return 'rules' in rule;
}

/** Whether no group is empty, as an empty one would apply to everybody. */
export function isComplete({ rules }: RuleGroup): boolean {
  return !!rules.length && rules.every((rule) => !isGroup(rule) || isComplete(rule));
}

/** Parses a stored rule. Returns `undefined` if it can't be read. */
export function readChaser(text: string): Chaser | undefined {
  return chaserSchema.safeParse(parseJson(text)).data;
}

/** The rule in words: "Email Verified is No and (Demo Given is Yes or KYC Verified is Yes)". */
export function ruleText(rule: Rule): string {
  if (isGroup(rule)) {
    const parts = rule.rules.map((inner) =>
      isGroup(inner) && inner.rules.length > 1 ? `(${ruleText(inner)})` : ruleText(inner),
    );
    return parts.join(` ${rule.condition} `);
  }
  const field = CHASER_CONFIG.find(({ key }) => key === rule.field);
  const value = field?.values.find((option) => option.value === rule.value)?.name ?? `${rule.value}`;
  return `${field?.label ?? rule.field} ${rule.operator === '=' ? 'is' : rule.operator} ${value}`;
}

/** When a notification is sent, and to whom: "Sent 1 day and 4 days after “User Registered”, if Demo Given is Yes." */
export function chaserText(chaser: Chaser): string {
  const delays = new Intl.ListFormat('en-GB').format(chaser.value);
  const trigger = delayTriggers.find(({ value }) => value === chaser.trigger)?.name ?? chaser.trigger;
  return `Sent ${delays} after “${trigger}”, if ${ruleText(chaser)}.`;
}
