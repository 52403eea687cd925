import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '@env';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedOperatorEndpoints } from '@app/core/requests/operator.endpoints';

/** Back-end jobs that operators can start. */
@Service()
export class LambdaService {
  private readonly api = backEndClient(environment.apiUrl);

  executeReconciliationLambda(): Promise<unknown> {
    return firstValueFrom(this.api.post(agreedOperatorEndpoints.reconciliation.run, null));
  }
}
