/*
 * Builds the sandbox's notifications, record emails, replies and email templates afresh on each
 * call. Apart from the templates, which have no dates, entries give their age in hours, and the
 * builders turn it into a timestamp relative to the moment of the call, so the data doesn't go
 * stale. In three of the lists a final map step numbers the entries by position and derives their
 * flags, so the order of the literals matters. Replies are joined to emails through
 * vendorMessageId: the key mail-501 belongs to the first email about user 103. Notification and
 * reply bodies are stored escaped, template bodies as plain markup.
 */
import type { NotificationTemplate } from '../../src/app/domain/messages/notification.template';
import type { Notification } from '../../src/app/domain/messages/notification';

/**
 * Milliseconds in an hour, 3,600,000, because Date.now counts in milliseconds while the ages below
 * are written in hours.
 */
const HOUR = 60 * 60 * 1000;
/**
 * Counts back from the moment of the call, not from when the module loads, and gives a UTC string.
 * At 12:00 UTC, hoursAgo(2) ends in 10:00 and hoursAgo(26) gives 10:00 on the day before. A larger
 * age means an older entry. Ages must be finite numbers, since toISOString throws on an invalid
 * date.
 */
const hoursAgo = (hours: number) => new Date(Date.now() - hours * HOUR).toISOString();

/** Escapes markup, as the back end does in the emails it returns. */
export const escaped = (markup: string) =>
  markup.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');

/** An email about a record. */
export type RecordMessage = Notification & { entity: string; entityId: string };

/**
 * The user id that createNotifications puts in the "to" field of each entry that has a
 * userActionableLink. Entries with an adminActionableLink or from the website get no "to" at all,
 * as the check is for the presence of the key. The same user appears as the text '101' in the
 * entityId of createMessages and as the owner of the 701 wallets in the money data, so a change of
 * id has to be made in all of them.
 */
const MARA_ID = 101;
/**
 * Puts the greeting, the given paragraphs and the sign-off each in its own paragraph tag, joins
 * them without a separator and escapes the result once as a whole. Callers therefore pass ordinary
 * markup, such as bold amounts. A paragraph that was escaped beforehand would have its ampersands
 * escaped again and would show entities instead of formatting after one round of unescaping. The
 * escaping itself replaces ampersands first for the same reason: done last, it would also change
 * those that it had just written for the angle brackets. With no paragraphs, the body is just the
 * greeting and the sign-off.
 */
const emailBodyFor = (name: string, ...paragraphs: string[]) =>
  escaped([`Dear ${name},`, ...paragraphs, 'Your Lumra team'].map((text) => `<p>${text}</p>`).join(''));

/** Older notifications of the client. */
const olderNotifications = () =>
  Array.from({ length: 30 }, (_, index) => {
    // Makes one entry in three an order: indexes 1, 4, 7 and so on up to 28, which is 10 of the
    // 30. The other 20 are received payments. The type, subject, body and entity below all follow
    // this one flag, so they stay consistent with each other.
    const isOrder = index % 3 === 1;
    // Follows the same cycle of three as isOrder, so the received payments alternate between the
    // first name (index 0, 3, 6) and the third (index 2, 5, 8). An ampersand in a name needs no
    // care here, as emailBodyFor escapes the finished text.
    const payer = ['Kestrel Retail Group', 'Brightwater Foods', 'Tallow & Finch Studio'][index % 3];
    // Rises by 137 with each entry, from 1,850.00 GBP at index 0 to 5,823.00 GBP at index 29, so
    // that the rows can be told apart. The sum is a whole number, which is why the pence can be
    // added as fixed text. The 'en' locale keeps the comma as thousands separator whatever the
    // language of the machine.
    const amount = `${(1_850 + index * 137).toLocaleString('en')}.00 GBP`;
    // The ages run from 240 hours at index 0 to 240 + 29 × 61 = 2,009 hours, nearly 84 days, at
    // index 29. They start above 230, the highest age among the handwritten notifications, so this
    // block is older than all of those and can follow them in the list. Since createNotifications
    // marks entries above 40 hours as seen, the whole block counts as read by both users and
    // admins. It follows ten handwritten entries, so its ids run from 7011 to 7040, and adding an
    // entry before it shifts them.
    return {
      type: isOrder ? 'Order - Outward Payment Completed' : 'Request - Payment Received',
      emailSubject: isOrder ? 'Your payment has arrived' : 'Payment received',
      emailBody: emailBodyFor(
        'Mara',
        isOrder ? `<b>${amount}</b> reached Oakline.` : `${payer} paid <b>${amount}</b>.`,
      ),
      referenceToEntity: isOrder ? 'orders' : 'requests',
      userActionableLink: '/platform/transactions',
      age: 240 + index * 61,
    };
  });

