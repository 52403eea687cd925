/**
 * Turns a verification response into titled rows for display. Tables of small reader functions,
 * one per title, define which rows exist and how each value is found; the exported function picks
 * the table and the part of the record it reads, and a shared builder applies it. Null values
 * become a placeholder on the way, and results with several checks become lists of key and value.
 */
type Results = Record<string, unknown> | null;

interface TypedCheck {
  selected_type?: string[] | null;
  supported_types?: string[] | null;
}

interface Submitted {
  address?: TypedCheck & { full_address?: string | null };
  document?: TypedCheck & { country?: string | null };
  background_checks?: {
    dob?: string | null;
    name?: { first_name?: string | null; middle_name?: string | null; last_name?: string | null } | null;
  };
  aml_for_business?: { business_name?: string | null };
}

interface CheckResults {
  face?: unknown;
  document?: Results;
  address?: Results;
  background_checks?: unknown;
  aml_for_businesses?: unknown;
}

/** A response of the identity-verification service about a person or a business. */
export interface ShuftiRecord {
  country?: string | null;
  email?: string | null;
  reference?: string | null;
  verification_data?: Submitted | null;
  verification_result?: CheckResults | null;
}

export type ShuftiCheck = 'address' | 'document' | 'background_checks';

export interface ShuftiRow {
  title: string;
  /** A value, or a list with the result of each check. */
  data: unknown;
}

/**
 * Maps each row title to a function that picks its value from the source.
 */
type Rows<S> = Record<string, (source: S) => unknown>;

/**
 * The guards keep a missing section apart from missing types: without an address the type rows are
 * undefined, but an address without types gives "-NA-".
 */
const checks: Record<ShuftiCheck, Rows<Submitted>> = {
  address: {
    'Full Address': ({ address }) => address?.full_address,
    'Supported Types': ({ address }) => address && joinTypes(address.supported_types),
    'Selected Type': ({ address }) => address && joinTypes(address.selected_type),
  },
  document: {
    Country: ({ document }) => document?.country,
    'Supported Types': ({ document }) => document && joinTypes(document.supported_types),
    'Selected Type': ({ document }) => document && joinTypes(document.selected_type),
  },
  background_checks: {
    'Data of birth': (data) => data.background_checks?.dob,
    'First Name': (data) => data.background_checks?.name?.first_name,
    'Middle Name': (data) => data.background_checks?.name?.middle_name,
    'Last Name': (data) => data.background_checks?.name?.last_name,
  },
};

/**
 * Document and address results hold several checks and become lists; the other two are passed on
 * as single values.
 */
const overview: Rows<CheckResults> = {
  Documents: ({ document }) => entriesOf(document),
  Address: ({ address }) => entriesOf(address),
  Face: ({ face }) => face,
  'Background Checks': (result) => result.background_checks,
};

/**
 * Reads from the whole record, since its rows mix top-level fields with submitted data and
 * results.
 */
const business: Rows<ShuftiRecord> = {
  'Company Name': (record) => record.verification_data?.aml_for_business?.business_name,
  Country: ({ country }) => country,
  Email: ({ email }) => email,
  'Shufti ReferenceId': ({ reference }) => reference,
  'AML Status': (record) => record.verification_result?.aml_for_businesses,
};

const NONE = '-NA-';
/** Rows of lists, which stay empty if there is no record. */
const listTitles = ['Supported Types', 'Documents', 'Address'];

/** The rows of a business check, of one check of a person, or of the results of all checks. */
export function shuftiRows(record: ShuftiRecord | null | undefined, forAML = false, type?: ShuftiCheck): ShuftiRow[] {
  // A business check takes precedence, so the type is ignored here.
  if (forAML) return buildRows(record, business);
  // A single check shows the data that was submitted, while the overview shows the results.
  return type ? buildRows(record?.verification_data, checks[type]) : buildRows(record?.verification_result, overview);
}

function buildRows<S>(source: S | null | undefined, rows: Rows<S>): ShuftiRow[] {
  // Object.entries keeps the order in which these titles are written, so reordering a table
  // reorders the rows on screen.
  return Object.entries(rows).map(([title, read]) => {
    // The readers expect a source, so they are not called without one. For an address this gives
    // "-NA-", undefined and "-NA-".
    if (!source) return { title, data: listTitles.includes(title) ? undefined : NONE };
    return { title, data: replaceNull(read(source)) };
  });
}

function replaceNull(value: unknown): unknown {
  // Only null is replaced: 0, an empty string and undefined pass through unchanged.
  return value === null ? NONE : value;
}

function joinTypes(types: string[] | null | undefined): string {
  // Null or missing types give the placeholder, but an empty list gives an empty string.
  return types?.join(', ') ?? NONE;
}

function entriesOf(results: Results | undefined): { key: string; value: unknown }[] | undefined {
  if (!results) return undefined;
  // Turns { must_not_expire: null } into the key "must not expire" with the value "-NA-". Nulls
  // have to be replaced here too, since buildRows looks only at the list as a whole.
  return Object.entries(results).map(([key, value]) => ({ key: key.replaceAll('_', ' '), value: replaceNull(value) }));
}
