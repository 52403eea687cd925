import { environment } from '@env';

export const imgURI = `${environment.ASSET_URL}/onboarding-v4`;

/** Products that a new client can choose. `title` is also the key of the choice. */
export const products = [
  {
    imgSrc: `${imgURI}/Collect.svg`,
    imgAlt: 'collect-logo',
    title: 'Collect',
    body: 'Receive money into local or global accounts across multiple currencies',
  },
  {
    imgSrc: `${imgURI}/Convert.svg`,
    imgAlt: 'convert-logo',
    title: 'Convert',
    body: 'Exchange global currencies at market&#8209;beating rates',
  },
  {
    imgSrc: `${imgURI}/Pay.svg`,
    imgAlt: 'pay-logo',
    title: 'Pay',
    body: 'Make local and global payouts, wallet to wallet transfers and card payments',
  },
  {
    imgSrc: `${imgURI}/Hold.svg`,
    imgAlt: 'hold-logo',
    title: 'Hold',
    body: 'Hold global currencies in multi&#8209;currency wallets',
  },
  {
    imgSrc: `${imgURI}/API.svg`,
    imgAlt: 'api-logo',
    title: 'API',
    body: 'Embed payments in your process',
  },
];

/** Options for how the client heard of the platform. */
export const originSourceOptions = [
  'Television',
  'Radio',
  'Social Media (LinkedIn, Twitter, Facebook etc.)',
  'Search Engine (Google, Bing etc.)',
  'Recommended by Friend or Colleague',
  'Event',
  'Webinar',
  'Newsletter',
  'Blog',
  'Online Video',
  'Podcast',
  "Another Company's Website",
  'Other',
];

/** Not used by any page yet. */
export const unitedKingdomCountries = ['England', 'Scotland', 'Wales', 'Northern Ireland'];

/** Fields that a shareholder's record needs to be complete. Dotted names are fields of the address. */
export const requiredIndividualShareholderFields = [
  'firstName',
  'lastName',
  'email',
  'nationality',
  'dateOfBirth',
  'percentOwnershipInCompany',
  'ownerType',
  'countryCode',
  'telephone',
  'address.addressLine1',
  'address.city',
  'address.country',
  'address.zipcode',
];
export const requiredCorporateShareholderFields = [
  'ownerType',
  'businessEntityType',
  'businessName',
  'businessRegistrationNumber',
  'ownershipTopology',
  'nationality',
  'email',
  'percentOwnershipInCompany',
];

/** A rejection for this reason also turns the applicant into an individual. */
export const individualProfileRejectReason = 'Individual profile';

/** Maps retired answers about the monthly volume to the current ones. */
export const legacyToNewMTVAnswerMap = new Map([
  ['$0 - $9.9K', '$0 to $49.9k'],
  ['$10K - $24.9K', '$0 to $49.9k'],
  ['$25K - $49.9K', '$0 to $49.9k'],
  ['$50K - $99.9K', '$50K to $499.9K'],
  ['$100K - $250K', '$50K to $499.9K'],
  ['$250K - $500K', '$50K to $499.9K'],
  ['$500K - $1M', 'More than $500K'],
  ['More than $1M', 'More than $500K'],
  ['$50 - $499.9K', '$50K to $499.9K'],
]);
