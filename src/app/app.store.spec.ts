/*
 * Exercises the real reducers and selectors together through the root store, with no mocks. Each
 * test dispatches actions and then reads the result synchronously, either from the whole state or
 * through a selector. The store comes from TestBed, which is reset between tests, so each one
 * starts from the initial state and mustn't rely on what another dispatched. Where a slice would
 * be awkward to fill by actions, the selector is called directly with a state object built by
 * hand.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { EPlatformAccessType, UserRecord } from './core/session/user.record';
import { EDocumentCategoriesV4 } from './domain/documents/document.category';
import { EBusinessEntityType } from './domain/onboarding/business.entity.type';
import { EDocumentStatus } from './domain/documents/document';
import { EOnboardingState, EProduct } from './domain/onboarding/onboarding.record';
import {
  AddNotes,
  DeleteNotes,
  SetApplicantData,
  ToggleSelectedOffer,
  UpdateOffer,
} from './domain/people/admin.action';
import { ADMIN_CLIENTS_FEATURE, getActiveItem } from './domain/people/clients.state';
import { activeThread, activeThreadAddReply } from './domain/notes/notes.action';
import { AdminNotesService } from './admin/notes/admin-notes.service';
import { getActiveThreadReplies } from './admin/notes/notes.feature';
import { BlockCardTopUp, Logout, SetProfile, SetToken } from './core/session/auth.action';
import { companyHasManageTeamAccess, setAvailableTeamPermissions } from './core/permissions/client.team.permissions';
import { PushNotification, SetNotifications, ToggleNotifications } from './domain/messages/notifications.action';
import { AddDocument, SetDocumentsV4, UpdateDocument } from './domain/documents/documents.action';
import { SetFlutterWaveBankList } from './domain/wallets/recipients.action';
import { TogglePlatformUI } from './core/state/config.action';
import * as documents from './domain/documents/documents.selector';
import type { MarketplaceOffer } from './domain/orders/offer';
import * as applicant from './domain/people/applicant.selector';
import * as session from './core/session/session.selector';
import { getFavouriteCurrencies } from './domain/currencies/currencies.selector';
import { AppState, initialAppState } from './app.store';
import { ONBOARDING_V4_FEATURE } from './domain/onboarding/onboarding.v4.state';
import { addSavedCard } from './domain/cards/saved.cards.action';
import { getSavedCards } from './domain/cards/saved.cards.feature';

describe('root store', () => {
  let store: Store<AppState>;
  // Takes a snapshot: every call reads the state as it is at that moment. Call it again after a
  // dispatch instead of keeping an earlier result.
  const state = () => store.selectSignal((all) => all)();
  // Holds just the fields these tests need, hence the cast. The id is a number on purpose, as a
  // later test selects this record with the string '1'.
  const owner = {
    id: 1,
    accessType: EPlatformAccessType.NORMAL_CLIENT,
    company: { id: 7, companyName: 'Northgate' },
    companySettings: { allowTopupViaCard: true, forcedPobo: true },
  } as UserRecord;

  beforeEach(() => {
    store = TestBed.inject(Store);
  });

  it('clears every slice on logout', () => {
    const permission = { id: 1, name: 'Manage Team' };
    // The actions touch different parts of the state, among them the team permissions, a slice
    // that is registered separately and is not in initialAppState.
    for (const action of [
      SetToken('a'),
      SetProfile(owner),
      TogglePlatformUI(true),
      PushNotification({ id: 1 }),
      setAvailableTeamPermissions({ permissions: [permission], reArrangePermissions: false }),
    ])
      store.dispatch(action);
    // Proves that the permission was really set. Without this check the false after the logout
    // could also mean that it had never arrived.
    expect(store.selectSignal(companyHasManageTeamAccess)()).toBe(true);

    store.dispatch(Logout());
    // A partial match, because the state also holds the separately registered slices, for which
    // initialAppState has no keys. The permission selector checked next covers one of those.
    expect(state()).toMatchObject(initialAppState);
    expect(store.selectSignal(companyHasManageTeamAccess)()).toBe(false);
  });

  it('has session selectors that work before anyone has signed in', () => {
    // The selectors are looked up by name so that the name can be passed to expect as well, which
    // then tells which one failed. Undefined, null and false all pass; what counts is that none
    // throws while there is no profile.
    for (const name of ['getCompanyId', 'getCompanyName', 'isClientSuperAdmin', 'isAdminUser', 'isCompanyKYBApproved'])
      expect(store.selectSignal((session as any)[name])(), name).toBeFalsy();
    expect(store.selectSignal(getFavouriteCurrencies)()).toBeUndefined();
  });

  it('blocks card top-ups without touching other settings', () => {
    // Dispatched before there is a profile: the reducer must leave null alone and not build a
    // profile that holds nothing but settings.
    store.dispatch(BlockCardTopUp());
    expect(state().auth.profile).toBeNull();
    store.dispatch(SetProfile(owner));
    store.dispatch(BlockCardTopUp());
    // Compares the settings as a whole, so a lost forcedPobo would fail the test. The time of
    // blocking is set while the action is handled and can only be checked by its type.
    expect(state().auth.profile?.companySettings).toEqual({
      allowTopupViaCard: false,
      forcedPobo: true,
      cardTopUpBlockedAt: expect.any(Date),
    });
  });

  it('adds pushed notifications at the top and counts them, even without a list', () => {
    // Puts undefined where the list belongs, so the first push has to start a new one. The two
    // pushes then give ids 2, 1 in that order and a count of 2.
    store.dispatch(SetNotifications(undefined as any));
    store.dispatch(PushNotification({ id: 1 }));
    store.dispatch(PushNotification({ id: 2 }));
    store.dispatch(ToggleNotifications());
    expect(state().common).toMatchObject({
      notifications: [{ id: 2 }, { id: 1 }],
      unreadNotificationCount: 2,
      isNotificationsOpen: true,
    });
  });

  it('finds records by id, whether number or string', () => {
    store.dispatch(AddNotes({ id: 5 }));
    // The note was added with the number 5 and is deleted with the string '5'. A strict comparison
    // of the two would leave it in the list.
    store.dispatch(DeleteNotes('5'));
    const offer: MarketplaceOffer = { id: 1, state: 'offered', amount: 100, rate: 1.16, destinationOrderId: 5 };
    store.dispatch(ToggleSelectedOffer(offer, true));
    store.dispatch(ToggleSelectedOffer({ ...offer, id: 2 }, true));
    // Offers 1 and 2 are selected at this point. An update to offer 1 takes it out of the
    // selection, so offer 2 alone remains, still with the rate 1.16.
    store.dispatch(UpdateOffer({ ...offer, rate: 1.17 }));
    // No documents are loaded yet, so there is nothing to update and the list must stay null.
    // Adding one afterwards does create the list.
    store.dispatch(UpdateDocument({ id: 3 }));
    expect(state().config.documents).toBeNull();
    store.dispatch(AddDocument({ id: 3 }));
    // A reload may list a document before the response to its upload arrives.
    store.dispatch(AddDocument({ id: 3 }));
    // Lists for different countries are kept side by side: the one for KE must not replace the one
    // for NG.
    for (const country of ['NG', 'KE']) store.dispatch(SetFlutterWaveBankList({ country, Banks: [] }));
    expect(state().admin.notes).toEqual([]);
    expect(state().admin.selectedOffers).toEqual([{ ...offer, id: 2 }]);
    expect(state().config.documents).toEqual([{ id: 3 }]);
    expect(state().config.flutterwaveBankList.map(({ country }) => country)).toEqual(['NG', 'KE']);
  });

  it('treats documents as approved only if there are some and all of them are', () => {
    const { BUSINESS_DOCUMENTS, SUPPORTING_DOCUMENTS } = EDocumentCategoriesV4;
    store.dispatch(
      SetDocumentsV4([
        { id: 1, documentType: BUSINESS_DOCUMENTS, status: EDocumentStatus.APPROVED },
        { id: 2, documentType: BUSINESS_DOCUMENTS, status: EDocumentStatus.PENDING, shareholderId: 4 },
      ]),
    );
    // Document 1 has no shareholder and counts for the company; document 2 belongs to shareholder
    // 4. The company is therefore approved, the shareholders are not, and the business category is
    // approved for the company although document 2 in the same category is pending. The last
    // result guards the empty case: there are no supporting documents, and a plain every on an
    // empty list would give true.
    const results = [
      documents.checkIfAllCompanyDocumentsApproved(),
      documents.checkIfAllShareholderDocumentsApproved(),
      documents.checkIfCompanyCategoryDocumentsApproved(BUSINESS_DOCUMENTS),
      documents.checkIfCompanyCategoryDocumentsApproved(SUPPORTING_DOCUMENTS),
    ].map((selector) => store.selectSignal(selector)());
    expect(results).toEqual([true, false, true, false]);
  });

  it('shows operators what the applicant has entered', () => {
    const company = { type: EBusinessEntityType.INDIVIDUAL_BUSINESS };
    const progress = [{ state: EOnboardingState.COMPANY_DOCUMENTS, percentageCompleted: 50 }];
    const riskAssessment = [{ questionId: 2, answer: 'Yes' }];
    const selectedProducts = [EProduct.PAY];
    store.dispatch(SetApplicantData({ id: 1, companyId: 7, company, progress, riskAssessment, selectedProducts }));
    expect(store.selectSignal(applicant.isApplicantSoleTrader)()).toBe(true);
    expect(store.selectSignal(applicant.getApplicantProgress)()).toEqual(progress);
    expect(store.selectSignal(applicant.getApplicantSelectedProducts)()).toEqual([EProduct.PAY]);
    // The applicant has answered question 2, but the questions themselves aren't loaded, so there
    // is nothing to attach the answer to and the list is empty.
    expect(store.selectSignal(applicant.getApplicantQuestionAnswers)()).toEqual([]);

    const onboardingQuestions = [1, 2].map((id) => ({ id, title: `Question ${id}`, type: 'YES/NO' }));
    // Replaces the onboarding slice with one that has questions 1 and 2, and keeps the applicant
    // from the store. The result follows the questions, not the answers: question 1 stays in the
    // list with an undefined answer, and question 2 gets 'Yes'.
    const stateWithQuestions = { ...state(), [ONBOARDING_V4_FEATURE]: { onboardingQuestions } };
    expect(applicant.getApplicantQuestionAnswers(stateWithQuestions).map(({ answer }) => answer)).toEqual([
      undefined,
      'Yes',
    ]);
  });

  it('finds the selected client once the clients are loaded', () => {
    expect(store.selectSignal(getActiveItem)()).toBeUndefined();
    // The string '1' has to find the record with the number 1. toBe demands the very same object,
    // not a copy.
    expect(getActiveItem({ [ADMIN_CLIENTS_FEATURE]: { items: [owner], activeUserId: '1' } })).toBe(owner);
    expect(getActiveItem({ [ADMIN_CLIENTS_FEATURE]: { items: [owner], activeUserId: null } })).toBeUndefined();
  });

  it('adds pushed cards, and pushed replies only to the open note', () => {
    store.dispatch(addSavedCard({ card: { id: 1 } }));
    store.dispatch(addSavedCard({ card: { id: 2 } }));
    // Cards are appended, so the oldest comes first, the opposite of the notifications above.
    expect(store.selectSignal(getSavedCards)()).toEqual([{ id: 1 }, { id: 2 }]);

    const reply = { id: 9, parentNoteId: 7 };
    // The reply is sent three times: before AdminNotesService exists, after it was created but
    // with no note open, and with note 7 open. Only the last may be kept, since its parentNoteId
    // is 7. The reply to note 8 is dropped because another note is open.
    store.dispatch(activeThreadAddReply({ note: reply }));
    TestBed.inject(AdminNotesService);
    store.dispatch(activeThreadAddReply({ note: reply }));
    store.dispatch(activeThread({ note: { id: 7 } }));
    store.dispatch(activeThreadAddReply({ note: reply }));
    store.dispatch(activeThreadAddReply({ note: { id: 10, parentNoteId: 8 } }));
    expect(store.selectSignal(getActiveThreadReplies)()).toEqual([reply]);
  });
});
