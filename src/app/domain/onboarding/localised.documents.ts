/*
 * Turns the lists of documents to submit into requirements for the company and for each
 * shareholder. Both go through the same steps: types whose category belongs to a known group are
 * gathered under one entry, the others stay single, and then the entries and their recommendations
 * are sorted. The two sides differ only in the groups they use.
 */
import type { OnboardingDocumentType } from '@app/domain/documents/document';
import { EDocumentCategoriesV4 } from '@app/domain/documents/document.category';
import type { DocumentsToSubmit, DocumentsToSubmitResponse } from './onboarding.record';
import type { EShareholderType } from './shareholder.type';

type Id = number | string;

/** A requested document or, if it has `recommendations`, a category with the documents that can be uploaded for it. */
export interface DocumentRequirement {
  /** ID of the document type; categories have none. */
  id?: Id;
  name: string;
  required: boolean;
  description?: string;
  /** How many files are expected. */
  minimum?: number;
  maximum?: number;
  /** File extensions without the dot. */
  allowedFileType?: readonly string[];
  companyType?: string;
  recommendations: readonly DocumentRequirement[];
}

export interface LocalisedDocuments {
  company: { documents: DocumentRequirement[] };
  shareholders: { shareholderId: Id | null; shareholderType?: EShareholderType; documents: DocumentRequirement[] }[];
}

const { PROOF_OF_BUSINESS_ADDRESS, SUPPORTING_DOCUMENTS } = EDocumentCategoriesV4;
const { IDENTITY_DOCUMENTS, PROOF_OF_RESIDENTIAL_ADDRESS } = EDocumentCategoriesV4;
/**
 * The position in these lists is also the display order of the categories.
 */
const companyGroups = [PROOF_OF_BUSINESS_ADDRESS, SUPPORTING_DOCUMENTS];
const shareholderGroups = [IDENTITY_DOCUMENTS, PROOF_OF_RESIDENTIAL_ADDRESS];

/** Converts the documents to submit into requirements: single documents first, then categories. */
export function getTranslatedLocalisedDocs({ documents }: { documents?: Partial<DocumentsToSubmitResponse> | null }): {
  localisedDocuments: LocalisedDocuments;
} {
  return {
    localisedDocuments: {
      company: { documents: translate(documents?.company, companyGroups) },
      shareholders: (documents?.shareholders ?? []).map(({ shareholderId, shareholderType, ...lists }) => ({
        shareholderId,
        shareholderType,
        documents: translate(lists, shareholderGroups),
      })),
    },
  };
}

function translate(lists: Partial<DocumentsToSubmit> | undefined, groups: readonly string[]): DocumentRequirement[] {
  // The defaults cover missing lists, and `?? {}` covers a missing company, so both give an empty
  // result instead of an error.
  const { documentsToSubmit = [], requiredDocumentTitles = [], requiredDocumentCategories = [] } = lists ?? {};
  return formatLocalisedDocs(documentsToSubmit, requiredDocumentTitles, requiredDocumentCategories, groups)
    .map((requirement) => ({
      ...requirement,
      recommendations: requirement.recommendations.toSorted(customSortDocumentRecommendations),
    }))
    .sort((a, b) => customSortDocuments(a, b, groups));
}

export function formatLocalisedDocs(
  types: readonly OnboardingDocumentType[],
  requiredTitles: readonly string[],
  requiredCategories: readonly string[],
  groups: readonly string[],
): DocumentRequirement[] {
  const requirements: DocumentRequirement[] = [];
  // A category's entry is created at its first document and extended by later ones, so the entries
  // follow the order of the input until they are sorted.
  for (const type of types) {
    const requirement = requirementOf(type, requiredTitles);
    const category = (type.category ?? '').toUpperCase();
    // The comparison ignores letter case, as the entry keeps the category's name as its first
    // document spells it.
    const index = groups.includes(category)
      ? requirements.findIndex(({ name }) => name.toUpperCase() === category)
      : -1;
    if (!groups.includes(category)) requirements.push(requirement);
    else if (index < 0) {
      // A category is required if it's listed itself or if one of its documents is. The listed
      // categories are compared with the upper-case name.
      const required = requiredCategories.includes(category) || requirement.required;
      requirements.push({ name: type.category!, required, recommendations: [requirement] });
    } else {
      const { name, required, recommendations } = requirements[index];
      const all = [...recommendations, requirement];
      // Once required, a category stays so: an optional document added later can't reset it.
      requirements[index] = { name, required: required || requirement.required, recommendations: all };
    }
  }
  return requirements;
}

function requirementOf(type: OnboardingDocumentType, requiredTitles: readonly string[]): DocumentRequirement {
  const { id, title = '', description, allowedFileTypes, companyType } = type;
  // A missing or zero minimum counts as 1. The same number is the maximum, so a minimum of 3 asks
  // for exactly 3 files.
  const count = type.minimum || 1;
  return {
    id,
    name: title,
    required: requiredTitles.includes(title),
    description,
    minimum: count,
    maximum: count,
    allowedFileType: allowedFileTypes,
    companyType,
    recommendations: [],
  };
}

/** Sorts by `order`; names that aren't in it come first. */
export function customSortDocuments(a: DocumentRequirement, b: DocumentRequirement, order: readonly string[]): number {
  // `indexOf` gives -1 for a name outside the list, 0 for the first category and 1 for the second,
  // so a single document against the first category gives -1 - 0 = -1 and goes first. Two single
  // documents give 0 and keep their order, as the sort is stable.
  return order.indexOf(a.name) - order.indexOf(b.name);
}

/** Required documents first, then by name, with "Others" at the end. */
export function customSortDocumentRecommendations(a: DocumentRequirement, b: DocumentRequirement): number {
  const rank = ({ name }: DocumentRequirement) => Number(name.toLowerCase() === 'others');
  // Each part counts only if those before it are 0. "Others" ranks 1 against 0, so it stays last
  // even if it's required; next, a required document against an optional one gives 0 - 1 = -1 and
  // goes first.
  return rank(a) - rank(b) || Number(b.required) - Number(a.required) || a.name.localeCompare(b.name);
}
