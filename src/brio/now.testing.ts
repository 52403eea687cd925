import { setClock } from './now';

/** Sets our clock back to the browser's, since later tests share it. For tests with fake timers. */
export const resetClock = () => setClock(new Date().toISOString(), -1000);
