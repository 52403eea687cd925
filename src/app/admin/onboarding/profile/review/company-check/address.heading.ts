/** "COMPANY_ADDRESS" as "company address". */
export function addressHeading(type?: string | null): string {
  return (type ?? '').replaceAll('_', ' ').toLowerCase();
}
