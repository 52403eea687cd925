/*
 * Compares the domain of the given address with a list loaded from the server and shows a warning
 * when it is on it. Parents read `blocked` through a template reference to disable their button.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, of } from 'rxjs';

import { RegistrationService } from '@app/domain/people/registration.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { PanelService } from '@brio/panel.service';
import { lazy } from '@brio/lazy';

/** Warns that an email domain can't register, and offers a way to ask. The form can't be submitted while `blocked`. */
@Component({
  selector: 'app-blocked-domain',
  imports: [BrioBannerComponent],
  host: { class: 'block empty:hidden' },
  template: `
    @if (blocked()) {
      <br-banner
        kind="warning"
        text="This email provider is not accepted. Please use your company’s address."
        action="Contact us"
        (onAction)="showBlacklistDomainForm()"
      />
    }
  `,
})
export class BlockedDomainComponent {
  readonly address = input.required<string>();

  private readonly panels = inject(PanelService);
  /**
   * The list is empty until it has loaded, and stays empty if loading fails, so no address is
   * blocked then.
   */
  private readonly blockedDomains = toSignal(
    inject(RegistrationService)
      .getBlacklistedDomains()
      .pipe(catchError(() => of([]))),
    { initialValue: [] },
  );

  /** Keeps its value while the address has no domain. */
  readonly blocked = linkedSignal<{ domain?: string; blockedDomains: string[] }, boolean>({
    source: computed(() => ({
      domain: this.address().split('@')[1]?.toLowerCase(),
      blockedDomains: this.blockedDomains(),
    })),
    computation: ({ domain, blockedDomains }, previous) =>
      domain === undefined ? !!previous?.value : blockedDomains.includes(domain),
  }).asReadonly();

  protected showBlacklistDomainForm(): void {
    // The form's code is only loaded when someone asks for it.
    this.panels.open(() => lazy(import('./hubspot-support.component')).then((m) => m.HubspotSupportComponent), {
      size: 'md',
    });
  }
}
