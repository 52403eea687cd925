/** Only what is out of the risk appetite is an error. */
const kinds: Readonly<Record<string, string>> = {
  HIGH: 'default',
  OUT_OF_RISK_APPETITE: 'error',
  MEDIUM: 'warning',
  LOW: 'success',
};

/** The classes of the badge that shows a company's risk level. */
export function getClassNameForRisk(risk?: string | null): string {
  return `br-badge capital br-badge-${kinds[risk ?? ''] ?? 'light'}`;
}
