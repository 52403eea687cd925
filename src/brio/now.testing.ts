import { setClock } from './now';

/** Our clock is the browser's again, since other tests go on with it. For a test with fake timers. */
export const resetClock = () => setClock(new Date().toISOString(), -1000);
