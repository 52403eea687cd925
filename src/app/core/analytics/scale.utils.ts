export interface AffiliateConversion {
  orderId: string;
  clickid: string;
  customerId: string;
  /** SHA-1 hash of the company's email address, in hexadecimal. */
  customerEmail: string;
}

declare global {
  interface Window {
    ire?: (...command: unknown[]) => void;
  }
}

/** Reports conversions to the page's affiliate tracker, and throws if there is none. */
export class ScaleUtils {
  static signUp(conversion: AffiliateConversion): void {
    report(28940, conversion);
  }

  static onboarding(conversion: AffiliateConversion): void {
    report(28941, conversion);
  }

  static firstOrder(conversion: AffiliateConversion): void {
    report(28942, conversion);
  }
}

function report(actionTracker: number, conversion: AffiliateConversion): void {
  window.ire!('trackConversion', actionTracker, conversion, { verifySiteDefinitionMatch: true });
}
