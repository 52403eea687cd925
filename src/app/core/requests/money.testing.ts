import { type Observable, firstValueFrom } from 'rxjs';

import type { MoneyKey, MoneyRequest } from './money.request';

/** Sends money requests in tests. */
// eslint-disable-next-line no-restricted-syntax -- nothing else runs them there
export const move = (<T>(request: MoneyRequest<T>) => firstValueFrom(request as unknown as Observable<T>)) as MoneyKey;
