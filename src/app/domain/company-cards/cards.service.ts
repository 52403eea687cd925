/*
 * Maps operations on corporate cards to HTTP requests through one back-end client. Most methods
 * put the card's reference into the path with `endpoint` and return the client's observable as it
 * is; nothing here subscribes, stores a result or handles a failure, so that is up to callers.
 * Operations that may need a confirmation code take an optional `otp` and pass it through
 * `withCode`, apart from the request body. Ordering a card takes a different route, as a money
 * request with a required code.
 */
import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import { endpoint, endpoints } from '@app/core/requests/endpoints';
import { type MoneyRequest, asMoneyRequest } from '@app/core/requests/money.request';
import type { Page } from '@app/core/requests/responses';
import { backEndClient, withCode } from '@app/core/requests/back.end.client';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import type { Seen } from '@app/core/requests/seen';
import type {
  CardAddress,
  CardLimit,
  CardOrder,
  CardSecrets,
  CardSpending,
  CardTransaction,
  CardTransactionSummary,
  CardUser,
  CardVelocity,
  CorporateCard,
  CustomerProfile,
} from './corporate.card';
import type { ECartaActivateFlag, ECartaCardOperationFlag, ECartaCardStatus } from './lumra.cards';

const { cards } = endpoints;

/**
 * Envelope for responses that carry one card under `card`.
 */
interface CardResponse {
  card: CorporateCard;
}

/** Requests about corporate cards. */
@Service()
export class LumraCardsService {
  private readonly api = backEndClient(environment.apiUrls.cards);

  getAllCards(query: object): Observable<Page<CorporateCard>> {
    return this.api.list(cards.all, query);
  }

  /**
   * The second argument of `one` names the property of the result that holds the card, so it has
   * to match `CardResponse`.
   */
  getCardDetails(reference: string): Observable<CardResponse> {
    return this.api.one(endpoint(cards.one, { reference }), 'card');
  }

  /**
   * The number, expiry date and security code have a request of their own, so a screen can fetch
   * just the one that the user asks for.
   */
  getCardNumber(reference: string): Observable<Pick<CardSecrets, 'cardNumber'>> {
    return this.api.get(endpoint(cards.number, { reference }));
  }

  getExpiry(reference: string): Observable<Pick<CardSecrets, 'expiryDate'>> {
    return this.api.get(endpoint(cards.expiry, { reference }));
  }

  getCVC(reference: string): Observable<Pick<CardSecrets, 'cvc'>> {
    return this.api.get(endpoint(cards.cvc, { reference }));
  }

  /**
   * The security code and date of birth travel in the body of a POST, which keeps them out of the
   * URL.
   */
  showPin(reference: string, cvc: string, dob: string): Observable<Pick<CardSecrets, 'pin'>> {
    return this.api.post(endpoint(cards.pin, { reference }), { cvc, dob });
  }

  /**
   * Types its result as the full set of secrets, unlike the requests for single details. The body
   * is empty; the code, if there is one, goes through `withCode`.
   */
  getCardPCIDetails(reference: string, otp?: string): Observable<CardSecrets> {
    return this.api.post(endpoint(cards.details, { reference }), {}, withCode(otp));
  }

  /**
   * `result` is optional, so callers have to cope with a card for which no user comes back.
   */
  getCardUser(reference: string): Observable<{ result?: CardUser }> {
    return this.api.get(endpoint(cards.user, { reference }));
  }

  /**
   * Callers have to check `success` as well as the array; the address editor treats an
   * unsuccessful response as having no addresses.
   */
  getCustomerAddress(reference: string): Observable<{ success: boolean; address: CardAddress[] }> {
    return this.api.list(endpoint(cards.address, { reference }), {}, 'address');
  }