/** What clients and operators see under the bell and in the inbox. A notification is shown to those it has a link for. */
export const createNotifications = (): Notification[] =>
  [
    {
      type: 'Request - Payment Received',
      emailSubject: 'Payment received',
      emailBody: emailBodyFor('Mara', 'Kestrel Retail Group paid <b>4,812.00 GBP</b> into your main account.'),
      referenceToEntity: 'requests',
      userActionableLink: '/platform/e-wallets',
      age: 2,
    },
    {
      type: 'Order - Inward Payment Initiated',
      emailSubject: 'Your order is on its way',
      emailBody: emailBodyFor('Mara', '<b>2,750.00 EUR</b> for your order EN-48116 left your account.'),
      referenceToEntity: 'orders',
      userActionableLink: '/home/orders/3103',
      age: 26,
    },
    { type: 'Offer - Accepted', referenceToEntity: 'offers', userActionableLink: '/platform/marketplace', age: 31 },
    {
      type: 'Request - Approval Needed',
      emailSubject: 'Approve a payment',
      emailBody: emailBodyFor('Mara', 'Jonas Reid asks you to approve a payment of <b>2,400.00 GBP</b>.'),
      referenceToEntity: 'requests',
      userActionableLink: '/platform/approval-queue',
      age: 50,
    },
    {
      type: 'User - New Device',
      emailSubject: 'New device',
      emailBody: emailBodyFor('Mara', 'Someone signed in from a new browser in Manchester.'),
      referenceToEntity: 'users',
      userActionableLink: '/profile/settings',
      age: 200,
    },
    {
      type: 'Account - Recipient Added',
      referenceToEntity: 'accounts',
      userActionableLink: '/profile/accounts',
      age: 230,
    },
    {
      type: 'Onboarding - Documents Uploaded',
      referenceToEntity: 'users',
      adminActionableLink: '/admin/users/onboarding',
      age: 3,
    },
    {
      type: 'Chat Message',
      emailSubject: 'Re: One document is missing',
      emailBody: emailBodyFor('team', 'The certificate is on its way. Can we already add recipients?'),
      referenceToEntity: 'users',
      adminActionableLink: '/admin/users/onboarding',
      age: 20,
    },
    {
      type: 'Website - Help',
      referenceToEntity: 'help',
      fromWebsite: true,
      websiteNotificationDetails: {
        fullName: 'Per Lunde',
        businessName: 'Lunde Sjømat AS',
        email: 'per@lunde.example',
        phone: '+47 22 12 34 56',
        sourceIP: '203.0.113.24',
        subject: 'Paying crews in three currencies',
        message: 'We pay about 40 people a month. Can your wallets hold NOK, and what does a payout cost?',
      },
      age: 6,
    },
    {
      type: 'Website - Transfer',
      referenceToEntity: 'known-fund-requests',
      fromWebsite: true,
      websiteNotificationDetails: {
        fullName: 'Ines Duarte',
        businessName: 'Duarte & Filhos',
        email: 'ines@duarte.example',
        phone: '+351 21 123 4567',
        sourceIP: '198.51.100.7',
        amountOne: 25_000,
        labelOne: 'EUR',
        amountTwo: 21_480,
        labelTwo: 'GBP',
      },
      age: 70,
    },
    ...olderNotifications(),
  ].map(({ age, ...record }, index) => ({
    ...record,
    // Notifications for clients are sent to one person.
    ...('userActionableLink' in record && { to: MARA_ID }),
    id: 7001 + index,
    shouldSendEmail: !!record.emailBody,
    status: 'success',
    isSeenByUser: age > 40,
    isSeenByAdmin: age > 40,
    createdAt: hoursAgo(age),
  }));

