import { type Context, Hono } from 'hono';

import { round } from '../../src/app/core/format/amount';
import { endpoints } from '../../src/app/core/requests/endpoints';
import { EAddressType } from '../../src/app/core/session/address';
import { EPlatformAccessType } from '../../src/app/core/session/user.record';
import { isSwitchable } from '../../src/app/domain/company-cards/card.status';
import { feeOfCard } from '../../src/app/domain/company-cards/cards.utils';
import { decimalsOf } from '../../src/app/domain/currencies/currency';
import type { CardAddress, CardLimit, CardOrder, CardUser } from '../../src/app/domain/company-cards/corporate.card';
import {
  ECartaCardOperationFlag,
  ECartaCardStatus as Status,
  ECorporateCardType,
} from '../../src/app/domain/company-cards/lumra.cards';

import type { World } from '../world';
import { type HeldCard, limitsFor, newSecrets, usageOf, usesOf, walletOfCards } from '../world/cards';
import { demandDecimals, move, newReference } from '../world/ledger';
import { allOfficers, homeOf } from '../world/officers';
import { refuse } from '../refuse';
import { type WithCaller, demandCode, demandCompany, demandRight, refuseWrongCode } from './caller';
import { byId, paged } from './paged';

const { cards } = endpoints;

const isOperator = (c: Context<WithCaller>) => c.get('caller').record.accessType === EPlatformAccessType.LUMRA_ADMIN;

/** A card without its secrets. */
const shown = ({ secrets: _, failedPins: __, ...card }: HeldCard) => card;

