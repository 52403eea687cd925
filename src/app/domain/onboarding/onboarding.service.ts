/*
 * Sends the onboarding requests of clients, operators and shareholders to two back ends and hands
 * on their responses. Most changes to companies' documents, shareholders and fraud decisions
 * become batches of entries, which pass through edit and saveOnboardingData to a single company
 * endpoint. Methods that return a promise subscribe at once through firstValueFrom, while the
 * others leave the subscription to the caller. Shareholders who come through a link pass their
 * token with each call instead of relying on a session. The service itself remembers just the open
 * shareholder record and the industries for operators.
 */
import { Service } from '@angular/core';
import { BehaviorSubject, Observable, firstValueFrom, map } from 'rxjs';

import type { CountryPair } from '@app/core/state/config.state';
import type { Industry } from './industries';
import { environment } from '@env';
import { requiredCorporateShareholderFields, requiredIndividualShareholderFields } from './onboarding.data';
import { agreedEndpoints, endpoint, endpoints } from '@app/core/requests/endpoints';
import type { Address } from '@app/core/session/address';
import type { ERiskType, ERiskTypeV4 } from '@app/core/session/company';
import { EDocumentStatus, SubmittedDocument } from '@app/domain/documents/document';
import type {
  AmlCheck,
  AmlMatches,
  CalculatedRisk,
  Checks,
  ECompanyCheckType,
  EShareholderCheckType,
  FraudCheck,
  FraudDecision,
} from './onboarding.checks';
import {
  BatchEntry,
  CompanyIdentity,
  CompanyUpdateBatch,
  DocumentsToSubmitResponse,
  EOnboardingAMStatus,
  EOnboardingCMStatus,
  EOnboardingStatusV4,
  EPostActionRq,
  EShareVerificationLinkMode,
  OnboardingResponse,
  OnboardingCompany,
  OnboardingQuestion,
  OnboardingRecord,
  OnboardingShareholder,
  ShareholderData,
  ShareholderDocument,
} from './onboarding.record';
import { EProfileActionStatus, type FieldChange, type ProfileChangeRequest } from './profile.action';
import type { ESmileIdImageType } from './smile-id';
import { EShareholderType } from './shareholder.type';
import { normaliseList } from '@app/core/requests/responses';
import type { PageRows } from '@app/core/requests/responses';
import { backEndClient, withToken } from '@app/core/requests/back.end.client';
import type { Seen } from '@app/core/requests/seen';
import { Utils } from '@app/core/helpers/utils';

const { onboarding, profileChanges } = endpoints;
/**
 * Each entry of a batch names one of these actions, so a single request can add, change and remove
 * items.
 */
const { ADD, UPDATE, DELETE } = EPostActionRq;
const { PENDING } = EProfileActionStatus;

type Id = number | string;
/**
 * Methods that take this type split the token off before they build the query or body, and pass it
 * through withToken instead.
 */
type WithToken<T> = T & { token?: string };

/** A company's details from a registry. */
export interface RegistryCompany {
  name: string;
  identificationNumber?: string;
  incorporationDate?: string;
  addresses?: Address[];
}

/** A document with the verification service's raw result. */
export interface DocumentCheck {
  data: SubmittedDocument;
  verificationResult?: unknown;
}

/**
 * A person's selfie and the number of an identity document, in some countries with a photo of it. Empty if the vendor's own
 * page captures them.
 */
export interface BiometricCapture {
  partnerParams?: object;
  images?: { image: string; imageTypeId: ESmileIdImageType }[];
  idInfo?: object;
}

/** How to send a verification link to a shareholder. */
interface LinkDelivery {
  mode: EShareVerificationLinkMode;
  countryCode?: string;
  telephone?: string;
}

/** Onboarding of new client companies, and the operators' review of it. */
@Service()
export class OnboardingService {
  /**
   * Filled by the first successful getIndustriesForAdmin and kept for as long as the service
   * lives.
   */
  industries?: Industry[];

