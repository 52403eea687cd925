/*
 * Derives what the onboarding screens need from the stored onboarding state: the company, its
 * owners, questionnaire answers, requested and submitted documents, and whether the company has to
 * be turned down. Data flows from `getOnboardingV4` through `getOnboardingData` into narrower
 * selectors, which fill in empty lists for missing ones so that later steps can filter and search
 * freely. Answers are brought up to date before other selectors test them, and the results decide
 * which default documents are required. The selectors are memoised and compare their inputs by
 * reference, so the state has to be replaced, not mutated, for a change to show.
 */
import { createSelector } from '@ngrx/store';

import { COUNTRY_DATA } from '@app/core/countries/country.data';
import { isSameId } from '@app/core/lists/by.id';
import { getCompany } from '@app/core/session/session.selector';
import type { OnboardingDocumentType, SubmittedDocument } from '@app/domain/documents/document';
import { EDocumentCategoriesV4 } from '@app/domain/documents/document.category';
import { isDocumentSubmitted, isRejected, documentsToReplace } from '@app/domain/documents/submitted.documents';
import { EBusinessEntityType } from './business.entity.type';
import { accessStopOf } from './client.access';
import { Industries } from './industry.risk';
import type { DocumentRequirement } from './localised.documents';
import { legacyToNewMTVAnswerMap } from './onboarding.data';
import {
  EOnboardingState,
  type OnboardingQuestion,
  type OnboardingRecord,
  type OnboardingShareholder,
  type QuestionAnswer,
} from './onboarding.record';
import { getOnboardingV4 } from './onboarding.v4.state';
import { mustBeVerified } from './owners/owner.view';
import { EShareholderType } from './shareholder.type';

/**
 * Owner and question ids may be numbers in one place and text in another. Lookups therefore use
 * `isSameId`, because with `===` the ids 4 and '4' would not match.
 */
type Id = number | string;

/** A question with the client's answer, if any. */
export type AnsweredQuestion = OnboardingQuestion & { answer?: QuestionAnswer['answer'] | null };

/**
 * The volume questions are recognised by their exact titles. If a title in the store is worded
 * differently, its answer is neither converted by `updateLegacyAnswers` nor considered by
 * `expectedToSendMoreThan500K`.
 */
export const SEND_VOLUME_QUESTION = 'How much do you expect to send each month?';
export const RECEIVE_VOLUME_QUESTION = 'How much do you expect to receive each month?';

// The record

export const getOnboardingData = createSelector(getOnboardingV4, ({ onboardingData }) => onboardingData);
/** Loading states of the record, the questions and the documents. */
export const getOnboardingLoading = createSelector(getOnboardingV4, ({ loading }) => loading);
export const getOnboardingStatus = createSelector(getOnboardingData, ({ status }) => status);
/** What keeps the user's company off the platform. */
export const getAccessStop = createSelector(getCompany, getOnboardingData, accessStopOf);
export const getOnboardingCompany = createSelector(getOnboardingData, ({ company }) => company);
export const getOnboardingCompanyAddress = createSelector(getOnboardingCompany, (company) => company?.addresses ?? []);
export const getOnboardingProgress = createSelector(getOnboardingData, ({ progress }) => progress ?? []);
export const getOnboardingSelectedProducts = createSelector(
  getOnboardingData,
  ({ selectedProducts }) => selectedProducts ?? [],
);
export const getOnboardingSubscription = createSelector(getOnboardingData, ({ subscription }) => subscription);
export const getOnboardingCompanyDocuments = createSelector(
  getOnboardingData,
  ({ companyDocuments }) => companyDocuments ?? [],
);
export const isCompanyTypeSoleTrader = createSelector(
  getOnboardingCompany,
  (company) => company?.type === EBusinessEntityType.INDIVIDUAL_BUSINESS,
);

/**
 * Used only to test membership: the filtered progress keeps the order of the stored list, not of
 * this one. A section without a progress entry is not added. The default progress has no entry for
 * `RISK_ASSESSMENT`, so it yields four of these five sections.
 */
