import type { EntityType } from './recipient';

interface FieldRule {
  name: string;
  /** A regular expression, as a rule. */
  validation?: unknown;
}

/** Which numbers identify an account, as the back end asks for them. */
export interface AccountRules {
  bankNumbers: FieldRule[];
  routingCodes: FieldRule[];
}

/** A way to name an account, such as by IBAN and Swift. */
export interface AccountFormat {
  id: number | string;
  entityType: EntityType;
  rules: AccountRules;
}
