import { ECorporateCardType } from './lumra.cards';

/** The price list of the cards, in the currency of the plans. */
export const CardsConfig = {
  lastUpdated: 'April 2023',
  physicalCardCost: 10,
  virtualCardCost: 0,
  virtualCardCount: 'Unlimited',
  deliveryCostPhysicalCardUK: 0,
  deliveryCostPhysicalCardEUR: 7.5,
  deliveryCostPhysicalCardOther: 8.5,
  deliveryCostVirtualCard: 0,
  /** For the first card of a company. */
  setupCost: 20,
  chargeback: 15,
  atmFee: 2.5,
} as const;

/** What depends on the country of a company or of a card's user. Names are compared as they stand, whatever their case. */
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

/** What a new card costs a company that has so many already. Delivery counts for virtual cards too. */
export function feeOfCard(count: number | undefined, type: ECorporateCardType, country?: string | null): number {
  if (!count) return CardsConfig.setupCost;
  const cost = type === ECorporateCardType.PHYSICAL ? CardsConfig.physicalCardCost : CardsConfig.virtualCardCost;
  return cost + CartaUtils.getCardDeliveryFee(country);
}
