/**
 * Texts that explain why a choice of currencies or the terms of a counter-offer aren't accepted.
 * For negotiations, the advice depends on the side: the bidder can accept the original trade, its
 * creator can reject the bid.
 */
export class MarketplaceMessages {
  static readonly SELECT_ATLEAST_ONE_CURRENCY = 'You have to select minimum 1 currency.';
  static readonly INVALID_CURRENCY_PAIR = 'Selected currency pair is Invalid. Both currencies can not be Exotic or G7.';
  static readonly INVALID_BIDDER_NEGOTIATE =
    'Entered selling amount & exchange rate cannot be same as original trade. You can directly Accept & transfer on original trade to quickly execute order.';
  static readonly INVALID_CREATOR_NEGOTIATE =
    ' Entered selling amount & exchange rate cannot be same as original trade. You can reject bid if offered exchange rate & selling amount is not accepted.';
}
