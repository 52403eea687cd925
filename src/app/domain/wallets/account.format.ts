import type { EntityType } from './recipient';

interface FieldRule {
  name: string;
  /** Usually a regular expression. */
  validation?: unknown;
}

/** The numbers that identify an account, as required by the back end. */
export interface AccountRules {
  bankNumbers: FieldRule[];
  routingCodes: FieldRule[];
}

/** A way to identify an account, such as by IBAN and Swift code. */
export interface AccountFormat {
  id: number | string;
  entityType: EntityType;
  rules: AccountRules;
}
