/** A column of the client list, and whether it's shown. */
export interface TableColumn {
  label: string;
  selected: boolean;
}

const STORAGE_KEY = 'ACC_TABLE_FIELDS';

/** The columns that can be hidden. "Client ID" and "Company Name" are always shown. */
export const optionalColumns = [
  ...['Email', 'Country', 'AM Status', 'CM Status', 'Status'],
  ...['Registered On', 'Onboarded Date', 'Last Updated'],
].map((label): TableColumn => ({ label, selected: true }));

/** Returns the columns chosen in this browser, if readable. Columns added since then are shown. */
export function loadColumns(): TableColumn[] | undefined {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(STORAGE_KEY) ?? '');
    if (!Array.isArray(stored)) return undefined;
    const hidden = stored.filter((column) => column?.selected === false).map(({ label }) => label);
    return optionalColumns.map((column) => ({ ...column, selected: !hidden.includes(column.label) }));
  } catch {
    return undefined;
  }
}

export function saveColumns(columns: readonly TableColumn[]): void {
  localStorage.setItem(STORAGE_KEY, JSON.stringify(columns));
}
