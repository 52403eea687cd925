/** An enquiry from the public website. */
export interface WebsiteEnquiry {
  fullName?: string;
  businessName?: string;
  email?: string;
  phone?: string;
  sourceIP?: string;
  subject?: string;
  message?: string;
  /** The amounts to send and to receive, each with its currency. */
  amountOne?: number | string;
  labelOne?: string;
  amountTwo?: number | string;
  labelTwo?: string;
}

/** A notification from the platform, or a message between clients and operators. It may also be sent as an email. */
export interface Notification {
  id: number;
  /** Name of the event, such as "Offer - Rejected". */
  type?: string;
  /** Kind of record that the notification is about, such as "orders". */
  referenceToEntity?: string;
  /** The page to open for clients. Operators have a link of their own. */
  userActionableLink?: string;
  adminActionableLink?: string;
  isSeenByUser?: boolean;
  isSeenByAdmin?: boolean;
  createdAt?: string;

  /** Whether it's also sent as an email. */
  shouldSendEmail?: boolean;
  emailSubject?: string;
  /** Escaped markup. */
  emailBody?: string;
  /** The sender, if it's an operator or somebody who replied. The platform's own messages have none. */
  fromEmail?: string;
  /** Storage keys. */
  attachments?: string[];
  /** Delivery status of the email. */
  status?: 'buffer' | 'error' | 'success';
  /** Id of the email at the mail service, by which its replies are found. */
  vendorMessageId?: string;

  fromWebsite?: boolean;
  websiteNotificationDetails?: WebsiteEnquiry;
}
