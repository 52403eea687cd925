import { type Context, Hono } from 'hono';

import { round } from '../../src/app/core/format/amount';
import { endpoints } from '../../src/app/core/requests/endpoints';
import { EAddressType } from '../../src/app/core/session/address';
import { EPlatformAccessType } from '../../src/app/core/session/user.record';
import { canBlockOrUnblock } from '../../src/app/domain/company-cards/card.status';
import { feeOfCard } from '../../src/app/domain/company-cards/cards.utils';
import { decimalsOf } from '../../src/app/domain/currencies/currency';
import type { CardAddress, CardLimit, CardOrder, CardUser } from '../../src/app/domain/company-cards/corporate.card';
import {
  ECartaCardOperationFlag,
  ECartaCardStatus as Status,
  ECorporateCardType,
} from '../../src/app/domain/company-cards/lumra.cards';

import type { World } from '../world';
import { type StoredCard, limitsFor, newSecrets, usageOf, defaultSettings, walletOfCards } from '../world/cards';
import { demandDecimals, moveMoney, newReference } from '../world/ledger';
import { allOfficers, homeOf } from '../world/officers';
import { refuse } from '../refuse';
import { type WithCaller, demandCode, demandCompany, demandPermission, refuseWrongCode } from './caller';
import { byId, paged } from './paged';

const { cards } = endpoints;

const isOperator = (c: Context<WithCaller>) => c.get('caller').record.accessType === EPlatformAccessType.LUMRA_ADMIN;

/** A card without its secrets. */
const publicCard = ({ secrets: _, failedPins: __, ...card }: StoredCard) => card;