  /** The record behind the verification link that is currently open. */
  readonly shareholderDataSubject = new BehaviorSubject<ShareholderData | null>(null);
  /**
   * New subscribers receive the current value at once, which is null until
   * updateShareholderDataSubject is first called.
   */
  readonly shareholderData$ = this.shareholderDataSubject.asObservable();
  /**
   * Emits an empty array while there is no record or the record lacks a verification, so
   * subscribers needn't check for null.
   */
  readonly shareholderDocuments$ = this.shareholderData$.pipe(
    map((data) => data?.shareholder?.verification?.documents ?? []),
  );

  /**
   * Serves the registration and the profile changes; the requests about the onboarding record go
   * through the other client.
   */
  private readonly mainApi = backEndClient(environment.apiUrl);
  private readonly api = backEndClient(environment.onboardingApiUrl);

  /** Whether a shareholder's record contains everything that the checks need. */
  readonly verifyShareholderRequiredDetails = (shareholder: OnboardingShareholder): boolean =>
    Utils.isObjectComplete(
      shareholder,
      shareholder.ownerType === EShareholderType.INDIVIDUAL
        ? requiredIndividualShareholderFields
        : requiredCorporateShareholderFields,
    );

  // The record of a company

  getOnboardingData({ companyId }: { companyId: Id }): Observable<OnboardingResponse> {
    // The second argument names the property of the response that holds the record, the same one
    // that the store's actions carry.
    return this.api.one(endpoint(agreedEndpoints.onboarding.company, { companyId }), 'onboardingData');
  }

  /**
   * The same request as getOnboardingData, for callers that await a single result.
   */
  getCompanyV4(companyId: Id): Promise<OnboardingResponse> {
    return firstValueFrom(this.getOnboardingData({ companyId }));
  }

  getCompaniesV4(query: object): Promise<{ onboardingItems: PageRows<OnboardingRecord>; totalCount: number }> {
    return firstValueFrom(
      this.api.list<{ onboardingItems: PageRows<OnboardingRecord>; totalCount: number }>(
        onboarding.companies,
        query,
        'onboardingItems',
      ),
    );
  }

  /**
   * Takes companyId out for the address and posts the rest as the body. For example, { companyId:
   * 7, shareholders: [entry] } posts { shareholders: [entry] }. The edit method relies on this
   * split.
   */
  saveOnboardingData({ companyId, ...batch }: CompanyUpdateBatch & { companyId: Id }): Observable<OnboardingResponse> {
    return this.api.post(endpoint(agreedEndpoints.onboarding.company, { companyId }), batch);
  }

  /**
   * The criteria go in the fourth argument and the body stays empty. The third argument is the
   * place where other calls pass withToken, so it has to be filled to reach the fourth.
   */
  searchCompanies(query: object): Promise<{ companies: RegistryCompany[] }> {
    const response$ = this.api.post<{ companies: RegistryCompany[] }>(agreedEndpoints.onboarding.search, {}, {}, query);
    return firstValueFrom(response$.pipe(map((response) => normaliseList(response, 'companies'))));
  }

  /**
   * A plain id is enough for the identity fields, whereas the next overload asks for a Seen id to
   * send a whole OnboardingCompany. Both run the same code, so the distinction exists only at
   * compile time.
   */
  updateCompanyDetails(companyId: Id, company: CompanyIdentity): Promise<OnboardingResponse>;
  updateCompanyDetails(companyId: Seen<Id>, company: OnboardingCompany): Promise<OnboardingResponse>;
  updateCompanyDetails(companyId: Id, company: OnboardingCompany): Promise<OnboardingResponse> {
    return firstValueFrom(this.api.patch<OnboardingResponse>(endpoint(onboarding.details, { companyId }), company));
  }

  /**
   * Addresses are sent as batch entries, each with its own action, and not as a list that replaces
   * the stored one.
   */
  updateCompanyAddress(companyId: Id, companyAddresses: BatchEntry<Address>[]): Promise<OnboardingResponse> {
    return firstValueFrom(
      this.api.patch<OnboardingResponse>(endpoint(onboarding.addresses, { companyId }), { companyAddresses }),
    );
  }

