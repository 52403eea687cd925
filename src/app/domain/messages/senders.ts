import { environment } from '@env';

const { platform, accounts, compliance } = environment.mailboxes;

/** Whom operators' e-mails come from. The first stands in where none is chosen. */
export const senders = {
  platform: `"LumraFX - Platform" <${platform}>`,
  accounts: `"LumraFX - Accounts" <${accounts}>`,
  compliance: `"LumraFX - Compliance" <${compliance}>`,
};