const detailSections = [
  EOnboardingState.BUSINESS_INFORMATION,
  EOnboardingState.COMPANY_DOCUMENTS,
  EOnboardingState.SHAREHOLDER_INFORMATION,
  EOnboardingState.RISK_ASSESSMENT,
  EOnboardingState.BUSINESS_QUESTIONNAIRE,
];
/** Progress in the sections that have pages among the company's details. */
export const getOnboardingProgressForDetails = createSelector(getOnboardingProgress, (progress) =>
  progress.filter(({ state }) => detailSections.includes(state)),
);

// Owners

export const getOnboardingShareholders = createSelector(getOnboardingData, ({ shareholders }) => shareholders ?? []);
/**
 * Each call builds a separate selector with its own memory, so create it once and reuse it. The
 * test should depend on the owner alone, since it isn't run again while the list of shareholders
 * stays the same.
 */
export const getFilteredShareholders = (test: (owner: OnboardingShareholder) => boolean) =>
  createSelector(getOnboardingShareholders, (shareholders) => shareholders.filter(test));
export const getOnboardingIndividualShareholders = getFilteredShareholders(
  ({ ownerType }) => ownerType === EShareholderType.INDIVIDUAL,
);
export const getOnboardingBusinessShareholders = getFilteredShareholders(
  ({ ownerType }) => ownerType === EShareholderType.CORPORATE,
);
/**
 * Gives an empty list both for an unknown owner and for one without documents. Keep the returned
 * selector for as long as the id stays the same; a new call starts with nothing remembered.
 */
export const getOnboardingShareholderDocuments = (shareholderId: Id) =>
  createSelector(
    getOnboardingShareholders,
    (shareholders) => shareholders.find(({ id }) => isSameId(id, shareholderId))?.verification?.documents ?? [],
  );

// Questionnaire

export const getOnboardingQuestionAnswer = createSelector(
  getOnboardingV4,
  ({ onboardingQuestions, onboardingData: { riskAssessment } }): AnsweredQuestion[] =>
    onboardingQuestions.map((question) => {
      // Without a saved answer this is undefined, and the question still appears in the result, so
      // the list always has as many entries as there are questions.
      const saved = riskAssessment?.find(({ questionId }) => isSameId(questionId, question.id));
      return { ...question, answer: updateLegacyAnswers(question, saved?.answer) };
    }),
);

/**
 * The map's values are the current answers and its keys the retired ones. The set lets an answer
 * that is already current pass through instead of being looked up as a retired one and lost.
 */
const currentVolumes = new Set(legacyToNewMTVAnswerMap.values());

/** Converts retired answers about the monthly volume to the current ones; `null` if there is no match. */
export function updateLegacyAnswers(
  { title }: Pick<OnboardingQuestion, 'title'>,
  answer?: QuestionAnswer['answer'] | null,
): QuestionAnswer['answer'] | null | undefined {
  // Answers to other questions are returned untouched, even if their text happens to equal a
  // retired volume.
  if (title !== SEND_VOLUME_QUESTION && title !== RECEIVE_VOLUME_QUESTION) return answer;
  // The template turns any answer into text for the lookup. '$250K - $500K' isn't current and is
  // mapped to '$50K to $499.9K', while 'Much' is in neither collection and gives `null`. A missing
  // answer is looked up as the text 'undefined'.
  const volume = `${answer}`;
  return currentVolumes.has(volume) ? volume : (legacyToNewMTVAnswerMap.get(volume) ?? null);
}

/**
 * Compares with the current wording, which works for older records because the answers have
 * already been converted. Changing this option's text in the map requires the same change here.
 */
export const expectedToSendMoreThan500K = createSelector(getOnboardingQuestionAnswer, (questions) =>
  questions.some(({ title, answer }) => title === SEND_VOLUME_QUESTION && answer === 'More than $500K'),
);
export const requireLicenseToOperate = createSelector(getOnboardingCompany, (company) => !!company?.licensedCountry);
/**
 * False until a company is present, so that a record still being loaded doesn't count as a company
 * without a website. An empty website counts as none.
 */
