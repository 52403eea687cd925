/*
 * Reads and edits a company's webhook settings and searches its call log, through one client bound
 * to the webhook address. The requests are wrapped in defer, so the path and the authorisation
 * header are built from the session on subscription, not when the method is called.
 */
import { Service, inject } from '@angular/core';
import { Observable, defer, map } from 'rxjs';

import { type PageRows, normaliseList } from '@app/core/requests/responses';
import { backEndClient, withCode } from '@app/core/requests/back.end.client';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { environment } from '@env';
import type { WebhookLog, WebhookLogSearch, WebhookSetting, WebhookType } from './webhook';

/** Client for the webhook back end, which accepts no headers other than those set here. */
@Service()
export class WebhookService {
  private readonly api = backEndClient(environment.apiWebhookUrl);
  private readonly session = inject(AuthenticatorService);

  /**
   * A null or missing url becomes an empty string, so callers get the string that WebhookSetting
   * declares.
   */
  getWebhookSettings(): Observable<WebhookSetting[]> {
    return defer(() =>
      this.api.rows<WebhookSetting>(
        endpoint(agreedEndpoints.webhooks.settings, this.pathParams()),
        {},
        this.authHeader(),
      ),
    ).pipe(map((settings) => settings.map((setting) => ({ ...setting, url: setting.url ?? '' }))));
  }

  /**
   * The type selects the setting in the path, and the setting itself is the body. What withCode
   * returns is spread last, so it would win over an equal key.
   */
  editWebhookSetting(type: WebhookType, payload: WebhookSetting, otp?: string): Observable<unknown> {
    return defer(() =>
      this.api.patch(endpoint(agreedEndpoints.webhooks.setting, { ...this.pathParams(), type }), payload, {
        ...this.authHeader(),
        ...withCode(otp),
      }),
    );
  }

  getWebhookInfo(payload: WebhookLogSearch): Observable<{ data: PageRows<WebhookLog>; totalCount: number }> {
    return defer(() =>
      this.api.post<{ data: PageRows<WebhookLog>; totalCount: number }>(
        endpoint(agreedEndpoints.webhooks.log, this.pathParams()),
        payload,
        this.authHeader(),
      ),
    ).pipe(map((response) => normaliseList(response, 'data')));
  }

  /**
   * Needs a signed-in user with a profile and a company. Inside defer, an exception from here
   * reaches the subscriber as an error.
   */
  private pathParams() {
    return { companyId: this.session.user!.profile!.company!.id };
  }

  private authHeader() {
    return { Authorization: `Bearer ${this.session.getToken()}` };
  }
}