  /**
   * The profile is wrapped in a `customerProfile` property rather than sent as the body itself;
   * `updateCardProperties` wraps its argument in the same way.
   */
  updateCustomerProfile(
    reference: string,
    customerProfile: CustomerProfile,
  ): Observable<CardResponse & { success: boolean }> {
    return this.api.put(endpoint(cards.profile, { reference }), { customerProfile });
  }

  updateCardProperties(
    reference: string,
    singleCardProperties: { embossedName: string },
  ): Observable<CardResponse & { success: boolean }> {
    return this.api.put(endpoint(cards.properties, { reference }), { singleCardProperties });
  }

  /**
   * Status changes for a card share this request; the target status in the body decides what
   * happens.
   */
  updateCardStatus(reference: Seen<string>, status: ECartaCardStatus, otp?: string): Observable<CardResponse> {
    return this.api.put(endpoint(cards.status, { reference }), { status }, withCode(otp));
  }

  renewCard(reference: Seen<string>, otp?: string): Observable<CardResponse> {
    return this.api.post(endpoint(cards.renew, { reference }), {}, withCode(otp));
  }

  /** Returns the new card. */
  replaceCard(
    reference: Seen<string>,
    operationFlag: ECartaCardOperationFlag,
    activateFlag: ECartaActivateFlag,
    otp?: string,
  ): Observable<CardResponse> {
    return this.api.post(endpoint(cards.replace, { reference }), { operationFlag, activateFlag }, withCode(otp));
  }

  resetPINAttempts(reference: string): Observable<{ success: boolean }> {
    return this.api.delete(endpoint(cards.pinAttempts, { reference }));
  }

  /**
   * Sends the whole card as the body, not just its spending settings, and takes the reference from
   * that same card. Callers should therefore pass a complete card with their changes merged in.
   */
  updateCardSpendingSettings(card: CorporateCard): Observable<CardResponse> {
    return this.api.put(endpoint(cards.spendingSettings, { reference: card.reference }), card);
  }

  /**
   * A PATCH with only the given switches, whereas `updateCardLimits` uses PUT and sends a whole
   * `CardLimit`.
   */
  updateCardSettings(reference: string, setting: Record<string, boolean>): Observable<unknown> {
    return this.api.patch(endpoint(cards.settings, { reference }), setting);
  }

  updateCardLimits(reference: string, limits: CardLimit): Observable<{ cardLimit: CardLimit }> {
    return this.api.put(endpoint(cards.limits, { reference }), limits);
  }

  getCardSpending(reference: string): Observable<CardSpending> {
    return this.api.get(endpoint(cards.spending, { reference }));
  }

  getCardVelocity(reference: string): Observable<CardVelocity> {
    return this.api.get(endpoint(cards.velocity, { reference }));
  }

  /**
   * Separates the reference from the other properties: `{ reference: 'r1', page: 2 }` puts "r1"
   * into the path and leaves `{ page: 2 }` as the query.
   */
  getTransaction({ reference, ...query }: { reference: string }): Observable<Page<CardTransaction>> {
    return this.api.list(endpoint(cards.transactions, { reference }), query);
  }

  getTransactionSummary(reference: string): Observable<{ result?: CardTransactionSummary }> {
    return this.api.get(endpoint(cards.summary, { reference }));
  }

  /**
   * Here `reference` fills the path of a single transaction, and the result holds it under `item`.
   */
  getTransactionDetail(reference: string): Observable<{ item: CardTransaction }> {
    return this.api.one(endpoint(cards.transaction, { reference }), 'item');
  }

  /**
   * Posts to the same path that `getAllCards` reads. The empty object comes before the order in
   * the argument list, so the two mustn't be swapped.
   */
  orderCard(order: CardOrder, code: ConfirmationCode): MoneyRequest<CardResponse> {
    return asMoneyRequest(this.api.requestWithCode(code, 'POST', cards.all, {}, order));
  }

  saveAuditForTermsCondition(reference: string): Observable<unknown> {
    return this.api.post(endpoint(cards.termsAudit, { reference }));
  }
}
