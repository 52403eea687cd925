/**
 * What the platform tells when something has happened, and the letters that operators start from. Its texts may hold
 * fields of the client, as `{{ firstName }}`.
 */
export interface NotificationTemplate {
  id?: number | null;
  /** Its name. */
  type?: string | null;
  isEmailTemplate?: boolean;
  /** When it is sent, as JSON. */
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
