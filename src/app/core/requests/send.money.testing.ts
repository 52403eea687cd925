import { type Observable, firstValueFrom } from 'rxjs';

import type { MoneyKey, MoneyRequest } from './money.request';

const send = <T>(request: MoneyRequest<T>) => firstValueFrom(request as unknown as Observable<T>);

/** Sends money requests in tests. */
// eslint-disable-next-line no-restricted-syntax -- nothing else runs them there
export const sendMoney = send as MoneyKey;
