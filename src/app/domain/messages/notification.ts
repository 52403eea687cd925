/** An enquiry from the public website. */
export interface WebsiteEnquiry {
  fullName?: string;
  businessName?: string;
  email?: string;
  phone?: string;
  sourceIP?: string;
  subject?: string;
  message?: string;
  /** What the enquirer would send, and get for it. */
  amountOne?: number | string;
  labelOne?: string;
  amountTwo?: number | string;
  labelTwo?: string;
}

/** What the platform tells a client or an operator, or what they write to each other; perhaps also as an e-mail. */
export interface Notification {
  id: number;
  /** The event's name, such as "Offer - Rejected". */
  type?: string;
  /** The kind of record that it is about, such as "orders". */
  referenceToEntity?: string;
  /** Where it leads. */
  userActionableLink?: string;
  adminActionableLink?: string;
  isSeenByUser?: boolean;
  isSeenByAdmin?: boolean;
  createdAt?: string;

  /** It goes out as an e-mail. */
  shouldSendEmail?: boolean;
  emailSubject?: string;
  /** Its markup arrives escaped. */
  emailBody?: string;
  /** An operator, or one who replies; the platform itself has none. */
  fromEmail?: string;
  /** Storage keys. */
  attachments?: string[];
  /** How far the e-mail has come. */
  status?: 'buffer' | 'error' | 'success';
  /** The e-mail's id at the mail service; its replies are kept under it. */
  vendorMessageId?: string;

  fromWebsite?: boolean;
  websiteNotificationDetails?: WebsiteEnquiry;
}