  /** Withdrawing the approval doesn't require reading the record again first. */
  markIsCompanyDetailsApproved(companyId: Id, approved: false): Promise<unknown>;
  /**
   * Approving needs a Seen id, because the overload above accepts only the literal false. A
   * variable of type boolean also ends up here.
   */
  markIsCompanyDetailsApproved(companyId: Seen<Id>, approved: boolean): Promise<unknown>;
  markIsCompanyDetailsApproved(companyId: Id, approved: boolean): Promise<unknown> {
    return firstValueFrom(this.api.put(endpoint(onboarding.detailsApproval, { companyId }), { approved }));
  }

  updateApplicantDetails(companyId: Seen<Id>, applicant: { isUBOCheck: boolean }): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(onboarding.applicant, { companyId }), applicant));
  }

  /**
   * Granting and revoking share an endpoint and differ only in the access value.
   */
  updateAccess(companyId: Seen<Id>, access: 'grant' | 'revoke', reason?: string): Observable<unknown> {
    return this.api.post(endpoint(onboarding.access, { companyId }), { access, reason });
  }

  /**
   * The onboarding, AM and CM statuses are separate values with an endpoint each. Setting one
   * sends nothing about the other two, so a step that changes several needs several calls.
   */
  updateOnboardingStatusV4(companyId: Seen<Id>, status: EOnboardingStatusV4): Promise<unknown> {
    return firstValueFrom(this.api.put(endpoint(onboarding.status, { companyId }), { status }));
  }

  updateAMStatusV4(companyId: Seen<Id>, status: EOnboardingAMStatus): Promise<unknown> {
    return firstValueFrom(this.api.put(endpoint(onboarding.amStatus, { companyId }), { status }));
  }

  updateCMStatusV4(companyId: Seen<Id>, status: EOnboardingCMStatus): Promise<unknown> {
    return firstValueFrom(this.api.put(endpoint(onboarding.cmStatus, { companyId }), { status }));
  }

  /**
   * The response may come without data, so callers have to handle a reference that yields no lead.
   */
  getPartnerLeadUser(reference: string): Promise<{ data?: { partnerName: string; trackId: string } }> {
    return firstValueFrom(
      this.api.get<{ data?: { partnerName: string; trackId: string } }>(
        endpoint(onboarding.partnerLead, { reference }),
      ),
    );
  }

  // Documents

  /** Not used by any page yet. */
  updateCompanyDocumentStatus(
    companyId: Seen<Id>,
    id: Id,
    status: EDocumentStatus,
    reason: string,
  ): Promise<OnboardingResponse> {
    // The reason stands beside data, not in it: it belongs to the change and isn't a field of the
    // document. The other methods with a reason build their entries in the same way.
    return this.edit(companyId, { companyDocuments: [{ action: UPDATE, data: { id, status }, reason }] });
  }

  setCompanyDocPreApproveStatus(
    companyId: Seen<Id>,
    id: Id,
    preApproved: boolean,
    typeId: Id,
    link: string,
  ): Promise<OnboardingResponse> {
    // Sends preApproved without a status, so that the two can be changed independently.
    return this.edit(companyId, { companyDocuments: [{ action: UPDATE, data: { id, preApproved, typeId, link } }] });
  }

  /**
   * Adding takes a plain id, while the methods that update or delete a company's documents ask for
   * a Seen one.
   */
  uploadCompanyDocument(companyId: Id, document: Partial<SubmittedDocument>): Promise<OnboardingResponse> {
    return this.edit(companyId, { companyDocuments: [{ action: ADD, data: document }] });
  }

  /**
   * The document is partial, but it has to carry its own id, since the address names only the
   * company.
   */
  updateCompanyDocument(companyId: Seen<Id>, document: Partial<SubmittedDocument>): Promise<OnboardingResponse> {
    return this.edit(companyId, { companyDocuments: [{ action: UPDATE, data: document }] });
  }

  deleteCompanyDocument(
    companyId: Seen<Id>,
    document: Partial<SubmittedDocument>,
    reason: string,
  ): Promise<OnboardingResponse> {
    // A deletion is an entry in a batch like any other change, so it goes out as a POST and
    // returns the onboarding response.
    return this.edit(companyId, { companyDocuments: [{ action: DELETE, data: document, reason }] });
  }

  updateShareholderDocumentStatus(
    companyId: Seen<Id>,
    shareholderId: Id,
    id: Id,
    status: EDocumentStatus,
    typeId: Id,
    link: string,
    reason?: string,
  ): Promise<OnboardingResponse> {
    // The shareholder's id travels inside the data, because the batch endpoint is addressed by
    // company alone.
    const data = { shareholderId, id, status, typeId, link };
    return this.edit(companyId, { shareholderDocuments: [{ action: UPDATE, data, reason }] });
  }

  setShareholderDocPreApproveStatus(
    companyId: Seen<Id>,
    shareholderId: Id,
    id: Id,
    preApproved: boolean,
    typeId: Id,
    link: string,
  ): Promise<OnboardingResponse> {
    // Has no status and no reason, unlike the entry that updateShareholderDocumentStatus sends.
    const data = { shareholderId, id, preApproved, typeId, link };
    return this.edit(companyId, { shareholderDocuments: [{ action: UPDATE, data }] });
  }

  deleteShareholderDocuments(
    companyId: Seen<Id>,
    shareholderId: Id,
    id: Id,
    status: EDocumentStatus,
    typeId: Id,
    link: string,
    reason: string,
  ): Promise<OnboardingResponse> {
    // Identifies the document by the same five fields as a status update; only the action of the
    // entry differs.
    const data = { shareholderId, id, status, typeId, link };
    return this.edit(companyId, { shareholderDocuments: [{ action: DELETE, data, reason }] });
  }

  addShareholderDocuments(companyId: Id, documents: Partial<ShareholderDocument>[]): Promise<OnboardingResponse> {
    // Wraps each document in an entry of its own, so two documents give two ADD entries in one
    // request. An empty list still sends a request, with an empty array.
    return this.edit(companyId, { shareholderDocuments: documents.map((data) => ({ action: ADD, data })) });
  }

  updateShareholderDocuments(
    companyId: Seen<Id>,
    documents: Partial<ShareholderDocument>[],
  ): Promise<OnboardingResponse> {
    // Every document needs its own id and shareholderId in its data, because nothing else in the
    // request tells the entries apart.
    return this.edit(companyId, { shareholderDocuments: documents.map((data) => ({ action: UPDATE, data })) });
  }

  getOnboardingDocuments({
    companyId,
    showDefault,
    token,
  }: WithToken<{ companyId: Id; showDefault?: boolean }>): Observable<DocumentsToSubmitResponse> {
    // The parameter is sent as the text 'true' or left out altogether. Passing false therefore
    // gives the same request as passing nothing.
    const query = showDefault ? { showDefault: 'true' } : {};
    return this.api.one(
      endpoint(agreedEndpoints.onboarding.documents, { companyId }),
      'company',
      query,
      withToken(token),
    );
  }

  /**
   * Posts the stored link in the body and returns the url to download from, so the two aren't
   * interchangeable.
   */
  generateFileDownloadLink(companyId: Id, link: string): Observable<{ url: string }> {
    return this.api.post(endpoint(onboarding.downloadLink, { companyId }), { link });
  }

  getCompanyDocumentVerificationDetails(companyId: Id): Observable<{ documents: DocumentCheck[] }> {
    return this.api.list(endpoint(onboarding.documentChecks, { companyId }), {}, 'documents');
  }

  getShareholderDocumentVerificationDetails(
    companyId: Id,
    shareholderId: Id,
  ): Observable<{ documents: DocumentCheck[] }> {
    return this.api.list(endpoint(onboarding.shareholderDocumentChecks, { companyId, shareholderId }), {}, 'documents');
  }

  // Fraud, money laundering and risk

  updateCompanyNationalFraudStatus(companyId: Seen<Id>, status: FraudDecision): Promise<OnboardingResponse> {
    // Sends just this one field of the fraud check. The online decision has its own method, so
    // neither request carries a stale value of the other.
    return this.edit(companyId, { company: { fraudCheck: { nationalDBStatus: status } } });
  }

  updateCompanyOnlineFraudStatus(companyId: Seen<Id>, status: FraudDecision): Promise<OnboardingResponse> {
    return this.edit(companyId, { company: { fraudCheck: { onlineDataStatus: status } } });
  }

  updateCompanyAMLFlag(
    companyId: Seen<Id>,
    flagKey: keyof AmlMatches,
    flagValue: boolean,
  ): Promise<OnboardingResponse> {
    // The computed key lets one method serve all flags of AmlMatches, one flag per request.
    return this.edit(companyId, { company: { amlCheck: { [flagKey]: flagValue } } });
  }

  /** Not used by any page yet. */
  updateShareholderRiskStatus(companyId: Seen<Id>, id: Id, risk: ERiskType): Promise<OnboardingResponse> {
    // Passes the id along with the changed part, as updateShareholderDetails has no other way to
    // tell which shareholder is meant.
    return this.updateShareholderDetails(companyId, { id, riskInfo: { risk } });
  }

  /** Not used by any page yet. */
  updateShareholderNationalDbFraudStatus(
    companyId: Seen<Id>,
    id: Id,
    status: FraudDecision,
  ): Promise<OnboardingResponse> {
    return this.updateShareholderDetails(companyId, { id, fraudCheck: { nationalDBStatus: status } });
  }

  /** Not used by any page yet. */
  updateShareholderOnlineFraudStatus(companyId: Seen<Id>, id: Id, status: FraudDecision): Promise<OnboardingResponse> {
    return this.updateShareholderDetails(companyId, { id, fraudCheck: { onlineDataStatus: status } });
  }

  /**
   * Without types, or with an empty list, the request carries no filter at all; see typesQuery.
   */
  fetchCompanyChecks(companyId: Id, types?: ECompanyCheckType[]): Promise<Checks> {
    return firstValueFrom(
      this.api.get<Checks>(endpoint(agreedEndpoints.onboarding.checks, { companyId }), typesQuery(types)),
    );
  }

  fetchShareholderChecks(companyId: Id, shareholderId: Id, types?: EShareholderCheckType[]): Promise<Checks> {
    const path = endpoint(agreedEndpoints.onboarding.shareholderChecks, { companyId, shareholderId });
    return firstValueFrom(this.api.get<Checks>(path, typesQuery(types)));
  }

  /**
   * Despite the name this is a POST, without a body, unlike fetchCompanyChecks, which reads with a
   * GET. Don't repeat it as freely as a read.
   */
  fetchFraudDetails(companyId: Id): Promise<{ fraudCheck: FraudCheck }> {
    return firstValueFrom(this.api.post<{ fraudCheck: FraudCheck }>(endpoint(onboarding.fraudCheck, { companyId })));
  }

  fetchAMLDetails(companyId: Id): Promise<{ amlCheck: AmlCheck }> {
    return firstValueFrom(this.api.post<{ amlCheck: AmlCheck }>(endpoint(onboarding.amlCheck, { companyId })));
  }

  /**
   * Addresses the shareholder through the path, so unlike the batch methods it needs no
   * shareholder data.
   */
  runShareholderFraudCheck(companyId: Id, shareholderId: Id): Promise<{ fraudCheck: FraudCheck }> {
    return firstValueFrom(
      this.api.post<{ fraudCheck: FraudCheck }>(
        endpoint(onboarding.shareholderFraudCheck, { companyId, shareholderId }),
      ),
    );
  }

  runShareholderAMLCheck(companyId: Id, shareholderId: Id): Promise<{ amlCheck: AmlCheck }> {
    return firstValueFrom(
      this.api.post<{ amlCheck: AmlCheck }>(endpoint(onboarding.shareholderAmlCheck, { companyId, shareholderId })),
    );
  }

  /**
   * Asks the back end for a calculated risk. The operator's own choice is sent separately by
   * updateCompanyFinalRiskStatus.
   */
  calculateRiskV4(companyId: Id): Promise<CalculatedRisk> {
    return firstValueFrom(this.api.post<CalculatedRisk>(endpoint(onboarding.risk, { companyId })));
  }

  /**
   * Stores the value that is passed in and doesn't look at the result of calculateRiskV4.
   */
  updateCompanyFinalRiskStatus(companyId: Seen<Id>, finalRisk: ERiskTypeV4): Promise<OnboardingResponse> {
    return firstValueFrom(
      this.api.put<OnboardingResponse>(endpoint(onboarding.finalRisk, { companyId }), { finalRisk }),
    );
  }

  /** Not used by any page yet. */
  listRiskFactors(query: object): Observable<unknown> {
    return this.api.get(agreedEndpoints.onboarding.riskFactors, query);
  }

  // Shareholders

  updateShareholderDetails(
    companyId: Seen<Id>,
    shareholder: Partial<OnboardingShareholder>,
  ): Promise<OnboardingResponse> {
    // The three methods above that change a shareholder's risk and fraud decisions end here. Only
    // the given fields are sent, and the id has to be among them.
    return this.edit(companyId, { shareholders: [{ action: UPDATE, data: shareholder }] });
  }

  /** Not used by any page yet. */
  addShareholderDetails(companyId: Id, shareholder: Partial<OnboardingShareholder>): Promise<OnboardingResponse> {
    return this.edit(companyId, { shareholders: [{ action: ADD, data: shareholder }] });
  }

  shareVerificationLinkToShareholder({
    companyId,
    shareholderId,
    ...delivery
  }: LinkDelivery & { companyId: Id; shareholderId: Id }): Observable<{ verificationLink: string }> {
    // Both ids go into the address, which leaves mode, countryCode and telephone as the body.
    return this.api.post(endpoint(agreedEndpoints.onboarding.shareLink, { companyId, shareholderId }), delivery);
  }

  // Shareholders with a verification link and no session

  getCurrentShareholder(token: string): Observable<{ shareholderData: ShareholderData }> {
    // No id is sent, so the token is all that tells the back end which shareholder is asking.
    return this.api.one(agreedEndpoints.shareholder.own, 'shareholderData', {}, withToken(token));
  }

  /**
   * Makes no request. Whoever loads or saves a record passes it in here, and both shareholder
   * streams then emit it.
   */
  updateShareholderDataSubject(data: ShareholderData): void {
    this.shareholderDataSubject.next(data);
  }

  updateCurrentShareholder({
    token,
    ...changes
  }: WithToken<{
    documents?: BatchEntry<SubmittedDocument>[];
    basicInformation?: Partial<OnboardingShareholder>;
  }>): Observable<{ shareholderData: ShareholderData }> {
    // The body holds only documents and basicInformation, as the token was split off. The response
    // isn't pushed to shareholderDataSubject, so the caller has to do that for other subscribers
    // to see the saved record.
    return this.api.patch(agreedEndpoints.shareholder.own, changes, withToken(token));
  }

  /**
   * Here the file is named by its documentKey, not by a link as in generateFileDownloadLink.
   */
  generateShareholderFileDownloadLink(documentKey: string, token: string): Observable<{ url: string }> {
    return this.api.put(agreedEndpoints.shareholder.download, { documentKey }, withToken(token));
  }

  /**
   * The counterpart of shareVerificationLinkToShareholder for the holder of a link: the token
   * takes the place of both ids.
   */
  shareVerificationLinkWithSelf({ token, ...delivery }: WithToken<LinkDelivery>): Observable<unknown> {
    return this.api.post(agreedEndpoints.shareholder.shareLink, delivery, withToken(token));
  }

  /**
   * Called with nothing but a token, it sends an empty object, which is the case where the
   * vendor's page does the capturing. Each level of the response down to directUrl is optional, so
   * callers have to allow for its absence.
   */
  startBiometricKYC({
    token,
    ...capture
  }: WithToken<BiometricCapture>): Observable<{ kycInitResponse?: { data?: { directUrl?: string } } }> {
    return this.api.post(agreedEndpoints.shareholder.verify, capture, withToken(token));
  }

  // Changes to a company owner's record, which operators have to approve

  /** Only the changes that operators haven't decided on yet. */
  getProfileChanges(userRecordId: string, type: string): Observable<{ changes: FieldChange[] }> {
    const path = endpoint(profileChanges.ofUser, { userRecordId });
    // A change without a status counts as pending, because the default replaces undefined. Of
    // three changes with PENDING, no status and some other status, the first two remain. A status
    // of null would be dropped, since defaults don't apply to null.
    return this.mainApi
      .list<{ changes: FieldChange[] }>(path, { type }, 'changes')
      .pipe(map(({ changes }) => ({ changes: changes.filter(({ status = PENDING }) => status === PENDING) })));
  }

  deleteProfileChange(change: {
    userRecordId: Seen<Id>;
    action: Pick<FieldChange, 'field' | 'uboId' | 'type'>;
  }): Promise<unknown> {
    // The id is used for the address and is also sent within the change, next to the action that
    // names the field.
    const { userRecordId } = change;
    return firstValueFrom(this.mainApi.delete(endpoint(profileChanges.ofUser, { userRecordId }), {}, change));
  }

  profileUpdate(request: ProfileChangeRequest): Promise<unknown> {
    return firstValueFrom(this.mainApi.post(profileChanges.all, request));
  }

  // Options for forms

  async getIndustriesForAdmin(): Promise<Industry[] | undefined> {
    // Only the first load sends a request; later calls find the list and skip it. A failed request
    // rejects and stores nothing, and a response without industries leaves the field undefined, so
    // in both cases the next call asks again.
    this.industries ??= (
      await firstValueFrom(this.mainApi.get<{ industries?: Industry[] }>(agreedEndpoints.registration.industries))
    ).industries;
    // Callers share this array with the cache, so they must copy it before sorting or changing it.
    return this.industries;
  }

  /**
   * Asks the onboarding back end on every call and doesn't touch the list kept for operators.
   */
  getIndustries(): Promise<{ industries: Industry[] }> {
    return firstValueFrom(this.api.list<{ industries: Industry[] }>(onboarding.industries, {}, 'industries'));
  }

  /**
   * Without a property name as the third argument, the rows are expected under items.
   */
  getAllIndustries(): Observable<{ items: Industry[] }> {
    return this.api.list(onboarding.allIndustries);
  }

  listOnboardingQuestions(): Observable<{ items: OnboardingQuestion[] }> {
    return this.api.list(onboarding.questions);
  }

  getNumberOfTransactionsPerMonth(): Promise<{ noOfTransactions: string[] }> {
    return firstValueFrom(
      this.api.list<{ noOfTransactions: string[] }>(onboarding.transactionsPerMonth, {}, 'noOfTransactions'),
    );
  }

  getAveragePaymentPerMonth(): Promise<{ totalTransactions: string[] }> {
    return firstValueFrom(
      this.api.list<{ totalTransactions: string[] }>(onboarding.paymentPerMonth, {}, 'totalTransactions'),
    );
  }

  /**
   * Returns the bare array of pairs, with no object around it.
   */
  getOfficialCountries(): Observable<CountryPair[]> {
    return this.api.rows(onboarding.countries);
  }

  /**
   * Each pair starts with the name, followed by the code. With ['France', 'FR'] in the list,
   * 'France' gives 'FR', but 'france' gives null because the comparison is exact. The countries
   * are requested anew on each call.
   */
  async getCountryIsoCode(countryName: string): Promise<string | null> {
    const countries = await firstValueFrom(this.getOfficialCountries());
    return countries.find(([name]) => name === countryName)?.[1] ?? null;
  }

  /** @deprecated The registration sends its codes itself. */
  sendOTP(email: string): Promise<unknown> {
    return firstValueFrom(this.mainApi.post(agreedEndpoints.registration.sendOtp, { email }));
  }

  /** @deprecated The registration checks its codes itself. */
  verifyEmail(payload: object): Promise<unknown> {
    return firstValueFrom(this.mainApi.post(agreedEndpoints.registration.verifyEmail, payload));
  }

  /**
   * The common exit of the batch methods. It accepts a plain id, so whether a change demands a
   * Seen one is decided by the signature of each public method.
   */
  private edit(companyId: Id, batch: CompanyUpdateBatch): Promise<OnboardingResponse> {
    return firstValueFrom(this.saveOnboardingData({ companyId, ...batch }));
  }
}

/**
 * Puts all types into one parameter as JSON text: ['A', 'B'] becomes '["A","B"]'. An empty list is
 * treated like a missing one, so it doesn't ask for zero checks.
 */
function typesQuery(types?: string[]): { types?: string } {
  return types?.length ? { types: JSON.stringify(types) } : {};
}
