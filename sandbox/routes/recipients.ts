import { type Context, Hono } from 'hono';

import { agreed, endpoints } from '../../src/app/core/requests/endpoints';
import { ibanProblem } from '../../src/app/domain/recipients/iban';
import type { Recipient, RecipientDraft } from '../../src/app/domain/wallets/recipient';

import type { World } from '../world';
import { accountFormats, findBank, findBankOfIban } from '../world/banks';
import { demandDecimals, newReference } from '../world/ledger';
import { demandRoad } from '../world/stops';
import { refuse } from '../refuse';
import { type WithCaller, companyFor, demandCode, demandRight, isOperator } from './caller';
import { byId, paged } from './paged';

const { currencies, recipients } = endpoints;

/** Bank accounts that money can be sent to: recipients, the client's own, and the platform's. */
export function recipientRoutes(world: World) {
  const { money } = world;
  const recipient = (c: Context<WithCaller>, id: string) => {
    const known = byId([...money.recipients, ...(isOperator(c) ? world.treasury.accounts : [])], id);
    const isOwn = known?.companyId === c.get('caller').record.companyId;
    return known && (isOwn || isOperator(c)) ? known : refuse(404, 'There is no such recipient.');
  };
  const inCurrency = (account: RecipientDraft) => {
    const currency = byId(money.currencies, account.currencyId ?? undefined) ?? refuse(400, 'Choose a currency.');
    demandDecimals(currency, account.rangeMinimumAmount, account.rangeMaximumAmount);
    return { ...account, currency };
  };
  /** Needs a code, unless an operator adds or changes one of the platform's own accounts. */
  const checked = async (c: Context<WithCaller>): Promise<RecipientDraft> => {
    const { isAdminAccount, adminVerified: _, isVerified: __, companyId: ___, ...given } = await c.req.json();
    if (isAdminAccount && isOperator(c)) demandRight(c, 'lumraAccountsWrite');
    else demandCode(c);
    return { ...given, isAdminAccount: !!isAdminAccount && isOperator(c) };
  };
  /** Refuses a mistyped IBAN. One that is already stored doesn't block other changes. */
  const demandIban = ({ accountNumber }: RecipientDraft, known?: Recipient) => {
    const problem = accountNumber && accountNumber !== known?.accountNumber && ibanProblem(accountNumber);
    if (problem) refuse(422, problem);
  };

  /** The reference on the newest payment to a recipient that had one. */
  const lastLabel = (recipient?: Recipient): string => {
    const isMeant = (account?: Partial<Recipient> | null) => !!recipient && `${account?.id}` === `${recipient.id}`;
    const paid = [
      ...money.orders.filter(({ accountTo }) => isMeant(accountTo)),
      ...money.requests.filter(({ account }) => isMeant(account)),
    ].toSorted((one, other) => other.createdAt.localeCompare(one.createdAt));
    const label = (reference: string) =>
      money.ledger.find((one) => one.reference === reference && Number(one.amount) < 0)?.label;
    return (
      paid.map((one) => label(one.reference) ?? ('accountTo' in one && one.customPaymentReference)).find(Boolean) || ''
    );
  };

  return new Hono<WithCaller>()
    .get(currencies.requirements, (c) => {
      const country = c.req.query('beneficiaryCountryCode') ?? '';
      return c.json({ instructions: accountFormats(c.req.param('currencyName'), country) });
    })
    .post(agreed.payments.bankDetails, async (c) => {
      const { countryCode, nationalId, accountNumber } = await c.req.json();
      const bank = accountNumber ? findBankOfIban(accountNumber) : findBank(countryCode, nationalId);
      return c.json({ success: !!bank, ...bank });
    })

    .on('GET', [agreed.wallets.accounts, recipients.all], (c) => {
      const { isSelfAccount, currencyId, userId, accountId } = c.req.query();
      const companyId = companyFor(world, c, userId);
      const own = money.recipients.filter(
        (one) =>
          one.companyId === companyId &&
          (!isSelfAccount || `${one.isSelfAccount}` === isSelfAccount) &&
          (!currencyId || `${one.currencyId}` === currencyId),
      );
      // The previously selected account comes first.
      const isOther = ({ id }: Recipient) => Number(`${id}` !== accountId);
      return c.json(
        paged(
          c,
          own.toSorted((one, other) => isOther(one) - isOther(other)),
        ),
      );
    })
    .post(recipients.all, async (c) => {
      const given = await checked(c);
      demandIban(given);
      if (!given.isAdminAccount)
        demandRoad(world, 'newRecipient', companyFor(world, c, given.modalContextUserId), {
          payee: given,
          isAtDesk: isOperator(c),
        });
      const account: Recipient = {
        ...inCurrency(given),
        id: 1 + Math.max(...[...money.recipients, ...world.treasury.accounts].map(({ id }) => Number(id))),
        reference: newReference('R'),
        companyId: companyFor(world, c, given.modalContextUserId),
        isVerified: true,
        adminVerified: 'pending',
      };
      (given.isAdminAccount ? world.treasury.accounts : money.recipients).unshift(account);
      return c.json({ account }, 201);
    })
    .put(recipients.one, async (c) => {
      const given = await checked(c);
      const known = recipient(c, c.req.param('id'));
      demandIban(given, known);
      const isOther = known.accountNumber !== given.accountNumber || known.nationalId !== given.nationalId;
      // Operators have to review the account again, as its details have changed.
      const review = isOther && !isOperator(c) ? { adminVerified: 'pending' as const } : {};
      return c.json({ account: Object.assign(known, inCurrency(given), review) });
    })
    .post(recipients.verify, (c) => {
      demandCode(c);
      return c.json({ account: Object.assign(recipient(c, c.req.param('id')), { isVerified: true }) });
    })
    .delete(recipients.one, (c) => {
      demandCode(c);
      money.recipients.splice(money.recipients.indexOf(recipient(c, c.req.param('id'))), 1);
      return c.json({ success: true });
    })
    .get(recipients.lastReference, (c) => {
      const isMeant = ({ reference }: Recipient) => reference === c.req.param('reference');
      const known = money.recipients.find(
        (one) => isMeant(one) && (isOperator(c) || one.companyId === c.get('caller').record.companyId),
      );
      return c.json({ customReferenceLabel: lastLabel(known) });
    });
}
