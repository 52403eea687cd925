/*
 * Derives facts about the signed-in user from the auth slice through memoised selectors that build
 * on one another: slice to record, record to company or user type, and on to ids, names and flags.
 * A missing record passes down the chain as `undefined`, so lookups yield `undefined` and
 * comparisons yield false.
 */
import { createSelector } from '@ngrx/store';

import { getAuthData } from './auth.state';
import { EUserProfileType } from './user.profile';
import { UserRecord } from './user.record';

export const getRole = createSelector(getAuthData, ({ role }) => role);
/**
 * Goes by the role in the slice, so unlike `isAdminUser` it doesn't depend on a loaded record.
 */
export const hasOperatorRole = createSelector(getRole, (role) => UserRecord.isLumraAdmin(role));
export const getUserProfileData = createSelector(getAuthData, ({ profile }) => profile);
export const getCompany = createSelector(getUserProfileData, (record) => record?.company);
const getUserType = createSelector(getUserProfileData, (record) => record?.profile?.userType);
export const getCompanyId = createSelector(getCompany, (company) => company?.id);
export const getCompanyName = createSelector(getCompany, (company) => company?.companyName);
export const isCompanyKYBApproved = createSelector(getCompany, (company) => company?.isKYBDone);
export const isClientSuperAdmin = createSelector(getUserType, (type) => type === EUserProfileType.CLIENT_SUPER_ADMIN);
export const isClientSuperOrSubAdmin = createSelector(
  getUserType,
  (type) => type === EUserProfileType.CLIENT_SUPER_ADMIN || type === EUserProfileType.CLIENT_SUB_ADMIN,
);
export const isAdminUser = createSelector(getUserProfileData, (record) => UserRecord.isLumraAdmin(record?.accessType));
/** Only operators hold multi-factor codes, so only their layout shows the tracker. */
export const showMFA = isAdminUser;
