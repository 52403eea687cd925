/** What operators can change in a client's record. `CorePermission` adds "WRITE_ALL" to each group. */
export const AdminPermissions = {
  ALL: ['WRITE_ALL'],
  WRITE_USER_DETAILS: ['WRITE_USER_DETAILS'],
  WRITE_COMPANY_DETAILS: ['WRITE_COMPANY_DETAILS'],
};
