/*
 * Turns the root state into the values that pages display. Plain functions pick a slice, and
 * memoised selectors derive facts from it, often through other selectors or several slices at
 * once. A result is recomputed only when one of its inputs changes by reference, so filtered or
 * mapped arrays stay the same object until then. Data that may not have loaded yet is read with
 * optional chaining and, for some lists, an empty fallback.
 */
import { createSelector } from '@ngrx/store';

import { EUserProfileType } from '@app/core/session/user.profile';
import { UserRecord } from '@app/core/session/user.record';
import { EBusinessEntityType } from '@app/domain/onboarding/business.entity.type';
import { EDocumentCategoriesV4 } from '@app/domain/documents/document.category';
import { isSameId } from '@app/core/lists/by.id';
import type { OnboardingDocument } from '@app/domain/documents/document';
import type { AppState } from './index.state';
import { getOnboardingV4 } from '@app/domain/onboarding/onboarding.v4.state';

const config = (state: AppState) => state.config;
const common = (state: AppState) => state.common;
const admin = (state: AppState) => state.admin;

// The session
export const getAuthData = (state: AppState) => state.auth;
/**
 * The record is missing while nobody is signed in, so the selectors built on it must allow for
 * `undefined`.
 */
export const getUserProfileData = createSelector(getAuthData, ({ profile }) => profile);
const getCompany = createSelector(getUserProfileData, (record) => record?.company);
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
/** Operators hold multi-factor codes, and only their frame tracks them. */
export const showMFA = isAdminUser;

// Referrals: the link to copy, and its form for the share buttons of social media
export const getReferralRawLink = createSelector(getCompany, (company) =>
  company?.referralCode ? `${location.origin}/auth/register?referral=${encodeURIComponent(company.referralCode)}` : '',
);
/**
 * Encodes the whole link, since it becomes a parameter of another URL. The code in it is thus
 * encoded twice: `A B` is `A%20B` in the raw link and `A%2520B` here.
 */
export const getReferralMediaLink = createSelector(getReferralRawLink, encodeURIComponent);

// Currencies
export const getCurrencyData = createSelector(config, ({ currencies }) => currencies);
export const getUsdCurrency = createSelector(getCurrencyData, (currencies) =>
  currencies.find(({ currencyName }) => currencyName === 'USD'),
);
/** The client's usual pair, else the first pair that can be converted. */
export const getFavouriteCurrencies = createSelector(getCurrencyData, getUserProfileData, (currencies, record) => {
  // Without saved defaults both ids are `undefined`, match no currency and leave the choice to the
  // fallbacks.
  const { currencyFromId, currencyToId } = record?.profileSettings?.defaultCurrencies ?? {};
  const from = currencies.find(({ id }) => id === currencyFromId) ?? currencies.find((one) => one.isPayinEnabled);
  // Leaving out the first currency keeps it from being paired with itself. With currencies 1, 2
  // and 3, payout enabled for 2 and 3, and 2 saved on both sides, `from` is 2, the others are 1
  // and 3, and `to` becomes 3.
  const others = currencies.filter(({ id }) => id !== from?.id);
  const to = others.find(({ id }) => id === currencyToId) ?? others.find((one) => one.isPayoutEnabled);
  // Gives a full pair or nothing, so callers never get just one side.
  return from && to ? [from, to] : undefined;
});
export const getCardsAvailableCurrencies = createSelector(getCurrencyData, (currencies) =>
  currencies.filter(({ isCardSupported }) => isCardSupported),
);

/** Pairs of name and two-letter code. */
export const getCountries = createSelector(config, ({ countries }) => countries);

// The interface
export const getUIVersion = createSelector(config, ({ showNewUI }) => showNewUI);
export const getUITheme = createSelector(config, ({ theme }) => theme);
export const isSidebarCollapsed = createSelector(config, (state) => state.isSidebarCollapsed);
export const showLayout = createSelector(common, (state) => state.showLayout);
export const showCompanyProfile = createSelector(common, ({ isCompanyProfileOpen }) => isCompanyProfileOpen);
export const getUnreadNotificationCount = createSelector(common, (state) => state.unreadNotificationCount);

// Operators
export const getAdminWalletsData = createSelector(admin, ({ wallets }) => wallets);
export const getAdminUsers = createSelector(admin, ({ adminUsers }) => adminUsers);
export const getApplicantData = createSelector(admin, ({ applicantV4 }) => applicantV4);
/**
 * The memoised fallback keeps the same empty array between reads while the applicant is unchanged.
 */
export const getApplicantProgress = createSelector(getApplicantData, (applicant) => applicant?.progress ?? []);
/** The loaded questions, each with what the applicant has answered. */
export const getApplicantQuestionAnswers = createSelector(getOnboardingV4, getApplicantData, (onboarding, applicant) =>
  (onboarding?.onboardingQuestions ?? []).map((question) => ({
    ...question,
    answer: applicant?.riskAssessment?.find(({ questionId }) => isSameId(questionId, question.id))?.answer,
  })),
);
export const getApplicantSelectedProducts = createSelector(
  getApplicantData,
  (applicant) => applicant?.selectedProducts ?? [],
);
/**
 * False as well while no applicant is loaded.
 */
export const isApplicantSoleTrader = createSelector(
  getApplicantData,
  (applicant) => applicant?.company?.['type'] === EBusinessEntityType.INDIVIDUAL_BUSINESS,
);

// Documents of the applicant under review. What has not been handed in is not approved.
const documents = createSelector(config, ({ documentsV4 }) => documentsV4 ?? []);
/**
 * Builds a selector that tells whether the documents picked by `concerns` are all approved. Each
 * call creates a new selector with its own cache, so keep the result instead of calling again for
 * every read.
 */
const allApproved = (concerns: (document: OnboardingDocument) => boolean) =>
  createSelector(documents, (all) => {
    const concerned = all.filter(concerns);
    // `every` is true for an empty list, hence the check of the length.
    return !!concerned.length && concerned.every(({ status }) => status === 'APPROVED');
  });

/**
 * A document without a `shareholderId` counts as the company's. If two such documents are approved
 * and a shareholder's one is not, this is true and the check for shareholders false.
 */
export const checkIfAllCompanyDocumentsApproved = () => allApproved(({ shareholderId }) => !shareholderId);
export const checkIfAllShareholderDocumentsApproved = () => allApproved(({ shareholderId }) => !!shareholderId);
/**
 * Ignores shareholders' documents even if they have the same type.
 */
export const checkIfCompanyCategoryDocumentsApproved = (category: EDocumentCategoriesV4) =>
  allApproved(({ shareholderId, documentType }) => !shareholderId && documentType === category);
