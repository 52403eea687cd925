/*
 * Converts notification templates between the stored record and the values of the edit form, and
 * validates the form. `formOf` replaces nulls with values that inputs can show, and `recordToSave`
 * reverses this and clears what the chosen kind doesn't use. The kind isn't stored as such but
 * derived from `isEmailTemplate` and `rule`. `mergedRecordToSave` runs both conversions on the
 * opened and the current record, so that only real edits are applied to the current one.
 */
import { custom } from 'zod';

import { withTypedTags, withoutScripts } from '@app/core/format/letter';
import { mergeChanges } from '@app/core/helpers/changes';
import type { NotificationTemplate } from '@app/domain/messages/notification.template';
import { type Chaser, type RuleGroup, isComplete, readChaser } from './chaser.rules';

export type NotificationType = 'hook' | 'email' | 'rule';

/**
 * Holds the fields of all kinds at once, so that switching the kind back and forth loses nothing.
 * Fields are dropped only in `recordToSave`.
 */
export interface TemplateForm {
  notificationType: NotificationType;
  type: string;
  isVisibleToUser: boolean;
  userMessage: string;
  isVisibleToAdmin: boolean;
  adminMessage: string;
  shouldSendEmail: boolean;
  emailSubject: string;
  emailBody: string;
  shouldSendSms: boolean;
  smsBody: string;
  shouldSendAttachment: boolean;
  attachmentName: string;
  attachmentContent: string;
  rules: RuleGroup;
  delay: string[];
  trigger: string;
}

/**
 * The email flag wins over a rule, and an empty or null rule makes a `hook` template.
 */
export function kindOf({ isEmailTemplate, rule }: NotificationTemplate): NotificationType {
  if (isEmailTemplate) return 'email';
  return rule ? 'rule' : 'hook';
}

/** Returns the initial form values. `chaser` is `undefined` unless the template has a rule that can be read. */
export function formOf(template: NotificationTemplate, chaser = chaserOf(template)): TemplateForm {
  // `value` and `trigger` become fields of their own, and the rest of the chaser is the rule
  // group. Without a readable chaser, the form gets `1 day` after `createdAt` and an empty group.
  const { value = ['1 day'], trigger = 'createdAt', ...rules } = chaser ?? {};
  return {
    notificationType: kindOf(template),
    type: template.type ?? '',
    isVisibleToUser: !!template.isVisibleToUser,
    userMessage: template.userMessage ?? '',
    isVisibleToAdmin: !!template.isVisibleToAdmin,
    adminMessage: template.adminMessage ?? '',
    shouldSendEmail: !!template.shouldSendEmail,
    emailSubject: template.emailSubject ?? '',
    emailBody: withoutScripts(template.emailBody),
    shouldSendSms: !!template.shouldSendSms,
    smsBody: template.smsBody ?? '',
    shouldSendAttachment: !!template.shouldSendAttachment,
    attachmentName: template.attachmentName ?? '',
    attachmentContent: withoutScripts(template.attachmentContent),
    rules: { collapsed: false, condition: 'and', rules: [], ...rules },
    delay: value,
    trigger,
  };
}

export function chaserOf(template: NotificationTemplate): Chaser | undefined {
  return kindOf(template) === 'rule' ? readChaser(template.rule!) : undefined;
}

/**
 * Failures are collected rather than stopping at the first, and their order follows the calls of
 * `demand`. Each is attached to its field by `path`.
 */
export const templateSchema = custom<TemplateForm>().superRefine((form, context) => {
  const demand = (field: keyof TemplateForm, isMet: unknown, message: string) =>
    isMet || context.addIssue({ code: 'custom', path: [field], message });
  const [isEmail, isRule] = [form.notificationType === 'email', form.notificationType === 'rule'];
  demand('type', form.type.trim(), 'Title cannot be blank');
  // A rule template needs a subject and a body only if it sends emails, but an email template
  // needs them regardless.
  if (isEmail || (isRule && form.shouldSendEmail)) {
    demand('emailSubject', form.emailSubject.trim(), 'Please enter a valid email subject');
    demand('emailBody', form.emailBody.trim(), 'Please enter a valid email body');
  }
  if (!isEmail) {
    demand(
      'adminMessage',
      !form.isVisibleToAdmin || form.adminMessage.trim(),
      'Please enter a valid message for Admin',
    );
    demand('userMessage', !form.isVisibleToUser || form.userMessage.trim(), 'Please enter a valid message for User');
  }
  if (isRule) {
    demand('rules', isComplete(form.rules), 'Please specify at least one rule');
    demand('delay', form.delay.length, 'Please enter at least one delay period');
  }
});

/** Returns the record to save: a copy of the opened one, without what its kind doesn't use. */
export function recordToSave(template: NotificationTemplate, form: TemplateForm): NotificationTemplate {
  // Later spreads win: first the opened record, which keeps properties unknown to the form, then
  // the fields with `''` as null, and finally the values that the kind dictates. An email body
  // typed as `&lt;%= a %&gt; &amp; b` is saved as `<%= a %> &amp; b`.
  const { notificationType: kind, rules, delay: value, trigger, ...fields } = form;
  const { collapsed = false, condition, rules: entries } = rules;
  return {
    ...template,
    ...Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, value === '' ? null : value])),
    emailBody: unescaped(fields.emailBody) || null,
    attachmentContent: unescaped(fields.attachmentContent) || null,
    isEmailTemplate: kind === 'email',
    rule: kind === 'rule' ? JSON.stringify({ collapsed, condition, rules: entries, value, trigger }) : null,
    ...(kind !== 'hook' && { shouldSendAttachment: false, attachmentName: null, attachmentContent: null }),
    ...(kind === 'email' && {
      shouldSendEmail: true,
      isVisibleToAdmin: false,
      adminMessage: null,
      isVisibleToUser: false,
      userMessage: null,
      shouldSendSms: false,
      smsBody: null,
    }),
  };
}

/** Applies the edits to the current template. Its rule is one text, but the conditions and the timing are merged separately. */
export function mergedRecordToSave(
  current: NotificationTemplate,
  opened: NotificationTemplate,
  form: TemplateForm,
): NotificationTemplate {
  // The opened record goes through the same conversion as the edited one, so differences that come
  // from the conversion alone don't count as edits.
  const openedForm = formOf(opened);
  const edited = mergeChanges(current, recordToSave(opened, openedForm), recordToSave(opened, form));
  // There is nothing to merge if the result has no rule, or if the current one can't be read.
  if (!edited.rule || !chaserOf(current)) return edited;
  return { ...edited, rule: recordToSave(current, mergeChanges(formOf(current), openedForm, form)).rule };
}

/** Turns typed tags into markup, and then removes scripts, as typed ones mustn't run either. */
const unescaped = (markup: string) => withoutScripts(withTypedTags(markup));
