import { deployment } from './deployment';
import type { Environment } from './environment.model';

/** The build inside the phone's application, which brings plans, bills and updates itself. */
export const environment: Environment = { ...deployment, IS_MOBILE_APP: true };
