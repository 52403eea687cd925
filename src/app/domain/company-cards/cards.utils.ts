import { ECorporateCardType } from './lumra.cards';

/** The prices of cards, in the currency of the plans. */
export const CardsConfig = {
  lastUpdated: 'April 2023',
  physicalCardCost: 10,
  virtualCardCost: 0,
  virtualCardCount: 'Unlimited',
  deliveryCostPhysicalCardUK: 0,
  deliveryCostPhysicalCardEUR: 7.5,
  deliveryCostPhysicalCardOther: 8.5,
  /** Isn't applied: `feeOfCard` charges the delivery of a physical card. */
  deliveryCostVirtualCard: 0,
  /** The price of a company's first card. */
  setupCost: 20,
  chargeback: 15,
  atmFee: 2.5,
} as const;

/** Rules that depend on the country of a company or a card's user. Country names have to match exactly, except for their case. */
export class CartaUtils {
  static getUKCountries(): string[] {
    return ['ENGLAND', 'UNITED KINGDOM', 'WALES', 'NORTHERN IRELAND', 'SCOTLAND'];
  }

  static getEurCountries(): string[] {
    return [
      'SPAIN',
      'FRANCE',
      'GERMANY',
      'REPUBLIC OF IRELAND',
      'CYPRUS',
      'NETHERLAND',
      'HUNGARY',
      'PORTUGAL',
      'IRELAND',
      'ESTONIA',
    ];
  }

  static isCompanyEligibleForPhysicalCards(country?: string | null): boolean {
    return this.getUKCountries().includes(`${country ?? ''}`.toUpperCase());
  }

  static getCardDeliveryFee(country?: string | null): number {
    const name = `${country ?? ''}`.toUpperCase();
    if (this.getUKCountries().includes(name)) return CardsConfig.deliveryCostPhysicalCardUK;
    if (this.getEurCountries().includes(name)) return CardsConfig.deliveryCostPhysicalCardEUR;
    return CardsConfig.deliveryCostPhysicalCardOther;
  }
}

/**
 * The fee for a new card if the company already has `count` cards. From the second card on, delivery is added, even for virtual
 * cards.
 */
export function feeOfCard(count: number | undefined, type: ECorporateCardType, country?: string | null): number {
  if (!count) return CardsConfig.setupCost;
  const cost = type === ECorporateCardType.PHYSICAL ? CardsConfig.physicalCardCost : CardsConfig.virtualCardCost;
  return cost + CartaUtils.getCardDeliveryFee(country);
}
