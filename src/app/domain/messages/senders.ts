import { environment } from '@env';

const { platform, accounts, compliance } = environment.mailboxes;

/** Senders of operators' emails. The first is the default. */
export const senders = {
  platform: `"LumraFX - Platform" <${platform}>`,
  accounts: `"LumraFX - Accounts" <${accounts}>`,
  compliance: `"LumraFX - Compliance" <${compliance}>`,
};
