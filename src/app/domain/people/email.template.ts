/** An e-mail to start from. Its texts may hold fields of the client, as `{{ firstName }}`. */
export interface EmailTemplate {
  /** Its name. */
  type?: string;
  emailSubject?: string | null;
  emailBody?: string | null;
}
