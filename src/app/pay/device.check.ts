/*
 * Finds out whether a payment from this device should be stopped. The browser's agent gives a
 * session, the session is exchanged for a device hash, and the hash goes with the amount into the
 * check whose state decides. A missing session ends the chain at once, while a failed request is
 * shown as a notice and yields undefined, so callers get an answer rather than an exception.
 */
import { Service, inject } from '@angular/core';

import { environment } from '@env';
import { ToasterService } from '@app/core/notices/toaster.service';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { PayByLinkV4Service, SEONTransactionState } from '@app/domain/payment-links/pay-by-link.v4.service';
import { readAmount } from '@app/core/format/amount';

interface DeviceAgent {
  config(options: object): void;
  getBase64Session(callback: (session?: string | null) => void): void;
}

declare global {
  interface Window {
    /** The fraud-prevention agent, unless the browser blocks it. */
    seon?: DeviceAgent;
  }
}

/** Checks the payer's device for fraud. Without a decision, nobody is blocked. */
@Service()
export class DeviceCheck {
  private readonly links = inject(PayByLinkV4Service);
  private readonly toaster = inject(ToasterService);

  async isBlocked(amount: number | string): Promise<boolean> {
    const session = await this.session();
    if (!session) return false;
    // If this request fails, deviceId is undefined and the check below still goes ahead with the
    // amount.
    const deviceId = await this.resultOrNotice(async () => {
      const { deviceFingerprint } = await this.links.getDeviceFingerprint(session);
      return deviceFingerprint.device_hash;
    });
    const state = await this.resultOrNotice(async () => {
      // Cuts off the decimals instead of rounding: an amount read as 3975.99 is checked as 3975.
      const payment = { transactionAmount: Math.trunc(readAmount(amount)), deviceId };
      return (await this.links.checkFraud(payment)).state;
    });
    // Any state but APPROVE blocks, including one that isn't known here, while the undefined of a
    // failed request doesn't.
    return !!state && state !== SEONTransactionState.APPROVE;
  }

  private async session(): Promise<string | null | undefined> {
    const agent = window.seon;
    if (!agent) return undefined;
    try {
      agent.config({
        host: environment.keys.seonHost,
        session_id: crypto.randomUUID(),
        audio_fingerprint: true,
        canvas_fingerprint: true,
        webgl_fingerprint: true,
        max_proxy_delay: 1000,
        onSuccess: (message: unknown) => console.info(message),
        onError: (message: unknown) => console.error(message),
      });
      const session = await new Promise<string | null | undefined>((resolve) => agent.getBase64Session(resolve));
      if (!session) console.error('Failed to retrieve session data.');
      return session;
    } catch (failure) {
      console.error(failure);
      return undefined;
    }
  }

  private async resultOrNotice<T>(request: () => Promise<T>): Promise<T | undefined> {
    try {
      return await request();
    } catch (failure) {
      this.toaster.error(messageOf(failure, GENERIC_ERROR));
      return undefined;
    }
  }
}
