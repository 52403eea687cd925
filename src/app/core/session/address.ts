/**
 * Describes postal addresses whose fields are all optional, and finds the field that holds the
 * town. A `city` that is missing or only spaces counts as absent, so `{ city: ' ', addressLine2:
 * 'Leeds' }` gives `addressLine2`, as does no address at all.
 */
export enum EAddressType {
  COMPANY_ADDRESS = 'COMPANY_ADDRESS',
  OPERATING_ADDRESS = 'OPERATING_ADDRESS',
  DELIVERY_ADDRESS = 'DELIVERY_ADDRESS',
  REPLACEMENT_ADDRESS = 'REPLACEMENT_ADDRESS',
  RENEWAL_ADDRESS = 'RENEWAL_ADDRESS',
  TEMPORARY_ADDRESS = 'TEMPORARY_ADDRESS',
  PIN_DELIVERY_ADDRESS = 'PIN_DELIVERY_ADDRESS',
  HOME_ADDRESS = 'HOME_ADDRESS',
  OTHER_ADDRESS = 'OTHER_ADDRESS',
}

export interface Address {
  addressLine1?: string;
  addressLine2?: string;
  zipcode?: string;
  country?: string;
  city?: string;
  state?: string;
  type?: EAddressType;
  addressType?: EAddressType;
}

/** The field that contains the town. In some addresses, it's the second line. */
export const townFieldOf = (address?: Address): 'city' | 'addressLine2' =>
  address?.city?.trim() ? 'city' : 'addressLine2';
