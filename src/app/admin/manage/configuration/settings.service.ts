import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '@env';
import { backEndClient } from '@app/core/requests/back.end.client';
import { operatorEndpoints } from '@app/core/requests/operator.endpoints';

/** What holds for the whole platform. What the page does not know goes back as it came. */
export interface PlatformSettings {
  /** In seconds, as the next one. */
  idleTimeoutClient: number;
  idleTimeoutAdmin: number;
  isNewFxEnabled?: boolean;
}

interface SettingsAnswer {
  setting: PlatformSettings;
}

@Service()
export class SettingsService {
  private readonly api = backEndClient(environment.apiUrl);

  details(): Promise<SettingsAnswer> {
    return firstValueFrom(this.api.one<SettingsAnswer>(operatorEndpoints.settings, 'setting'));
  }

  update(record: PlatformSettings): Promise<SettingsAnswer> {
    return firstValueFrom(this.api.put<SettingsAnswer>(operatorEndpoints.settings, record));
  }
}
