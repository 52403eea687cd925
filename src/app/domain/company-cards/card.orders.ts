/*
 * Takes a card order from confirmation to the updated lists. `send` first asks for a code, then
 * places the order through the money action, and only when that yields a card adds it to the lists
 * and shows the success message. Failures of the request aren't caught here. `cardOrders` injects
 * its services, so it needs an injection context.
 */
import { inject } from '@angular/core';

import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { cardLists } from '@app/domain/company-cards/card.lists';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CardOrder, CorporateCard } from '@app/domain/company-cards/corporate.card';
import { moneyActions } from '@app/domain/wallets/money.action';

type Holder = { firstName?: string; lastName?: string } | undefined;

const ORDER_PLACED = 'Your card order has been placed successfully';

/** Orders cards, and ensures that none is ordered twice. Callers report failures. */
export function cardOrders() {
  const service = inject(LumraCardsService);
  const toaster = inject(ToasterService);
  const confirmation = inject(ConfirmationModalService);
  const lists = cardLists();
  const action = moneyActions();
  return {
    busy: action.busy,

    /** Returns whether the card was ordered, as an operator can cancel when asked for a code. */
    async send(order: CardOrder, companyId: number | undefined, holder: Holder = order.cardUser): Promise<boolean> {
      // Without a delivery address the joined text is empty, and the summary ends after the
      // holder's name.
      const { addressLine1, city, zipcode } = order.deliveryAddress ?? {};
      const address = [addressLine1, city, zipcode].filter(Boolean).join(', ');
      const code = await confirmation.codeFor({
        text: 'order this card',
        summary: `For ${[holder?.firstName, holder?.lastName].filter(Boolean).join(' ')}${address && `, sent to ${address}`}.`,
        confirmLabel: 'Order card',
      });
      // Nothing has been sent yet, so cancelling needs no clean-up.
      if (code === undefined) return false;
      // The key holds the order itself, so a changed order counts as another action.
      const card = await action.run<CorporateCard | undefined>({
        actionKey: ['order a card', companyId, order],
        send: async (_, sendMoneyRequest) => (await sendMoneyRequest(service.orderCard(order, code))).card,
        // Fetches all pages of the company's cards of the ordered type, so an existing card isn't
        // missed for being on a later page.
        existing: () => fetchAllRows((page) => service.getAllCards({ ...page, companyId, cardType: order.type })),
        sent: {
          cardType: order.type,
          currencyId: order.currencyId,
          cardHolderFirstName: holder?.firstName,
          cardHolderLastName: holder?.lastName,
        },
        message: ORDER_PLACED,
      });
      // The caller gets the same `false` as for a cancelled order.
      if (!card) return false;
      lists.add(card);
      toaster.success(ORDER_PLACED);
      return true;
    },
  };
}
