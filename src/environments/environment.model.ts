/** What a deployment settles when the application is built. Addresses have no slash at their end. */
export interface Environment {
  production: boolean;
  analytics: { enabled: boolean; id: string };
  isSentryEnabled: boolean;
  apiUrl: string;
  apiUrls: Readonly<Record<BackEndArea, string>>;
  apiWebhookUrl: string;
  subscriptionsApiUrl: string;
  invoicesApiUrl: string;
  payByLinkApiUrl: string;
  caseManagementUrl: string;
  otcDealsLink: string;
  onboardingApiUrl: string;
  WEB_SOCKET_URL: string;
  /** Milliseconds that the back end's gateway lets a request run. What was not done by then never will be. */
  LONGEST_REQUEST: number;
  RECAPTCHA_SITE_KEY: string;
  REDIRECT_URL: string;
  ASSET_URL: string;
  /** Where the platform's own papers lie. */
  FILE_HOST: string;
  /** The office in the United Kingdom to which virtual cards are delivered. */
  CARD_OFFICE: { addressLine1: string; city: string; zipcode: string };
  /** What stands before the code of a payment link, with a slash at its end. */
  PAYMENT_PAGE_URL: string;
  /** Where the public company register keeps its documents, without a scheme. */
  REGISTER_DOCUMENTS_HOST: string;
  /** The public web site. */
  WEBSITE_URL: string;
  /** The help centre, and where a client books a call with the support team. */
  HELP_URL: string;
  MEETING_URL: string;
  /** The script of the identity vendor's camera. */
  CAPTURE_URL: string;
  /** Pages of the product's public site. */
  sites: { exchange: string; cards: string };
  /** Forms of outside services: to name a business that might join, and to sign up for what is to come. */
  forms: {
    referral: string;
    earlyAccess: Readonly<Record<'zar' | 'kes' | 'pbl' | 'mobile-app' | 'lumra-connect', string>>;
  };
  /** Whom operators' e-mails come from. */
  mailboxes: { platform: string; accounts: string; compliance: string };
  IS_MOBILE_APP: boolean;
  slug: string;
  ENCRYPT_TRAFFIC: boolean;
  ENCRYPT_TRAFFIC_KEY: string;
  /** Keeps the session over a reload of the page. Only the sandbox does. */
  keepSession: boolean;
  /** Outside services. One without its key is never loaded. */
  keys: {
    sentryDsn: string;
    tagManager: string;
    intercom: string;
    mparticle: string;
    openReplay: string;
    openReplayIngest: string;
    openReplayScript: string;
    impact: string;
    seonAgent: string;
    /** Where that agent sends what it finds. */
    seonHost: string;
    hCaptcha: string;
    hubspotPortal: string;
    hubspotForm: string;
  };
}

type BackEndArea =
  | 'users'
  | 'referrals'
  | 'fx'
  | 'wallets'
  | 'walletsv2'
  | 'currencies'
  | 'compliance'
  | 'marketplace'
  | 'globalAccounts'
  | 'paymentMethods'
  | 'cards';
