interface Named {
  fullName?: string | null;
  firstName?: string | null;
  lastName?: string | null;
}

/** Some records contain the full name, others its parts. */
export const fullNameOf = ({ fullName, firstName, lastName }: Named = {}): string =>
  fullName || [firstName, lastName].filter(Boolean).join(' ');
