/** Where operators find a company; nowhere without its reference. */
export function clientPage(reference?: string, isNew = false): string[] | null {
  return reference ? [isNew ? '/admin/v2/users/business' : '/admin/users/business', reference] : null;
}