export const onlinePresenceNotAvailable = createSelector(
  getOnboardingCompany,
  (company) => !!company && !company.website,
);

// Documents

export const getLocalisedDocuments = createSelector(getOnboardingV4, ({ localisedDocuments }) => localisedDocuments);

const imageTypes = ['jpg', 'jpeg', 'png'];
/**
 * A requirement without recommendations stands for a single document. Unless told otherwise, it
 * takes a PDF or an image and needs one file.
 */
const createRequirement = (
  name: string,
  required: boolean,
  allowedFileType = ['pdf', ...imageTypes],
  minimum = 1,
): DocumentRequirement => ({ name, required, allowedFileType, minimum, recommendations: [] });

/** The documents requested from the company. The default list applies only if the store has no list, not if it's empty. */
export const getLocalisedCompanyDocument = createSelector(
  getLocalisedDocuments,
  expectedToSendMoreThan500K,
  requireLicenseToOperate,
  onlinePresenceNotAvailable,
  (localised, sendsLargeVolume, needsLicense, hasNoWebsite): DocumentRequirement[] =>
    localised?.company?.documents ?? [
      createRequirement('Certificate of Incorporation', true, ['pdf']),
      createRequirement('Shareholding Structure', true),
      createRequirement('Source of Funds', sendsLargeVolume),
      createRequirement('AML Documents', needsLicense, imageTypes),
      createRequirement('Supporting Documents', hasNoWebsite, imageTypes, 2),
    ],
);

/**
 * An owner for whom nothing was requested gets an empty list, so callers can't tell an unknown id
 * from an owner with no requests.
 */
export const getLocalisedUBODocument = (shareholderId: Id) =>
  createSelector(
    getLocalisedDocuments,
    ({ shareholders }) => shareholders.find((owner) => isSameId(owner.shareholderId, shareholderId))?.documents ?? [],
  );
/** For shareholders who came by a verification link. */
export const getLocalisedUBODocumentForVerification = getLocalisedUBODocument;

/**
 * Optional requirements never hold this back. An empty list of requirements gives true, which is
 * also the result in the initial state, so check the loading state where it matters that the list
 * has arrived.
 */
export const uploadedAllRequiredDocuments = createSelector(
  getLocalisedCompanyDocument,
  getOnboardingCompanyDocuments,
  (requirements, documents) =>
    requirements.every((requirement) => !requirement.required || isDocumentSubmitted(requirement, documents)),
);

/** Who still has to replace rejected documents: whether the company does, and which owners. */
export const getPartiesWithRejectedDocuments = createSelector(
  getOnboardingCompanyDocuments,
  getOnboardingShareholders,
  getLocalisedDocuments,
  (documents, owners, localised) => ({
    includesCompany: documentsToReplace(documents, localised.company.documents).length > 0,
    owners: owners.filter((owner) => {
      // Undefined if nothing was requested from this owner, hence the optional access in the next
      // step.
      const requested = localised.shareholders.find(({ shareholderId }) => isSameId(shareholderId, owner.id));
      // Owners who need no verification are left out even if they have rejected documents. The
      // count at the end serves as the filter's condition: 0 drops the owner, any other number
      // keeps them.
      return mustBeVerified(owner) && documentsToReplace(owner.verification?.documents, requested?.documents).length;
    }),
  }),
);

/** Owners who have submitted all required documents, not counting rejected ones. */
export const getOwnersWithDocuments = createSelector(
  getOnboardingShareholders,
  getLocalisedDocuments,
  (owners, localised) =>
    owners.filter(({ id, verification }) => {
      // Rejected documents are removed before the requirements are checked, so a requirement met
      // only by a rejected file counts as open again.
      const submitted = verification?.documents?.filter((document) => !isRejected(document)) ?? [];
      // An owner without an entry here is left out, because undefined requirements don't count as
      // fulfilled. An owner whose requirements are all optional still needs at least one document
      // that wasn't rejected.
      const requirements = localised.shareholders.find(({ shareholderId }) => isSameId(shareholderId, id))?.documents;
      return (
        !!submitted.length &&
        !!requirements?.every((requirement) => !requirement.required || isDocumentSubmitted(requirement, submitted))
      );
    }),
);