/** Emails about records, newest first for each record. */
export const createMessages = (): RecordMessage[] =>
  [
    {
      entity: 'users',
      entityId: '103',
      type: 'Chat Message',
      fromEmail: '"LumraFX - Compliance" <compliance@lumra.example>',
      emailSubject: 'One document is missing',
      emailBody: emailBodyFor(
        'Ada',
        'We still need <b>one document</b> before you can send money: your certificate of incorporation.',
        'You can upload it under <a href="https://platform.lumra.example/platform/onboarding">Onboarding</a>.',
      ),
      status: 'success' as const,
      vendorMessageId: 'mail-501',
      age: 44,
    },
    {
      entity: 'users',
      entityId: '103',
      type: 'Chaser - Missing Documents',
      emailSubject: 'Finish your registration',
      emailBody: emailBodyFor('Ada', 'Your registration is nearly done. Two steps are left.'),
      status: 'error' as const,
      vendorMessageId: 'mail-502',
      age: 120,
    },
    {
      entity: 'orders',
      entityId: '7',
      type: 'Order - Inward Payment Initiated',
      emailSubject: 'We are waiting for your payment',
      emailBody: emailBodyFor('Mara', 'Your order is booked. Please send <b>12,500.00 GBP</b> by 16:00 today.'),
      status: 'buffer' as const,
      vendorMessageId: 'mail-503',
      age: 1,
    },
    {
      entity: 'users',
      entityId: '101',
      type: 'Chat Message',
      fromEmail: '"LumraFX - Accounts" <accounts@lumra.example>',
      emailSubject: 'Your higher daily limit',
      emailBody: emailBodyFor('Mara', 'Your daily limit in euros is now <b>250,000.00 EUR</b>. It applies from today.'),
      status: 'success' as const,
      vendorMessageId: 'mail-504',
      age: 150,
    },
    {
      entity: 'users',
      entityId: '101',
      type: 'User - New Device',
      emailSubject: 'New device',
      emailBody: emailBodyFor('Mara', 'Someone signed in from a new browser in Manchester.'),
      status: 'success' as const,
      vendorMessageId: 'mail-505',
      age: 200,
    },
  ].map(({ age, ...message }, index) => ({
    ...message,
    id: 7501 + index,
    referenceToEntity: message.entity,
    shouldSendEmail: true,
    isSeenByUser: index > 0,
    isSeenByAdmin: index > 0,
    createdAt: hoursAgo(age),
  }));

/** Clients' replies, by the id of the email at the mail service. */
export const createReplies = (): Record<string, Notification[]> => ({
  'mail-501': [
    {
      id: 7801,
      type: 'Chat Message',
      fromEmail: 'Ada Wren <ada@holliswren.example>',
      emailSubject: 'Re: One document is missing',
      emailBody: escaped('<p>Hello,</p><p>The certificate is on its way. Can we already add recipients?</p><p>Ada</p>'),
      createdAt: hoursAgo(20),
    },
    {
      id: 7802,
      type: 'Chat Message',
      fromEmail: 'Ada Wren <ada@holliswren.example>',
      emailSubject: 'Re: One document is missing',
      emailBody: escaped('<p>Found it. It is uploaded now.</p>'),
      createdAt: hoursAgo(5),
    },
  ],
});

/** When a chaser is sent, in the format that the templates page stores. */
const chaserRule = (delays: string[], trigger: string, ...rules: object[]) =>
  JSON.stringify({ collapsed: false, condition: 'and', rules, value: delays, trigger });
/**
 * One condition of a chaser's rule. The entity is the user unless the caller names another, as the
 * invitation template does with 'referral'. Values keep their type in the JSON text:
 * fieldEquals('isKYCDone', false) stores the boolean false, not the word. An undefined value would
 * vanish from the text, as JSON.stringify leaves such keys out. chaserRule joins the conditions it
 * is given with "and"; for alternatives, a caller passes a nested group with condition 'or', as
 * the registration chaser does for its two onboarding states. That chaser thus needs isKYCDone to
 * be false and either state to match.
 */