/** Corporate cards. */
export function cardRoutes(world: World) {
  const findCard = (c: Context<WithCaller>): StoredCard => {
    const card = world.cards.find(({ reference }) => reference === c.req.param('reference'));
    if (!card) return refuse(404, 'There is no such card.');
    demandCompany(c, card.companyId);
    return card;
  };
  /** The requested card. Refuses a deleted one. */
  const findUndeletedCard = (c: Context<WithCaller>): StoredCard => {
    const card = findCard(c);
    return card.status === Status.BLOCKED ? refuse(409, 'This card was deleted.') : card;
  };
  /** Clients can't unblock or replace a card that Lumra has blocked. */
  const findChangeableCard = (c: Context<WithCaller>): StoredCard => {
    const card = findUndeletedCard(c);
    const isBlockedByLumra = card.status === Status.TEMPORARILY_BLOCKED && !isOperator(c);
    return isBlockedByLumra ? refuse(409, 'Card is blocked by Lumra.') : card;
  };
  /** A card's number and codes are for its user, and for those who may change cards. */
  const findRevealableCard = (c: Context<WithCaller>): StoredCard => {
    const card = findCard(c);
    const isOwn = card.associatedUserReference === c.get('caller').record.profile?.reference;
    if (!isOwn) demandPermission(c, 'writeCardMenu');
    return card;
  };
  const updateCard = (c: Context<WithCaller>, card: StoredCard, fields: Partial<StoredCard>) =>
    c.json({ success: true, card: publicCard(Object.assign(card, fields)) });

  const userOf = (c: Context<WithCaller>, reference: string): CardUser => {
    const officer = allOfficers(world).find((candidate) => candidate.reference === reference);
    const user = world.people.find(({ record }) => record.profile?.reference === reference)?.record;
    demandCompany(c, (officer ?? user)?.companyId);
    if (officer) {
      const { firstName, lastName, email, countryCode, telephone, deliveryAddress } = officer;
      const delivery = { ...deliveryAddress, addressType: EAddressType.DELIVERY_ADDRESS };
      return { reference, firstName, lastName, email, countryCode, telephone, address: [homeOf(officer), delivery] };
    }
    if (!user?.profile) return refuse(404, 'There is no such card user.');
    const { firstName, lastName, email, countryCode, telephone, address = [] } = user.profile;
    const addressTypes = [EAddressType.HOME_ADDRESS, EAddressType.DELIVERY_ADDRESS];
    const addresses = address.map((entry, index) => ({ ...entry, addressType: addressTypes[index] }));
    return { reference, firstName, lastName, email, countryCode, telephone, address: addresses };
  };

  const currencyOf = ({ currencyId }: StoredCard) => byId(world.money.currencies, currencyId);

  /** Last four digits that no other card has. */
  const newDigits = () => `${3104 + world.cards.length * 137}`.slice(-4);
  const issueCard = (fields: Omit<StoredCard, 'id' | 'reference' | 'secrets' | 'failedPins' | 'lastFourDigits'>) => {
    const lastFourDigits = newDigits();
    const newCard: StoredCard = {
      ...fields,
      id: 21 + world.cards.length,
      reference: `CARD-${lastFourDigits}`,
      lastFourDigits,
      secrets: newSecrets(lastFourDigits),
      failedPins: 0,
    };
    world.cards.unshift(newCard);
    return newCard;
  };

  return new Hono<WithCaller>()
    .get(cards.all, (c) => {
      const { companyId, cardType, cardStatus, userReference, page = '1', customPageSize = '5' } = c.req.query();
      const cardCompanyId = companyId ?? c.get('caller').record.companyId;
      demandCompany(c, cardCompanyId);
      const matching = world.cards.filter(
        (card) =>
          `${card.companyId}` === `${cardCompanyId}` &&
          (!cardType || card.cardType === cardType) &&
          (!cardStatus || card.status === cardStatus) &&
          (!userReference || card.associatedUserReference === userReference),
      );
      const searchTexts = matching.map(
        ({ reference, cardHolderFirstName, cardHolderLastName, cardHolderEmbossedName, lastFourDigits }) => ({
          reference,
          text: `${cardHolderFirstName} ${cardHolderLastName} ${cardHolderEmbossedName} ${lastFourDigits}`,
        }),
      );
      const { items, metadata } = paged(c, searchTexts);
      return c.json({
        items: items.map(({ reference }) => publicCard(matching.find((card) => card.reference === reference)!)),
        metadata: { ...metadata, currentPage: Number(page), pageSize: Number(customPageSize) },
      });
    })
    .post(cards.all, async (c) => {
      const { type, currencyId, cardFee, cardUser, cardUserId, deliveryAddress } = await c.req.json<CardOrder>();
      const currency = byId(world.money.currencies, currencyId);
      if (!currency?.isCardSupported) refuse(400, 'Choose a currency that supports cards.');
      const officer = allOfficers(world).find((candidate) =>
        cardUserId ? `${candidate.id}` === `${cardUserId}` : candidate.email === cardUser?.email1,
      );
      const person = world.people.find(({ record }) => `${record.profile?.id}` === `${cardUserId}`)?.record;
      const user = officer ?? (person && { ...person.profile, companyId: person.companyId! });
      if (!user) return refuse(400, 'Choose who will use this card.');
      demandCompany(c, user.companyId);
      const delivery = deliveryAddress ?? cardUser?.addressData?.[0];
      if (type === ECorporateCardType.PHYSICAL && !(delivery?.addressLine1 && delivery.city && delivery.zipcode))
        refuse(400, 'Enter the delivery address.');

      const { companyId } = user;
      const count = world.cards.filter((card) => card.companyId === companyId).length;
      const dollars = cardFee ?? feeOfCard(count, type, cardUser?.country);
      const fee = round(dollars * world.unitsPerDollar[currency!.currencyName], decimalsOf(currency));
      const entry = { reference: newReference('CF'), type: 'card_issuing', counterparty: 'Lumra' } as const;
      if (fee) moveMoney(world, walletOfCards(world, companyId, currencyId), -fee, entry);
      const { firstName, lastName } = cardUser ?? user;
      const newCard = issueCard({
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
        settings: defaultSettings(type),
      });
      return c.json({ card: publicCard(newCard) }, 201);
    })

    .get(cards.number, (c) => c.json({ cardNumber: findRevealableCard(c).secrets.cardNumber }))
    .get(cards.expiry, (c) => c.json({ expiryDate: findRevealableCard(c).secrets.expiryDate }))
    .get(cards.cvc, (c) => c.json({ cvc: findRevealableCard(c).secrets.cvc }))
    .post(cards.pin, async (c) => {
      const card = findRevealableCard(c);
      if (card.failedPins >= 3) refuse(409, 'There were too many wrong attempts. Reset the PIN attempts first.');
      const { cvc, dob } = await c.req.json();
      const dateOfBirth = allOfficers(world).find((officer) => officer.reference === card.associatedUserReference)?.dob;
      const areDetailsRight =
        cvc === card.secrets.cvc && (!dateOfBirth || dob === dateOfBirth.split('-').reverse().join(''));
      card.failedPins = areDetailsRight ? 0 : card.failedPins + 1;
      return areDetailsRight
        ? c.json({ pin: card.secrets.pin })
        : refuse(400, 'Please provide correct details to continue');
    })
    .post(cards.details, (c) => {
      demandCode(c);
      return c.json(findRevealableCard(c).secrets);
    })

    .get(cards.user, (c) => c.json({ result: userOf(c, c.req.param('reference')) }))
    .get(cards.address, (c) => {
      const reference = c.req.param('reference');
      const savedAddresses = world.cards.find(
        (card) => card.associatedUserReference === reference && card.addressData,
      )?.addressData;
      const [home, delivery] = userOf(c, reference).address;
      const profileAddresses = [
        { ...delivery, addressCategory: 'DA' },
        { ...home, addressCategory: 'HA' },
      ] as CardAddress[];
      return c.json({ success: true, address: savedAddresses ?? profileAddresses });
    })
    .put(cards.profile, async (c) => {
      const { addressData, gender, title, familyStatus } = (await c.req.json()).customerProfile;
      const personalDetails = {
        cardHolderGender: gender,
        cardHolderTitle: title,
        cardHolderFamilyStatus: familyStatus,
      };
      return updateCard(c, findUndeletedCard(c), addressData ? { addressData } : personalDetails);
    })
    .put(cards.properties, async (c) => {
      const { embossedName } = (await c.req.json()).singleCardProperties;
      if (!embossedName?.trim()) refuse(400, 'Enter the name for the card.');
      return updateCard(c, findUndeletedCard(c), { cardHolderEmbossedName: embossedName });
    })
    .put(cards.status, async (c) => {
      refuseWrongCode(c);
      const { status } = await c.req.json();
      const card = status === Status.BLOCKED ? findUndeletedCard(c) : findChangeableCard(c);
      if (status !== Status.BLOCKED && !canBlockOrUnblock(card.status))
        refuse(409, 'This card can never be used again.');
      return updateCard(c, card, { status, isDeleted: status === Status.BLOCKED });
    })
    .post(cards.renew, (c) => {
      refuseWrongCode(c);
      const card = findUndeletedCard(c);
      return updateCard(c, card, {
        secrets: { ...card.secrets, expiryDate: `${Number(card.secrets.expiryDate) + 300}` },
      });
    })
    .post(cards.replace, async (c) => {
      refuseWrongCode(c);
      const { operationFlag } = await c.req.json();
      if (!Object.values(ECartaCardOperationFlag).includes(operationFlag))
        refuse(400, 'Choose why the card is being replaced.');
      const old = findChangeableCard(c);
      const replacement = issueCard({ ...structuredClone(old), status: Status.ACTIVATE });
      Object.assign(old, { status: Status.BLOCKED, isDeleted: true });
      return c.json({ card: publicCard(replacement) }, 201);
    })
    .delete(cards.pinAttempts, (c) => {
      findUndeletedCard(c).failedPins = 0;
      return c.json({ success: true });
    })

    .put(cards.spendingSettings, async (c) => {
      const { maxTransactionAmount, allowAutoConvert } = await c.req.json();
      demandDecimals(currencyOf(findUndeletedCard(c)), maxTransactionAmount);
      return updateCard(c, findUndeletedCard(c), { maxTransactionAmount, allowAutoConvert });
    })
    .patch(cards.settings, async (c) => {
      const card = findUndeletedCard(c);
      return updateCard(c, card, { settings: { ...card.settings, ...(await c.req.json()) } });
    })
    .put(cards.limits, async (c) => {
      const cardLimit: CardLimit = await c.req.json();
      const limits = [cardLimit.dailyLimit, cardLimit.weeklyLimit, cardLimit.monthlyLimit];
      const [daily, weekly, monthly] = limits.map(Number);
      if (limits.some((limit) => `${limit ?? ''}` === '' || !(Number(limit) >= 0)))
        refuse(400, 'Enter a limit for each period.');
      if (daily > weekly || weekly > monthly) refuse(400, 'A longer period needs a higher limit.');
      const card = findUndeletedCard(c);
      demandDecimals(currencyOf(card), ...limits);
      card.limits = card.limits.map((limit) => (limit.type === cardLimit.type ? cardLimit : limit));
      return c.json({ cardLimit });
    })

    .get(cards.spending, (c) => {
      const { today, weekly, monthly } = usageOf(world, findCard(c));
      return c.json({ todayUsage: today.spent, weeklyUsage: weekly.spent, monthlyUsage: monthly.spent });
    })
    .get(cards.velocity, (c) => {
      const { today, weekly, monthly } = usageOf(world, findCard(c));
      const velocityLimits = { todayVelocity: 10, weeklyVelocity: 40, monthlyVelocity: 120 };
      return c.json({
        todayUsage: today.count,
        weeklyUsage: weekly.count,
        monthlyUsage: monthly.count,
        ...velocityLimits,
      });
    })
    .get(cards.summary, (c) => {
      const { today, weekly, monthly } = usageOf(world, findCard(c));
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
      const { reference } = findCard(c);
      const payments = world.cardPayments.filter((payment) => {
        const time = Date.parse(payment.createdAt);
        return payment.card === reference && time >= Number(dateFrom) && time <= Number(dateTo);
      });
      return c.json(paged(c, payments));
    })
    .get(cards.transaction, (c) => {
      const payment = world.cardPayments.find(({ reference }) => reference === c.req.param('reference'));
      demandCompany(c, world.cards.find(({ reference }) => reference === payment?.card)?.companyId);
      return c.json({ item: payment ?? null });
    })
    .post(cards.termsAudit, (c) => c.json({ success: true }))
    .get(cards.one, (c) => c.json({ card: publicCard(findCard(c)) }));
}
