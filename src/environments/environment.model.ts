/** Settings that a deployment fixes at build time. URLs have no trailing slash, unless stated otherwise. */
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
  /** How long the back end's gateway lets a request run, in milliseconds. Whatever isn't done by then never will be. */
  LONGEST_REQUEST: number;
  RECAPTCHA_SITE_KEY: string;
  REDIRECT_URL: string;
  ASSET_URL: string;
  /** Where the platform's own documents are stored. */
  FILE_HOST: string;
  /** The office in the United Kingdom that virtual cards are delivered to. */
  CARD_OFFICE: { addressLine1: string; city: string; zipcode: string };
  /** URL of a payment link without its code, with a trailing slash. */
  PAYMENT_PAGE_URL: string;
  /** Host of the documents in the public company register, without a scheme. */
  REGISTER_DOCUMENTS_HOST: string;
  WEBSITE_URL: string;
  /** The help centre, and the page where clients book a call with us. */
  HELP_URL: string;
  MEETING_URL: string;
  /** Script of the identity vendor's camera. */
  CAPTURE_URL: string;
  /** Pages of the public website. */
  sites: { exchange: string; cards: string };
  /** External forms: for referring a business, and for signing up for early access. */
  forms: {
    referral: string;
    earlyAccess: Readonly<Record<'zar' | 'kes' | 'pbl' | 'mobile-app' | 'lumra-connect', string>>;
  };
  /** Email addresses that operators write from, also shown to clients as contacts. */
  mailboxes: { platform: string; accounts: string; compliance: string };
  IS_MOBILE_APP: boolean;
  slug: string;
  ENCRYPT_TRAFFIC: boolean;
  ENCRYPT_TRAFFIC_KEY: string;
  /** Whether the session survives a reload of the page. Only the sandbox allows this. */
  keepSession: boolean;
  /** Keys of external services. A service without its key isn't loaded. */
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
    /** Where this agent sends its findings. */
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
