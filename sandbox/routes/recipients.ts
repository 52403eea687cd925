/*
 * Manages the accounts that payments go to, which live in two lists: clients' recipients, and the
 * platform's own accounts in the treasury. A new or changed account passes through readDraft, then
 * the IBAN check, then the currency check, and is stored only after these. Who is calling decides
 * which accounts can be found and which list a new one joins. The file also looks up bank details,
 * and finds the reference last used for a recipient.
 */
import { type Context, Hono } from 'hono';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import { ibanProblem } from '../../src/app/domain/recipients/iban';
import type { Recipient, RecipientDraft } from '../../src/app/domain/wallets/recipient';

import type { World } from '../world';
import { accountFormats, findBank, findBankOfIban } from '../world/banks';
import { demandDecimals, newReference } from '../world/ledger';
import { demandPaymentAllowed } from '../world/stops';
import { refuse } from '../refuse';
import { type WithCaller, companyFor, demandCode, demandPermission, isOperator } from './caller';
import { byId, paged } from './paged';

const { currencies, recipients } = endpoints;

/** Bank accounts that money can be sent to: recipients, the client's own, and the platform's. */
export function recipientRoutes(world: World) {
  const { money } = world;
  // Operators search both lists, other callers just their own company's recipients. Another
  // company's account gives the same 404 as an unknown id.
  const findRecipient = (c: Context<WithCaller>, id: string) => {
    const recipient = byId([...money.recipients, ...(isOperator(c) ? world.treasury.accounts : [])], id);
    const isOwn = recipient?.companyId === c.get('caller').record.companyId;
    return recipient && (isOwn || isOperator(c)) ? recipient : refuse(404, 'There is no such recipient.');
  };
  // Returns a copy of the draft with the full currency object added. Both range limits are checked
  // against that currency, so it has to be found first.
  const withCurrency = (account: RecipientDraft) => {
    const currency = byId(money.currencies, account.currencyId ?? undefined) ?? refuse(400, 'Choose a currency.');
    demandDecimals(currency, account.rangeMinimumAmount, account.rangeMaximumAmount);
    return { ...account, currency };
  };
  /** Needs a code, unless an operator adds or changes one of the platform's own accounts. */
  const readDraft = async (c: Context<WithCaller>): Promise<RecipientDraft> => {
    // Takes out the fields that a caller may not set. Company and verification are decided by the
    // routes, and the admin flag is put back below only for an operator.
    const { isAdminAccount, adminVerified: _, isVerified: __, companyId: ___, ...draft } = await c.req.json();
    if (isAdminAccount && isOperator(c)) demandPermission(c, 'lumraAccountsWrite');
    else demandCode(c);
    return { ...draft, isAdminAccount: !!isAdminAccount && isOperator(c) };
  };
  /** Refuses a mistyped IBAN. One that is already stored doesn't block other changes. */
  const demandIban = ({ accountNumber }: RecipientDraft, current?: Recipient) => {
    const problem = accountNumber && accountNumber !== current?.accountNumber && ibanProblem(accountNumber);
    if (problem) refuse(422, problem);
  };

  /** The reference on the newest payment to a recipient that had one. */
  const lastReferenceFor = (recipient?: Recipient): string => {
    // Compares ids as text, because they may be numbers or strings. Without a recipient nothing
    // matches, and the result is an empty reference.
    const isRecipient = (account?: Partial<Recipient> | null) => !!recipient && `${account?.id}` === `${recipient.id}`;
    const payments = [
      ...money.orders.filter(({ accountTo }) => isRecipient(accountTo)),
      ...money.requests.filter(({ account }) => isRecipient(account)),
    ].toSorted((a, b) => b.createdAt.localeCompare(a.createdAt));
    // Several ledger entries can share a reference. The negative one is the money that left, and
    // its label is wanted.
    const labelOf = (reference: string) =>
      money.ledger.find((entry) => entry.reference === reference && Number(entry.amount) < 0)?.label;
    // Payments are sorted newest first, so the first non-empty text wins. If the newest has an
    // empty label and the one before it says "Rent", the result is "Rent". Only orders, which have
    // accountTo, can fall back to a custom reference.
    return (
      payments
        .map((payment) => labelOf(payment.reference) ?? ('accountTo' in payment && payment.customPaymentReference))
        .find(Boolean) || ''
    );
  };

  return new Hono<WithCaller>()
    .get(currencies.requirements, (c) => {
      const country = c.req.query('beneficiaryCountryCode') ?? '';
      return c.json({ instructions: accountFormats(c.req.param('currencyName'), country) });
    })
    .post(agreedEndpoints.payments.bankDetails, async (c) => {
      const { countryCode, nationalId, accountNumber } = await c.req.json();
      // An account number takes precedence, and the country and bank code are used only without
      // one. If no bank is found, the reply holds just success: false.
      const bank = accountNumber ? findBankOfIban(accountNumber) : findBank(countryCode, nationalId);
      return c.json({ success: !!bank, ...bank });
    })

    .on('GET', [agreedEndpoints.wallets.accounts, recipients.all], (c) => {
      // Flags and ids arrive as text, hence the comparisons as text below. An absent filter lets
      // every account of the company through.
      const { isSelfAccount, currencyId, userId, accountId } = c.req.query();
      const companyId = companyFor(world, c, userId);
      const accounts = money.recipients.filter(
        (account) =>
          account.companyId === companyId &&
          (!isSelfAccount || `${account.isSelfAccount}` === isSelfAccount) &&
          (!currencyId || `${account.currencyId}` === currencyId),
      );
      // The previously selected account comes first.
      const sortKey = ({ id }: Recipient) => Number(`${id}` !== accountId);
      return c.json(
        paged(
          c,
          accounts.toSorted((a, b) => sortKey(a) - sortKey(b)),
        ),
      );
    })
    .post(recipients.all, async (c) => {
      const draft = await readDraft(c);
      demandIban(draft);
      // The platform's own accounts skip this check, as they aren't a client's payee.
      if (!draft.isAdminAccount)
        demandPaymentAllowed(world, 'newRecipient', companyFor(world, c, draft.modalContextUserId), {
          payee: draft,
          isForOperator: isOperator(c),
        });
      // The fields after the spread override the draft. The new id is one above the highest in
      // both lists, because operators look up ids across both: with 31 in one and 40 in the other,
      // it is 41.
      const account: Recipient = {
        ...withCurrency(draft),
        id: 1 + Math.max(...[...money.recipients, ...world.treasury.accounts].map(({ id }) => Number(id))),
        reference: newReference('R'),
        companyId: companyFor(world, c, draft.modalContextUserId),
        isVerified: true,
        adminVerified: 'pending',
      };
      (draft.isAdminAccount ? world.treasury.accounts : money.recipients).unshift(account);
      return c.json({ account }, 201);
    })
    .put(recipients.one, async (c) => {
      const draft = await readDraft(c);
      const account = findRecipient(c, c.req.param('id'));
      demandIban(draft, account);
      // Has to be worked out before Object.assign below overwrites the stored details.
      const isDifferentAccount =
        account.accountNumber !== draft.accountNumber || account.nationalId !== draft.nationalId;
      // Operators have to review the account again, as its details have changed.
      const review = isDifferentAccount && !isOperator(c) ? { adminVerified: 'pending' as const } : {};
      // The currency is checked before anything is assigned, so a refusal leaves the account
      // unchanged. The review comes last to override the stored status.
      return c.json({ account: Object.assign(account, withCurrency(draft), review) });
    })
    .post(recipients.verify, (c) => {
      demandCode(c);
      return c.json({ account: Object.assign(findRecipient(c, c.req.param('id')), { isVerified: true }) });
    })
    .delete(recipients.one, (c) => {
      demandCode(c);
      money.recipients.splice(money.recipients.indexOf(findRecipient(c, c.req.param('id'))), 1);
      return c.json({ success: true });
    })
    .get(recipients.lastReference, (c) => {
      const matches = ({ reference }: Recipient) => reference === c.req.param('reference');
      const recipient = money.recipients.find(
        (candidate) =>
          matches(candidate) && (isOperator(c) || candidate.companyId === c.get('caller').record.companyId),
      );
      // An unknown reference, or one of another company, gives an empty label and not an error.
      return c.json({ customReferenceLabel: lastReferenceFor(recipient) });
    });
}
