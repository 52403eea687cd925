import { deployment } from './deployment';
import type { Environment } from './environment.model';

/** The build for the phone app, which handles plans, billing and updates itself. */
export const environment: Environment = { ...deployment, IS_MOBILE_APP: true };
