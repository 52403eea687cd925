/*
 * Embeds a marketing contact form into a panel once the panel has been rendered. A missing portal
 * key, a script that fails to load and an error while creating the form all end in the same place:
 * the `failed` signal, which shows the error state below the form's container.
 */
import { Component, afterNextRender, signal } from '@angular/core';

import { addScript } from '@app/core/analytics/add.script';
import { OpenReplayTracker } from '@app/core/analytics/open.replay.tracker';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioStateComponent } from '@brio/state.component';
import { environment } from '@env';

declare global {
  interface Window {
    hbspt?: { forms: { create(form: Record<string, string>): void } };
  }
}

/** The marketing service's contact form, for visitors whose email domain can't register. */
@Component({
  selector: 'v-hubspot-support',
  imports: [BrioPanelComponent, BrioStateComponent],
  template: `
    <br-panel heading="Contact us">
      <div id="hubspotForm"></div>
      @if (failed()) {
        <br-state
          kind="failed"
          heading="The contact form did not load"
          text="Please try again later, or register with an email address of your company."
        />
      }
    </br-panel>
  `,
})
export class HubspotSupportComponent {
  protected readonly failed = signal(false);

  constructor() {
    // The form is created in #hubspotForm, so that element must be in the document first. Tracking
    // starts without waiting for the form.
    afterNextRender(() => {
      this.createForm().catch(() => this.failed.set(true));
      OpenReplayTracker.track();
    });
  }

  private async createForm(): Promise<void> {
    const { hubspotPortal: portalId, hubspotForm: formId } = environment.keys;
    if (!portalId) throw new Error('The contact form is not configured.');
    // When the global already exists, as after an earlier visit to the page, the script is not
    // added again.
    if (!window.hbspt) await loadForms();
    window.hbspt!.forms.create({ region: 'na1', portalId, formId, target: '#hubspotForm' });
  }
}

function loadForms(): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const script = addScript('https://js.hsforms.net/forms/embed/v2.js');
    script.onload = resolve;
    script.onerror = reject;
  });
}
