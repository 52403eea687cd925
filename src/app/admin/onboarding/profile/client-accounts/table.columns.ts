/** One column of the client list, and whether it shows. */
export interface TableColumn {
  label: string;
  selected: boolean;
}

const KEY = 'ACC_TABLE_FIELDS';

/** Those that can be left out. "Client ID" and "Company Name" always show. */
export const offeredColumns = [
  ...['Email', 'Country', 'AM Status', 'CM Status', 'Status'],
  ...['Registered On', 'Onboarded Date', 'Last Updated'],
].map((label): TableColumn => ({ label, selected: true }));

/**
 * The choice that this browser keeps; nothing where there is none that can be read. What was hidden stays hidden: a column
 * that is new since shows.
 */
export function storedColumns(): TableColumn[] | undefined {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(KEY) ?? '');
    if (!Array.isArray(stored)) return undefined;
    const hidden = stored.filter((column) => column?.selected === false).map(({ label }) => label);
    return offeredColumns.map((column) => ({ ...column, selected: !hidden.includes(column.label) }));
  } catch {
    return undefined;
  }
}

export function storeColumns(columns: readonly TableColumn[]): void {
  localStorage.setItem(KEY, JSON.stringify(columns));
}
