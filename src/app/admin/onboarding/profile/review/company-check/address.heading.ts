/** Turns "COMPANY_ADDRESS" into "company address". */
export function addressHeading(type?: string | null): string {
  return (type ?? '').replaceAll('_', ' ').toLowerCase();
}