const fieldEquals = (field: string, value: unknown, entity = 'user') => ({ field, operator: '=', value, entity });

/** The templates that operators start from, and those of the platform's automatic messages. */
export const createTemplates = (): NotificationTemplate[] =>
  [
    {
      type: 'Missing document',
      emailSubject: '{{ companyName }}: one document is missing',
      emailBody:
        '<p>Dear {{ firstName }},</p><p>We still need <strong>one document</strong> before {{ companyName }} can send money.</p>' +
        '<p>You can upload it under Onboarding. If anything is unclear, reply to this email.</p><p>Your Lumra team</p>',
    },
    {
      type: 'Call to verify',
      emailSubject: 'When can we call you?',
      emailBody:
        '<p>Dear {{ firstName }} {{ lastName }},</p><p>We would like to call you on {{ telephone }} about a payment. When would suit you?</p>' +
        '<p>Reference {{ reference }}, call {{ callNumber }}</p>',
    },
    {
      type: 'Company details',
      emailSubject: 'Please check your company details',
      emailBody:
        '<p>Dear {{firstName}},</p><p>This is what we hold about your company:</p>' +
        '<table cellpadding="8" style="border-collapse: collapse"><tr><td style="border: 1px solid #d4dedd">Name</td>' +
        '<td style="border: 1px solid #d4dedd">{{companyName}}</td></tr><tr><td style="border: 1px solid #d4dedd">Number</td>' +
        '<td style="border: 1px solid #d4dedd">{{companyNumber}}</td></tr><tr><td style="border: 1px solid #d4dedd">Country</td>' +
        '<td style="border: 1px solid #d4dedd">{{country}}</td></tr></table><p>Tell us what has changed.</p>',
    },
    {
      type: 'Company name missing',
      rule: chaserRule(['2 days'], 'emailVerifiedOn', fieldEquals('businessDetails', 'companyName')),
      isVisibleToUser: true,
      userMessage: 'Tell us the name of your company, and we can continue.',
      emailSubject: 'What is your company called?',
      emailBody: '<p>Dear {{ firstName }},</p><p>Your registration still needs the name of your company.</p>',
    },
    {
      type: 'Finish your registration',
      rule: chaserRule(['1 day', '4 days', '10 days'], 'createdAt', fieldEquals('isKYCDone', false), {
        condition: 'or',
        rules: [
          fieldEquals('onboardingStateForV3', 'business_information'),
          fieldEquals('onboardingStateForV3', 'document_verification'),
        ],
      }),
      isVisibleToUser: true,
      userMessage: 'Your registration is nearly done.',
      emailSubject: 'Finish your registration',
      emailBody:
        '<p>Dear {{ firstName }},</p><p>Your registration is nearly done. It takes about ten minutes to finish it.</p><p>Your Lumra team</p>',
    },
    {
      type: 'Your invitation is waiting',
      rule: chaserRule(['7 days'], 'referredAt', fieldEquals('isReferralAccepted', false, 'referral')),
      emailSubject: 'You have been invited to Lumra',
      emailBody: '<p>Hello,</p><p>A business that you know has invited you.</p>',
    },
    ...Object.entries({
      'Order - Inward Payment Initiated': 'Your order is on its way.',
      'Order - Outward Payment Completed': 'Your payment has arrived.',
      'Request - Payment Received': 'You have received a payment.',
      'Request - Approval Needed': 'A payment is waiting for your approval.',
      'Offer - Accepted': 'Your bid was accepted.',
      'Offer - Rejected': 'Your bid was declined.',
      'User - New Device': 'Someone signed in from a new device.',
    }).map(([type, userMessage]) => ({
      type,
      isVisibleToUser: true,
      userMessage,
      emailSubject: userMessage.replace('.', ''),
      emailBody: `<p>Dear {{ firstName }},</p><p>${userMessage}</p><p>Your Lumra team</p>`,
    })),
  ].map((template, index) => ({
    ...template,
    id: 601 + index,
    isEmailTemplate: index < 3,
    shouldSendEmail: true,
  }));
