/** Questions of the final risk assessment, also used as keys when the answers are shown. */
export const BENEFICIAL_OWNERS_RISK =
  "Have all beneficial owners been identified and been subject to satisfactory identity checks as not to raise the entity's risk profile?";
export const ENTITY_ADDRESS_VERIFIED_RISK = 'Has the entity’s address been identified and verified?';
export const MONEY_LAUNDERING_RISK =
  'Do you have any suspicions that the entity will launder money / finance terrorism?';
export const AML_CHECKS_RISK = 'Has client pass all manual background checks (AML verification) successfully?';
