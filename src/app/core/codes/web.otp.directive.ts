import { DestroyRef, Directive, inject } from '@angular/core';

import { VerifyComponent } from './verify.component';

/** Reads the code from an incoming text message and submits it, if the browser supports this. */
@Directive({ selector: 'v-verify[autoWebOtp]' })
export class WebOtpDirective {
  private readonly verify = inject(VerifyComponent);

  constructor() {
    const request = new AbortController();
    inject(DestroyRef).onDestroy(() => request.abort('NA'));
    // Not an error: the user types the code instead.
    this.receive(request.signal).catch(console.debug);
  }

  private async receive(signal: AbortSignal): Promise<void> {
    if (!('OTPCredential' in window)) return;
    const request = { otp: { transport: ['sms'] }, signal } as CredentialRequestOptions;
    const message = (await navigator.credentials.get(request)) as (Credential & { code?: string }) | null;
    if (!message?.code) return;
    this.verify.form.setValue({ otp: message.code });
    await this.verify.onSubmit();
  }
}
