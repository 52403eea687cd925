export const Constants = {
  /** Generation and release date, padded so that versions sort correctly as text. */
  VERSION: 'v4.2023.12.01',
  VERSIONCHECKIMEOUT: 24 * 60 * 60 * 1000,
  LFX_CORRELATION_ID: 'lfx-correlation-id',
  PRICING_PLAN_CURRENCY: 'USD',
  PRICING_TRANSITORY_PLAN_ID: '6398c8a55891dda78fc5ccf9',
  MONTHS: ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'],
  AML_CHECK_TOOLTIP:
    "Found a positive match? Slide the switch to the right, turning it teal, to indicate 'Yes'. If not, just leave it as is, in its grey 'No' position",
} as const;
