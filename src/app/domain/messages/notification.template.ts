/**
 * A template for the platform's notifications, or for operators' emails. Its texts may contain a client's fields, such as
 * `{{ firstName }}`.
 */
export interface NotificationTemplate {
  id?: number | null;
  /** Name of the template. */
  type?: string | null;
  isEmailTemplate?: boolean;
  /** When and to whom it's sent, as JSON. */
  rule?: string | null;
  shouldCreateRecord?: boolean;
  actionableLink?: string | null;
  title?: string | null;
  description?: string | null;
  isVisibleToAdmin?: boolean;
  adminMessage?: string | null;
  isVisibleToUser?: boolean;
  userMessage?: string | null;
  shouldSendEmail?: boolean;
  emailSubject?: string | null;
  emailBody?: string | null;
  shouldSendSms?: boolean;
  smsBody?: string | null;
  shouldSendAttachment?: boolean;
  attachmentName?: string | null;
  attachmentContent?: string | null;
}
