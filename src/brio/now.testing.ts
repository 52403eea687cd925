import { setClock } from './now';

/** Our clock is the browser's again, to the millisecond: other tests go on with it. With fake timers, which it sets. */
export function resetClock(): void {
  vi.setSystemTime(0);
  setClock(new Date(0).toUTCString(), -1000);
}
