/** What an operator may change of a client's record. Callers join `ALL` with the group they test. */
export const AdminPermissions = {
  ALL: ['WRITE_ALL'],
  WRITE_USER_DETAILS: ['WRITE_USER_DETAILS'],
  WRITE_COMPANY_DETAILS: ['WRITE_COMPANY_DETAILS'],
};
