/*
 * Runs the real root store, with all its reducers and meta reducers, and checks it through
 * dispatched actions and selectors. Each test gets a new store from `beforeEach`, so no state
 * passes from one to the next. The cases cover logging out, reading before sign-in, and the edge
 * cases of lists, ids and approvals.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { EPlatformAccessType, UserRecord } from '@app/shared/models/client/user.record';
import { EDocumentCategoriesV4 } from '@app/shared/models/document.category';
import { AddNotes, DeleteNotes, ToggleSelectedOffer, UpdateOffer } from './admin/admin.action';
import { BlockCardTopUp, Logout, SetProfile, SetToken } from './auth/auth.action';
import { companyHasManageTeamAccess, setAvailableTeamPermissions } from './client-team/client.team.permissions';
import { PushNotification, SetNotifications, ToggleNotifications } from './common/common.action';
import { AddDocument, SetDocumentsV4, SetFlutterWaveBankList, TogglePlatformUI } from './config/config.action';
import * as selectors from './index.selector';
import { AppState, initialAppState } from './index.state';
import { provideRootStore } from './root.features';

describe('root store', () => {
  let store: Store<AppState>;
  // Makes a new signal on each call, so it gives the state after the latest dispatch.
  const state = () => store.selectSignal((all) => all)();
  const owner = {
    id: 1,
    accessType: EPlatformAccessType.NORMAL_CLIENT,
    company: { id: 7, companyName: 'Northgate' },
    companySettings: { allowTopupViaCard: true, forcedPobo: true },
  } as UserRecord;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideRootStore()] });
    store = TestBed.inject<Store<AppState>>(Store);
  });

  it('keeps nothing over a logout, in no slice', () => {
    const permission = { id: 1, name: 'Manage Team' };
    // Fills several root slices and one that was added by `provideState`, as the two kinds are
    // reset in different ways.
    for (const action of [
      SetToken('a'),
      SetProfile(owner),
      TogglePlatformUI(true),
      PushNotification({ id: 1 }),
      setAvailableTeamPermissions({ permissions: [permission], reArrangePermissions: false }),
    ])
      store.dispatch(action);
    // Has to be true first, or the false after the logout would prove nothing.
    expect(store.selectSignal(companyHasManageTeamAccess)()).toBe(true);

    store.dispatch(Logout());
    // `toMatchObject` allows further keys, which the slices outside `AppState` need. One of those
    // is therefore checked on its own in the next line.
    expect(state()).toMatchObject(initialAppState);
    expect(store.selectSignal(companyHasManageTeamAccess)()).toBe(false);
  });

  it('answers before anyone has signed in', () => {
    // The name goes to `expect` as its message, so a failure in the loop tells which selector
    // broke.
    for (const name of ['getCompanyId', 'getCompanyName', 'isClientSuperAdmin', 'isAdminUser', 'isCompanyKYBApproved'])
      expect(store.selectSignal((selectors as any)[name])(), name).toBeFalsy();
    expect(store.selectSignal(selectors.getFavouriteCurrencies)()).toBeUndefined();
  });

  it('blocks card top-ups without touching other settings', () => {
    store.dispatch(BlockCardTopUp());
    // Without a profile there is nothing to block, and the action must not create a partial one.
    expect(state().auth.profile).toBeNull();
    store.dispatch(SetProfile(owner));
    store.dispatch(BlockCardTopUp());
    // `toEqual` compares the whole object, so it would also catch a lost `forcedPobo`. The time of
    // blocking varies, so only its type is checked.
    expect(state().auth.profile?.companySettings).toEqual({
      allowTopupViaCard: false,
      forcedPobo: true,
      cardTopUpBlockedAt: expect.any(Date),
    });
  });

  it('puts pushed notifications first and counts them, also without a list', () => {
    // Puts the slice in the state without a list, which the first push then has to replace with an
    // array.
    store.dispatch(SetNotifications(undefined as any));
    store.dispatch(PushNotification({ id: 1 }));
    store.dispatch(PushNotification({ id: 2 }));
    store.dispatch(ToggleNotifications());
    // Two pushes onto no list give a count of 2, with the later id 2 in front.
    expect(state().common).toMatchObject({
      notifications: [{ id: 2 }, { id: 1 }],
      unreadNotificationCount: 2,
      isNotificationsOpen: true,
    });
  });

  it('finds records by their id, as number or as text', () => {
    store.dispatch(AddNotes({ id: 5 }));
    // The note was added with the number 5 and is deleted by the text `'5'`, so a strict
    // comparison of the two would leave it in the list.
    store.dispatch(DeleteNotes('5'));
    store.dispatch(ToggleSelectedOffer({ id: 1, state: 'offered' }, true));
    // The same id updates the selected offer in place: one entry remains, now `accepted`.
    store.dispatch(UpdateOffer({ id: 1, state: 'accepted' }));
    store.dispatch(AddDocument({ id: 3 }));
    // A second country must add to the bank lists and not replace the first.
    for (const country of ['NG', 'KE']) store.dispatch(SetFlutterWaveBankList({ country, Banks: [] }));
    expect(state().admin.notes).toEqual([]);
    expect(state().admin.selectedOffers).toEqual([{ id: 1, state: 'accepted' }]);
    expect(state().config.documents).toEqual([{ id: 3 }]);
    expect(state().config.flutterwaveBankList.map(({ country }) => country)).toEqual(['NG', 'KE']);
  });

  it('takes documents as approved only when there are some, and all are', () => {
    const { BUSINESS_DOCUMENTS, SUPPORTING_DOCUMENTS } = EDocumentCategoriesV4;
    // Both documents are business documents, but the pending one belongs to shareholder 4 and so
    // doesn't count for the company.
    store.dispatch(
      SetDocumentsV4([
        { id: 1, documentType: BUSINESS_DOCUMENTS, status: 'APPROVED' },
        { id: 2, documentType: BUSINESS_DOCUMENTS, status: 'PENDING', shareholderId: 4 },
      ]),
    );
    const answers = [
      selectors.checkIfAllCompanyDocumentsApproved(),
      selectors.checkIfAllShareholderDocumentsApproved(),
      selectors.checkIfCompanyCategoryDocumentsApproved(BUSINESS_DOCUMENTS),
      selectors.checkIfCompanyCategoryDocumentsApproved(SUPPORTING_DOCUMENTS),
    ].map((selector) => store.selectSignal(selector)());
    // In order: the company's only document is approved; the shareholder's is pending; the
    // business category looks at document 1 alone; the supporting category has no documents, which
    // counts as not approved.
    expect(answers).toEqual([true, false, true, false]);
  });
});