/** Corporate cards. */
export function cardRoutes(world: World) {
  const card = (c: Context<WithCaller>): HeldCard => {
    const held = world.cards.find(({ reference }) => reference === c.req.param('reference'));
    if (!held) return refuse(404, 'There is no such card.');
    demandCompany(c, held.companyId);
    return held;
  };
  /** The requested card. Refuses a deleted one. */
  const open = (c: Context<WithCaller>): HeldCard => {
    const held = card(c);
    return held.status === Status.BLOCKED ? refuse(409, 'This card was deleted.') : held;
  };
  /** Clients can't unblock or replace a card that Lumra has blocked. */
  const free = (c: Context<WithCaller>): HeldCard => {
    const held = open(c);
    const isOurs = held.status === Status.TEMPORARILY_BLOCKED && !isOperator(c);
    return isOurs ? refuse(409, 'Card is blocked by Lumra.') : held;
  };
  /** A card's number and codes are for its user, and for those who may change cards. */
  const opened = (c: Context<WithCaller>): HeldCard => {
    const held = card(c);
    const isOwn = held.associatedUserReference === c.get('caller').record.profile?.reference;
    if (!isOwn) demandRight(c, 'writeCardMenu');
    return held;
  };
  const changed = (c: Context<WithCaller>, held: HeldCard, fields: Partial<HeldCard>) =>
    c.json({ success: true, card: shown(Object.assign(held, fields)) });

  const userOf = (c: Context<WithCaller>, reference: string): CardUser => {
    const officer = allOfficers(world).find((one) => one.reference === reference);
    const user = world.people.find(({ record }) => record.profile?.reference === reference)?.record;
    demandCompany(c, (officer ?? user)?.companyId);
    if (officer) {
      const { firstName, lastName, email, countryCode, telephone, deliveryAddress } = officer;
      const delivery = { ...deliveryAddress, addressType: EAddressType.DELIVERY_ADDRESS };
      return { reference, firstName, lastName, email, countryCode, telephone, address: [homeOf(officer), delivery] };
    }
    if (!user?.profile) return refuse(404, 'There is no such card user.');
    const { firstName, lastName, email, countryCode, telephone, address = [] } = user.profile;
    const kinds = [EAddressType.HOME_ADDRESS, EAddressType.DELIVERY_ADDRESS];
    const addresses = address.map((one, index) => ({ ...one, addressType: kinds[index] }));
    return { reference, firstName, lastName, email, countryCode, telephone, address: addresses };
  };

  const currencyOf = ({ currencyId }: HeldCard) => byId(world.money.currencies, currencyId);

  /** Last four digits that no other card has. */
  const newDigits = () => `${3104 + world.cards.length * 137}`.slice(-4);
  const issue = (fields: Omit<HeldCard, 'id' | 'reference' | 'secrets' | 'failedPins' | 'lastFourDigits'>) => {
    const lastFourDigits = newDigits();
    const issued: HeldCard = {
      ...fields,
      id: 21 + world.cards.length,
      reference: `CARD-${lastFourDigits}`,
      lastFourDigits,
      secrets: newSecrets(lastFourDigits),
      failedPins: 0,
    };
    world.cards.unshift(issued);
    return issued;
  };

  return new Hono<WithCaller>()
    .get(cards.all, (c) => {
      const { companyId, cardType, cardStatus, userReference, page = '1', customPageSize = '5' } = c.req.query();
      const company = companyId ?? c.get('caller').record.companyId;
      demandCompany(c, company);
      const found = world.cards.filter(
        (one) =>
          `${one.companyId}` === `${company}` &&
          (!cardType || one.cardType === cardType) &&
          (!cardStatus || one.status === cardStatus) &&
          (!userReference || one.associatedUserReference === userReference),
      );
      const searched = found.map(
        ({ reference, cardHolderFirstName, cardHolderLastName, cardHolderEmbossedName, lastFourDigits }) => ({
          reference,
          text: `${cardHolderFirstName} ${cardHolderLastName} ${cardHolderEmbossedName} ${lastFourDigits}`,
        }),
      );
      const { items, metadata } = paged(c, searched);
      return c.json({
        items: items.map(({ reference }) => shown(found.find((one) => one.reference === reference)!)),
        metadata: { ...metadata, currentPage: Number(page), pageSize: Number(customPageSize) },
      });
    })
    .post(cards.all, async (c) => {
      const { type, currencyId, cardFee, cardUser, cardUserId, deliveryAddress } = await c.req.json<CardOrder>();
      const currency = byId(world.money.currencies, currencyId);
      if (!currency?.isCardSupported) refuse(400, 'Choose a currency that supports cards.');
      const officer = allOfficers(world).find((one) =>
        cardUserId ? `${one.id}` === `${cardUserId}` : one.email === cardUser?.email1,
      );
      const person = world.people.find(({ record }) => `${record.profile?.id}` === `${cardUserId}`)?.record;
      const user = officer ?? (person && { ...person.profile, companyId: person.companyId! });
      if (!user) return refuse(400, 'Choose who will use this card.');
      demandCompany(c, user.companyId);
      const delivery = deliveryAddress ?? cardUser?.addressData?.[0];
      if (type === ECorporateCardType.PHYSICAL && !(delivery?.addressLine1 && delivery.city && delivery.zipcode))
        refuse(400, 'Enter the delivery address.');

      const { companyId } = user;
      const count = world.cards.filter((one) => one.companyId === companyId).length;
      const dollars = cardFee ?? feeOfCard(count, type, cardUser?.country);
      const fee = round(dollars * world.unitsPerDollar[currency!.currencyName], decimalsOf(currency));
      const entry = { reference: newReference('CF'), type: 'card_issuing', counterparty: 'Lumra' } as const;
      if (fee) move(world, walletOfCards(world, companyId, currencyId), -fee, entry);
      const { firstName, lastName } = cardUser ?? user;
      const issued = issue({
        companyId,
        currencyId: Number(currencyId),
        associatedUserReference: user.reference,
        cardType: type,
        cardHolderFirstName: firstName,
        cardHolderLastName: lastName,
        cardHolderEmbossedName: `${firstName} ${lastName}`.toUpperCase(),
        cardHolderTitle: cardUser?.title,
        cardHolderGender: cardUser?.gender,
        cardHolderFamilyStatus: cardUser?.familyStatus,
        addressData: cardUser?.addressData,
        status: Status.ACTIVATE,
        isDeleted: false,
        limits: limitsFor(type, 2000),
        maxTransactionAmount: '1000',
        allowAutoConvert: true,
        settings: usesOf(type),
      });
      return c.json({ card: shown(issued) }, 201);
    })

    .get(cards.number, (c) => c.json({ cardNumber: opened(c).secrets.cardNumber }))
    .get(cards.expiry, (c) => c.json({ expiryDate: opened(c).secrets.expiryDate }))
    .get(cards.cvc, (c) => c.json({ cvc: opened(c).secrets.cvc }))
    .post(cards.pin, async (c) => {
      const held = opened(c);
      if (held.failedPins >= 3) refuse(409, 'There were too many wrong attempts. Reset the PIN attempts first.');
      const { cvc, dob } = await c.req.json();
      const born = allOfficers(world).find((one) => one.reference === held.associatedUserReference)?.dob;
      const isRight = cvc === held.secrets.cvc && (!born || dob === born.split('-').reverse().join(''));
      held.failedPins = isRight ? 0 : held.failedPins + 1;
      return isRight ? c.json({ pin: held.secrets.pin }) : refuse(400, 'Please provide correct details to continue');
    })
    .post(cards.details, (c) => {
      demandCode(c);
      return c.json(opened(c).secrets);
    })

    .get(cards.user, (c) => c.json({ result: userOf(c, c.req.param('reference')) }))
    .get(cards.address, (c) => {
      const reference = c.req.param('reference');
      const kept = world.cards.find((one) => one.associatedUserReference === reference && one.addressData)?.addressData;
      const [home, delivery] = userOf(c, reference).address;
      const known = [
        { ...delivery, addressCategory: 'DA' },
        { ...home, addressCategory: 'HA' },
      ] as CardAddress[];
      return c.json({ success: true, address: kept ?? known });
    })
    .put(cards.profile, async (c) => {
      const { addressData, gender, title, familyStatus } = (await c.req.json()).customerProfile;
      const personal = { cardHolderGender: gender, cardHolderTitle: title, cardHolderFamilyStatus: familyStatus };
      return changed(c, open(c), addressData ? { addressData } : personal);
    })
    .put(cards.properties, async (c) => {
      const { embossedName } = (await c.req.json()).singleCardProperties;
      if (!embossedName?.trim()) refuse(400, 'Enter the name for the card.');
      return changed(c, open(c), { cardHolderEmbossedName: embossedName });
    })
    .put(cards.status, async (c) => {
      refuseWrongCode(c);
      const { status } = await c.req.json();
      const held = status === Status.BLOCKED ? open(c) : free(c);
      if (status !== Status.BLOCKED && !isSwitchable(held.status)) refuse(409, 'This card can never be used again.');
      return changed(c, held, { status, isDeleted: status === Status.BLOCKED });
    })
    .post(cards.renew, (c) => {
      refuseWrongCode(c);
      const held = open(c);
      return changed(c, held, {
        secrets: { ...held.secrets, expiryDate: `${Number(held.secrets.expiryDate) + 300}` },
      });
    })
    .post(cards.replace, async (c) => {
      refuseWrongCode(c);
      const { operationFlag } = await c.req.json();
      if (!Object.values(ECartaCardOperationFlag).includes(operationFlag))
        refuse(400, 'Choose why the card is being replaced.');
      const old = free(c);
      const replacement = issue({ ...structuredClone(old), status: Status.ACTIVATE });
      Object.assign(old, { status: Status.BLOCKED, isDeleted: true });
      return c.json({ card: shown(replacement) }, 201);
    })
    .delete(cards.pinAttempts, (c) => {
      open(c).failedPins = 0;
      return c.json({ success: true });
    })

    .put(cards.spendingSettings, async (c) => {
      const { maxTransactionAmount, allowAutoConvert } = await c.req.json();
      demandDecimals(currencyOf(open(c)), maxTransactionAmount);
      return changed(c, open(c), { maxTransactionAmount, allowAutoConvert });
    })
    .patch(cards.settings, async (c) => {
      const held = open(c);
      return changed(c, held, { settings: { ...held.settings, ...(await c.req.json()) } });
    })
    .put(cards.limits, async (c) => {
      const cardLimit: CardLimit = await c.req.json();
      const limits = [cardLimit.dailyLimit, cardLimit.weeklyLimit, cardLimit.monthlyLimit];
      const [daily, weekly, monthly] = limits.map(Number);
      if (limits.some((limit) => `${limit ?? ''}` === '' || !(Number(limit) >= 0)))
        refuse(400, 'Enter a limit for each period.');
      if (daily > weekly || weekly > monthly) refuse(400, 'A longer period needs a higher limit.');
      const held = open(c);
      demandDecimals(currencyOf(held), ...limits);
      held.limits = held.limits.map((one) => (one.type === cardLimit.type ? cardLimit : one));
      return c.json({ cardLimit });
    })

    .get(cards.spending, (c) => {
      const { today, weekly, monthly } = usageOf(world, card(c));
      return c.json({ todayUsage: today.spent, weeklyUsage: weekly.spent, monthlyUsage: monthly.spent });
    })
    .get(cards.velocity, (c) => {
      const { today, weekly, monthly } = usageOf(world, card(c));
      const allowed = { todayVelocity: 10, weeklyVelocity: 40, monthlyVelocity: 120 };
      return c.json({ todayUsage: today.count, weeklyUsage: weekly.count, monthlyUsage: monthly.count, ...allowed });
    })
    .get(cards.summary, (c) => {
      const { today, weekly, monthly } = usageOf(world, card(c));
      const result = {
        todaySpend: today.spent,
        todayLimit: today.limit,
        weeklySpend: weekly.spent,
        weeklyLimit: weekly.limit,
        monthlySpend: monthly.spent,
        monthlyLimit: monthly.limit,
      };
      return c.json({ result });
    })
    .get(cards.transactions, (c) => {
      const { dateFrom = 0, dateTo = Infinity } = c.req.query();
      const { reference } = card(c);
      const found = world.cardPayments.filter((one) => {
        const at = Date.parse(one.createdAt);
        return one.card === reference && at >= Number(dateFrom) && at <= Number(dateTo);
      });
      return c.json(paged(c, found));
    })
    .get(cards.transaction, (c) => {
      const payment = world.cardPayments.find(({ reference }) => reference === c.req.param('reference'));
      demandCompany(c, world.cards.find(({ reference }) => reference === payment?.card)?.companyId);
      return c.json({ item: payment ?? null });
    })
    .post(cards.termsAudit, (c) => c.json({ success: true }))
    .get(cards.one, (c) => c.json({ card: shown(card(c)) }));
}
