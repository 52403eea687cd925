/*
 * Reads and saves the platform settings through one endpoint, and turns each response into a
 * promise that rejects if the request fails. Nothing is cached here, so each call sends a new
 * request.
 */
import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '@env';
import { backEndClient } from '@app/core/requests/back.end.client';
import { operatorEndpoints } from '@app/core/requests/operator.endpoints';

/** Platform-wide settings. Fields that this page doesn't know are sent back as received. */
export interface PlatformSettings {
  /** In seconds, like `idleTimeoutAdmin`. */
  idleTimeoutClient: number;
  idleTimeoutAdmin: number;
  isNewFxEnabled?: boolean;
}

interface SettingsResponse {
  setting: PlatformSettings;
}

@Service()
export class SettingsService {
  private readonly api = backEndClient(environment.apiUrl);

  details(): Promise<SettingsResponse> {
    return firstValueFrom(this.api.one<SettingsResponse>(operatorEndpoints.settings, 'setting'));
  }

  /**
   * Takes the whole settings object rather than the changed fields, so callers should start from
   * what `details` returned.
   */
  update(settings: PlatformSettings): Promise<SettingsResponse> {
    return firstValueFrom(this.api.put<SettingsResponse>(operatorEndpoints.settings, settings));
  }
}
