/*
 * Turns one webhook call into a panel. The log arrives as a required input, and two computed
 * strings derive from it the request and response bodies that the template prints. Nothing is
 * fetched or stored here, so a different log only has to be passed in for the whole panel to
 * follow.
 */
import { Component, computed, input } from '@angular/core';

import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { parseJson } from '@app/core/helpers/parse.json';
import { BrioPanelComponent } from '@brio/panel.component';
import { type WebhookLog, webhookName } from './webhook';

const formatJson = (value: unknown) => JSON.stringify(value, null, 2);

/** A single call: what we sent, and what came back. */
@Component({
  selector: 'v-webhook-logs',
  imports: [BrioPanelComponent, FormatTimePipe],
  template: `
    @let log = selectedLog();
    <br-panel [heading]="webhookName(log.type)">
      <span panelStatus class="br-badge" [class]="log.isSuccessful ? 'br-badge-success' : 'br-badge-error'">{{
        log.isSuccessful ? 'Succeeded' : 'Failed'
      }}</span>
      <dl class="grid grid-cols-[auto_1fr] gap-x-8 gap-y-2">
        <dt class="text-ink-soft">Date</dt>
        <dd>{{ log.createdAt | formatTime: 'day' }}</dd>
        <dt class="text-ink-soft">Status code</dt>
        <dd>{{ log.responseStatusCode || 'No answer' }}</dd>
        <dt class="text-ink-soft">Time</dt>
        <dd>{{ log.responseTime }} ms</dd>
      </dl>
      <section>
        <h3 class="mb-2 font-bold">What we sent</h3>
        <pre class="overflow-x-auto rounded-lg bg-sunken p-4 text-sm" tabindex="0">{{ payload() }}</pre>
      </section>
      <section>
        <h3 class="mb-2 font-bold">What came back</h3>
        <pre class="overflow-x-auto rounded-lg bg-sunken p-4 text-sm" tabindex="0">{{ response() || '-' }}</pre>
      </section>
    </br-panel>
  `,
})
export class WebhookLogsComponent {
  readonly selectedLog = input.required<WebhookLog>();

  /**
   * Templates reach only members of the class, so the imported function is exposed as a field.
   */
  protected readonly webhookName = webhookName;
  protected readonly payload = computed(() => formatJson(this.selectedLog().payload));
  /**
   * Only an object or array is indented: {"a":1} becomes three lines, while a body that parses to
   * a bare number is shown as it came. The truthiness test comes first because typeof null is
   * 'object' too.
   */
  protected readonly response = computed(() => {
    const { responseBody } = this.selectedLog();
    const parsed = parseJson(responseBody);
    return parsed && typeof parsed === 'object' ? formatJson(parsed) : responseBody;
  });
}
