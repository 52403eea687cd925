/** Only "out of risk appetite" is shown as an error. */
const kinds: Readonly<Record<string, string>> = {
  HIGH: 'default',
  OUT_OF_RISK_APPETITE: 'error',
  MEDIUM: 'warning',
  LOW: 'success',
};

/** CSS classes of the badge with a company's risk level. */
export function getClassNameForRisk(risk?: string | null): string {
  return `br-badge capital br-badge-${kinds[risk ?? ''] ?? 'light'}`;
}