export interface DocumentRow {
  name?: string;
  category?: string;
  /**
   * The document's `url` if it has one, otherwise its `link`.
   */
  link?: string;
  originalFilename?: string;
  status?: SubmittedDocument['status'];
  mimeType?: string;
}

/** The submitted documents, in the order of their types. */
export function documentMapper(
  types: readonly OnboardingDocumentType[],
  documents: readonly SubmittedDocument[],
): DocumentRow[] {
  // Going through the types first sets the order and supplies the title and category, which
  // submitted documents don't provide here. Two files of one type give two rows, a type without
  // files gives none, and a file whose type isn't listed is dropped. Ids are compared strictly, so
  // both sides need the same type.
  return types.flatMap(({ id, title, category }) =>
    documents
      .filter(({ typeId }) => typeId === id)
      .map(({ url, link, originalFilename, status, mimeType }) => ({
        name: title,
        category,
        link: url ?? link,
        originalFilename,
        status,
        mimeType,
      })),
  );
}

/**
 * Reads the document types as the back end sent them, not the localised list. Only the type's
 * category is upper-cased, so the enum values have to be in upper case to match. Types without a
 * category are skipped.
 */
const companyRowsOf = (category: EDocumentCategoriesV4) =>
  createSelector(getOnboardingV4, getOnboardingCompanyDocuments, ({ documents }, submitted) =>
    documentMapper(
      (documents.company.documentsToSubmit ?? []).filter((type) => type.category?.toUpperCase() === category),
      submitted,
    ),
  );
export const getOnboardingBusinessCategoryDocuments = companyRowsOf(EDocumentCategoriesV4.BUSINESS_DOCUMENTS);
export const getOnboardingBusinessAddressCategoryDocuments = companyRowsOf(
  EDocumentCategoriesV4.PROOF_OF_BUSINESS_ADDRESS,
);

// Companies that the platform can't take on

export enum EOffboardReason {
  COMPANY_COUNTRY = 'COMPANY_COUNTRY',
  COMPANY_INDUSTRY = 'COMPANY_INDUSTRY',
  SHAREHOLDER_COUNTRY = 'SHAREHOLDER_COUNTRY',
}

/**
 * The limit itself is already too high: a score of 599 is accepted, 600 is not. It applies to
 * countries and industries alike.
 */
const RISK_APPETITE = 600;
export const unsupportedCountries: readonly string[] = COUNTRY_DATA.filter(
  ({ riskScore }) => riskScore >= RISK_APPETITE,
).map(({ name }) => name);
/**
 * Holds the categories of the industry list, which are compared with the company's `subCategory`.
 */
const unsupportedIndustries = Industries.filter(({ score }) => score >= RISK_APPETITE).map(({ category }) => category);

/**
 * Reports one reason at a time. Once the details behind it are removed, the selector runs again
 * and may give the next one.
 */
export const markForOffboarding = createSelector(getOnboardingData, ({ company, shareholders }) => {
  const reason = offboardReasonOf({ company, shareholders });
  return { offboard: !!reason, reason };
});

function offboardReasonOf({ company, shareholders = [] }: Partial<OnboardingRecord>): EOffboardReason | null {
  // The order decides which reason is given if several apply: the company's country, then its
  // industry, then the owners. Countries are matched by name, exactly as spelt in the country
  // data.
  if (unsupportedCountries.includes(company?.country ?? '')) return EOffboardReason.COMPANY_COUNTRY;
  if (unsupportedIndustries.includes(company?.subCategory ?? '')) return EOffboardReason.COMPANY_INDUSTRY;
  const livesInUnsupportedCountry = ({ address }: OnboardingShareholder) =>
    unsupportedCountries.includes(address?.country ?? '');
  // One such owner is enough, whatever their share or status. The optional call covers a `null`
  // list, which the default value in the parameter doesn't replace.
  return shareholders?.some(livesInUnsupportedCountry) ? EOffboardReason.SHAREHOLDER_COUNTRY : null;
}
