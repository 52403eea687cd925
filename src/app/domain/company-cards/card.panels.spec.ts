/*
 * Runs the classic and v4 card panels with the real store and effects against a back end that is
 * faked in an HTTP interceptor. A test fills `responses`, opens a panel with `open`, acts on it,
 * and then checks the requests in `sent`, the cards in the store or the rendered text. Before each
 * test the requests and responses are cleared, and the store gets one currency, a profile and one
 * card. Permissions are all granted unless a test replaces the check.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  HttpErrorResponse,
  HttpInterceptorFn,
  HttpResponse,
  provideHttpClient,
  withInterceptors,
} from '@angular/common/http';
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { of, throwError } from 'rxjs';

import { layerStub } from '@brio/layer.testing';
import { NoticesService } from '@brio/notices.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetProfile } from '@app/core/session/auth.action';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import { setCompanyCard } from '@app/domain/company-cards/company.cards.action';
import * as effects from '@app/domain/company-cards/company.cards.effects';
import { getCompanyCardItems } from '@app/domain/company-cards/company.cards.feature';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import {
  ECartaCardOperationFlag as Flag,
  ECartaCardStatus as Status,
  ECorporateCardTransactionMode as Mode,
  ECorporateCardType,
} from '@app/domain/company-cards/lumra.cards';
import { cardActions } from './card.actions';
import { LumraCardsFilters } from './cards.filters';
import { CardOptionsComponent } from './classic/card-options.component';
import { CardSettingsComponent } from './classic/card-settings.component';
import { CorporateCardsComponent } from './classic/corporate-cards.component';
import { newCardUsers } from './classic/new.card.users';
import { RequestCardComponent } from './classic/request-card.component';
import { shownBriefly } from './classic/shown.briefly';
import { UserCardsComponent } from './classic/user-cards.component';
import { CardSwitchesComponent } from './v4/card-switches.component';
import { CorporateCardComponent } from './v4/corporate-card.component';
import { EditSpendingSidepanelComponent } from './v4/edit-spending-sidepanel.component';
import { OrderCardComponent } from './v4/order-card.component';
import { SpendingSummaryComponent } from './v4/spending-summary.component';
import { TermsConditionComponent } from './v4/terms-condition.component';

/**
 * Only the type and the monthly limit vary. The fixed daily 50 and weekly 200 show whether a
 * change to one limit keeps the others.
 */
const limit = (type: Mode, monthlyLimit: string) => ({ type, dailyLimit: '50', weeklyLimit: '200', monthlyLimit });
/**
 * Shared by the tests, which spread it into a copy when they need another value. It has a limit
 * and a setting for online payments only, so the other kinds of payment count as missing or off.
 */
const card: CorporateCard = {
  id: 12,
  reference: 'C-12',
  status: Status.ACTIVATE,
  cardType: ECorporateCardType.VIRTUAL,
  lastFourDigits: '2208',
  cardHolderFirstName: 'Mara',
  cardHolderLastName: 'Okafor',
  cardHolderEmbossedName: 'MARA OKAFOR',
  associatedUserReference: 'P-1',
  maxTransactionAmount: '100',
  limits: [limit(Mode.ONLINE, '500')],
  settings: { online: true },
};
/**
 * The stray spaces in the name check how it is split into first and last name. The country differs
 * from that of the company in the profile, so a mix-up of the two would show in the order.
 */
const officer = {
  id: 7,
  fullName: ' Priya  Anand Nair ',
  email: 'priya@northgate.example',
  countryCode: '+44',
  telephone: '7700900187',
  dob: '1988-07-09T00:00:00.000Z',
  addressLine1: '52 Beech Road',
  city: 'Manchester',
  zipcode: 'M21 9EG',
  country: 'Germany',
  isUBOApproved: true,
};

describe('the panels of a card', () => {
  // Holds the requests of the current test in the order in which they were sent, including those
  // that load data.
  const sent: { method: string; url: string; body: any }[] = [];
  // The keys are fragments of "METHOD url ", and the values are response bodies, or an `Error` for
  // a request that should fail.
  let responses: Record<string, unknown> = {};
  const backEnd: HttpInterceptorFn = ({ method, urlWithParams, body }) => {
    const url = urlWithParams.replace('/cards-api', '');
    sent.push({ method, url, body });
    // The first key found in the text wins, so the order of the keys matters when several fit. The
    // space at the end lets a key mark the end of the URL: "GET /cards/C-12 " matches the card
    // itself, but not "/cards/C-12/spending".
    const [, response] = Object.entries(responses).find(([name]) => `${method} ${url} `.includes(name)) ?? [];
    // The message goes into the body of a 400 response, from where the panels show it.
    if (response instanceof Error)
      return throwError(() => new HttpErrorResponse({ status: 400, error: { message: response.message } }));
    // The default body passes for an empty list as well as for an empty result, so a test only has
    // to define the responses it depends on.
    return of(new HttpResponse({ status: 200, body: response ?? { items: [], metadata: { total: 0 }, result: {} } }));
  };
  // Leaves out the loading of data, so that tests can state exactly which changes were sent.
  const changeRequests = () => sent.filter(({ method }) => method !== 'GET');
  // Reads the store anew at each call, so it can be compared before and after an action.
  const listedCards = () => TestBed.inject(Store).selectSignal(getCompanyCardItems)();

  // Sets the inputs before waiting, so that they have their values when the panel first renders.
  // The instance is returned as `any`, which lets tests use its members whatever their visibility.
  async function open<T>(panel: Type<T>, inputs: object) {
    const fixture = TestBed.createComponent(panel);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    const element: HTMLElement = fixture.nativeElement;
    return { fixture, element, panel: fixture.componentInstance as any };
  }

  beforeEach(() => {
    // Emptied in place, as the interceptor and the helpers share this one array.
    sent.length = 0;
    responses = {};
    // The stub objects are created anew for each test, so a test can overwrite
    // `checkIfPermissionExist` without affecting the next one.
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([backEnd])),
        onceOnlyStub,
        provideEffects(effects),
        provideRouter([]),
        { provide: DialogRef, useValue: layerStub() },
        { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
      ],
    });
    // These have to come before a panel is opened, as panels read the currencies, the company and
    // the cards from the store. Currency 3 and company 501 turn up again in the expected requests.
    const store = TestBed.inject(Store);
    store.dispatch(SetCurrencies([{ id: 3, currencyName: 'GBP', isCardSupported: true }] as never));
    store.dispatch(SetProfile({ id: 101, company: { id: 501, country: 'United Kingdom' } } as never));
    store.dispatch(setCompanyCard({ payload: { items: [card], metadata: { total: 1 } } }));
  });

  // The client's company is 611, while the operator's own profile has 501, so a query that took
  // the company from the profile would fail here.
  it('show an operator the cards of one client, without a way to order any', async () => {
    const overrideUser = { id: 104, company: { id: 611 }, profile: { reference: 'P-104' } };
    const { element } = await open(CorporateCardComponent, { isAdmin: true, overrideUser });
    expect(element.textContent).not.toContain('Order card');
    await open(UserCardsComponent, { isAdmin: true, overrideUser });
    // `sent` isn't cleared between the two panels, so the exact comparison also shows that each
    // panel sent one request and nothing else. Only the second one narrows the query to a user.
    const queries = sent.map(({ url }) => new URLSearchParams(url.split('?')[1]));
    expect(queries.map((query) => [query.get('companyId'), query.get('userReference')])).toEqual([
      ['611', null],
      ['611', 'P-104'],
    ]);
  });

  // The first value only completes the name of the test.
  it.each<[string, Type<unknown>]>([
    ['classic', CorporateCardsComponent],
    ['new', CorporateCardComponent],
  ])('list a card of an unknown type under its own name, in the %s interface', async (_, list) => {
    // The type isn't in the enum, so the text "Single Use" has to be derived from the code
    // "SINGLE_USE" itself.
    responses = { 'GET /cards?': { items: [{ ...card, cardType: 'SINGLE_USE' }], metadata: { total: 1 } } };
    const { element } = await open(list, {});
    expect(element.textContent).toContain('Single Use');
  });

  // A new search or page size makes the old page number meaningless, so both go back to page 1,
  // while `setPage` keeps the other filters.
  it('keep the filters while paging, and return to page 1 when the query changes', async () => {
    const filters = TestBed.runInInjectionContext(() => new LumraCardsFilters());
    filters.setCardType(ECorporateCardType.VIRTUAL);
    filters.setSearchQuery('mara');
    filters.setPage(2);
    filters.setSearchQuery('');
    filters.setPage(3);
    filters.setPageSize(10);
    // Six calls lead to five requests: `setCardType` sends none by itself, and its filter first
    // appears along with the search for "mara". Clearing the search drops the parameter instead of
    // sending it empty.
    expect(sent.map(({ url }) => url.replace('&listAll=false', ''))).toEqual([
      '/cards?cardType=VIRTUAL&searchQuery=mara&page=1&customPageSize=5',
      '/cards?cardType=VIRTUAL&searchQuery=mara&page=2&customPageSize=5',
      '/cards?cardType=VIRTUAL&page=1&customPageSize=5',
      '/cards?cardType=VIRTUAL&page=3&customPageSize=5',
      '/cards?cardType=VIRTUAL&page=1&customPageSize=10',
    ]);
  });

  it('price an order by the number of cards in the company, and send the date of birth as the same day', async () => {
    // The list of cards is empty but its total is 12, so only a panel that reads the total gets
    // the price right. Of the two officers, one isn't approved.
    responses = {
      '/officer/': { items: [officer, { ...officer, id: 8, isUBOApproved: false }] },
      'GET /cards?': { items: [], metadata: { total: 12 } },
      '/profile/wallets/currencies/': { wallet: { id: 3, balance: '40.00' } },
      'POST /cards ': { card: { ...card, id: 13 } },
    };
    const { panel, fixture } = await open(OrderCardComponent, { cardType: ECorporateCardType.VIRTUAL });
    // The officer with `isUBOApproved: false` isn't offered.
    expect(panel.users.options()).toHaveLength(1);
    // One row per page is enough, as the panel needs the total and not the cards.
    expect(sent.find(({ url }) => url.startsWith('/cards?'))?.url).toBe(
      '/cards?companyId=501&page=1&customPageSize=1&listAll=false',
    );
    // The person is chosen between the first call and the three of the loop, in which `step` only
    // counts: 2, 3 and 4.
    panel.changeStepper();
    panel.updateCardUser(officer);
    for (let step = 2; step < 5; step++) panel.changeStepper();
    await fixture.whenStable();
    // The count decides this price: with 3 cards, a virtual one for England costs 0 according to
    // `feeOfCard`, but this company has 12.
    expect(panel.feeAmount()).toBe('7.50 USD');
    // A first name of spaces counts as missing. The panel then returns to step 3, where the
    // details are, and sends no order.
    panel.detailForm.patchValue({ firstName: ' ' });
    await panel.createCard();
    expect([panel.step(), changeRequests().some(({ url }) => url.endsWith('/cards'))]).toEqual([3, false]);
    // A country code without a number isn't enough either, although the text isn't empty.
    panel.detailForm.patchValue({ firstName: 'Priya', mobileNumber: '+44-' });
    await panel.createCard();
    expect(changeRequests().some(({ url }) => url.endsWith('/cards'))).toBe(false);
    panel.detailForm.patchValue({ mobileNumber: '+44-7700900187' });
    await panel.createCard();
    // The order is the last change sent. Taking out `cardUser` allows an exact comparison of the
    // rest, which shows that a virtual card is ordered without a delivery address, while the
    // person is compared loosely below.
    const { cardUser, ...order } = changeRequests().at(-1)!.body;
    expect(order).toEqual({ currencyId: 3, type: 'VIRTUAL', isShareholder: true });
    // "+44-7700900187" is split at the hyphen into the code and the number, and the name into
    // "Priya" and "Anand Nair". The date of birth must leave as it came, since a conversion
    // through local time could move it to the day before. The delivery country is the company's
    // and not the officer's Germany, while the home address is the officer's, with an empty second
    // line.
    expect(cardUser).toMatchObject({
      title: 'Mr',
      gender: 'M',
      familyStatus: 'S',
      firstName: 'Priya',
      lastName: 'Anand Nair',
      dateOfBirth: '1988-07-09T00:00:00.000Z',
      nationalityCode: '+44',
      phoneNumber1: '7700900187',
      addressData: [
        { addressCategory: 'DA', country: 'United Kingdom' },
        { addressCategory: 'HA', addressLine1: '52 Beech Road', addressLine2: '' },
      ],
    });
    // The new card is put in front of the one that was listed already.
    expect(listedCards().map(({ id }) => id)).toEqual([13, 12]);
  });

  // Finds the term by its exact text and reads the element right after it, so the pair has to stay
  // adjacent in the template.
  it('list the delivery of a virtual card with the fee that is charged for it', async () => {
    const { element } = await open(TermsConditionComponent, {});
    const name = [...element.querySelectorAll('dt')].find((line) => line.textContent === 'Delivery of a virtual card')!;
    expect(name.nextElementSibling!.textContent).toBe('As for physical cards');
  });

  it('show new limits everywhere once they are accepted, and no form for limits that the card lacks', async () => {
    // The card has an online limit only, so just one of the forms may appear.
    const inputs = { selectedCard: card, onlineSpendingLimit: card.limits![0] };
    const { panel, element } = await open(EditSpendingSidepanelComponent, inputs);
    expect(element.querySelectorAll('form')).toHaveLength(1);
    // Typed with a thousands separator, which has to be gone by the time the limit is sent as
    // "1200".
    panel.updateDraft(panel.online, 'monthlyLimit', '1,200');
    const cardResponse = { 'GET /cards/C-12 ': { card } };
    // The first attempt is refused, and the list must still show the old limits afterwards. This
    // fails if the store is updated before the back end has answered.
    responses = { ...cardResponse, '/limits': new Error('Too much.') };
    await panel.updateOnline();
    expect(listedCards().at(0)!.limits).toEqual(card.limits);
    // The accepted response carries no limits, so the new values in the list must come from what
    // was entered.
    responses = { ...cardResponse, '/limits': { cardLimit: {} } };
    await panel.updateOnline();
    // The unchanged daily and weekly limits are sent along with the new monthly one.
    expect(changeRequests().at(-1)!.body).toEqual(limit(Mode.ONLINE, '1200'));
    expect(listedCards().at(0)!.limits).toEqual([limit(Mode.ONLINE, '1200')]);
    // The panel's own card must change too, or it would go on showing the old limits while open.
    expect(panel.selectedCard().limits).toEqual([limit(Mode.ONLINE, '1200')]);
  });

  it('abbreviate limits, but not the amounts spent', async () => {
    // Covers three cases: 18.4 is padded to "18.40", 1234 gets its separator and decimals instead
    // of becoming "1.2K", and zero is shown as a plain "0". The limits 2500 and 12000 become
    // "2.5K" and "12K".
    responses = { 'GET /cards/C-12/spending': { todayUsage: 18.4, weeklyUsage: 1234, monthlyUsage: 0 } };
    const limits = [{ type: Mode.ONLINE, dailyLimit: '50', weeklyLimit: '2500', monthlyLimit: '12000' }];
    const { element } = await open(SpendingSummaryComponent, { selectedCard: { ...card, limits } });
    for (const text of ['18.40 of 50', '1,234.00 of 2.5K', '0 of 12K'])
      expect(element.textContent.replace(/\s+/g, ' ')).toContain(text);
  });

  it('turn a switch back if its change is refused', async () => {
    responses = { 'GET /cards/C-12 ': { card }, '/settings': new Error('Not now.') };
    const { element, fixture } = await open(CardSwitchesComponent, { card });
    const online = element.querySelector('input')!;
    // The card's online setting is on, so this click asks to turn it off.
    online.click();
    await fixture.whenStable();
    // The browser has already unticked the box by itself, so the panel has to tick it again after
    // the refusal.
    expect(online.checked).toBe(true);
    // Only the switch that changed is sent, not the whole settings.
    expect(changeRequests()).toEqual([expect.objectContaining({ method: 'PATCH', body: { online: false } })]);
    expect(TestBed.inject(NoticesService).lastText).toBe('Not now.');
  });

  it('save each switch on its own, even while another is being saved', async () => {
    responses = { 'GET /cards/C-12 ': { card } };
    const { element, fixture } = await open(CardSwitchesComponent, { card });
    // Both clicks come before any waiting, so the second save starts while the first is still
    // under way. Each body must hold its own switch only: online goes from on to off, and
    // contactless, which the card lacks, goes on.
    for (const box of [...element.querySelectorAll('input')].slice(0, 2)) box.click();
    await fixture.whenStable();
    expect(changeRequests().map(({ body }) => body)).toEqual([{ online: false }, { contactless: true }]);
  });

  it('save spending settings on top of the current card, together with the conversion switch', async () => {
    // The back end has a newer embossed name than the card that the panel was given. Saving must
    // not write the old name back.
    responses = { 'GET /cards/C-12 ': { card: { ...card, cardHolderEmbossedName: 'M OKAFOR' } } };
    const { panel } = await open(CardOptionsComponent, { selectedCard: card });
    await panel.refresh();
    // The switch only records an edit. Nothing is sent until the spending settings are saved.
    panel.toggle({ checked: true });
    expect(changeRequests()).toEqual([]);

    // The edits are handed from one panel to the other as an input, which is how the switch ends
    // up in the same request as the amount.
    const settings = await open(CardSettingsComponent, { selectedCard: panel.card(), edits: panel.edits() });
    // Zero is refused with a message and without a request, as the exact list of changes at the
    // end confirms.
    settings.panel.maxTransactionAmount.set('0');
    await settings.panel.updateCardSpendingSettings();
    await settings.fixture.whenStable();
    expect(settings.element.textContent).toContain('Maximum transaction amount should be greater than zero.');
    settings.panel.maxTransactionAmount.set('150.5');
    await settings.panel.updateCardSpendingSettings();
    // A single request holds the whole card: the newer name from the back end, the switch from the
    // first panel and the amount from the second.
    expect(changeRequests().map(({ body }) => body)).toEqual([
      { ...card, cardHolderEmbossedName: 'M OKAFOR', allowAutoConvert: true, maxTransactionAmount: '150.5' },
    ]);
  });

  // The last column is the status code that must be sent, or `undefined` if the action must be
  // refused without a request. An operator's block sends "T" and a user's "S", and a user can lift
  // only the latter.
  it.each([
    ['block', false, Status.ACTIVATE, 'S'],
    ['block', true, Status.ACTIVATE, 'T'],
    ['unblock', false, Status.SUSPENDED, 'A'],
    ['unblock', true, Status.TEMPORARILY_BLOCKED, 'A'],
    ['unblock', false, Status.TEMPORARILY_BLOCKED, undefined],
    ['delete', false, Status.ACTIVATE, 'B'],
  ] as const)('%s a card (operator: %s) with the status %s: %s', async (action, isAdmin, status, result) => {
    const currentCard = { ...card, status };
    // The response to the change still has the card as active. A blocked card must nevertheless be
    // listed with the status that was requested, so the list can't simply copy the response.
    responses = { '/status': { card }, 'GET /cards/C-12 ': { card: currentCard } };
    // The list gets the same status as the back end, so that the two agree before the action
    // starts.
    TestBed.inject(Store).dispatch(setCompanyCard({ payload: { items: [currentCard], metadata: { total: 1 } } }));
    const actions = TestBed.runInInjectionContext(cardActions);
    expect(await actions.perform(action, currentCard, { isAdmin })).toBe(!!result);
    // Without a request there is no first element, and the expression is `undefined`, as the
    // refused case expects.
    expect(changeRequests()[0]?.body.status).toBe(result);
    // After a refusal the listed status stays as it was.
    expect(listedCards().at(0)!.status).toBe(result ?? status);
  });

  it.each([
    [false, ['Lumra has blocked this card', 'Transactions,Controls']],
    [true, ['Unblock this card', 'Transactions,Controls,Replace']],
  ])(
    'let only operators unblock or replace a card that Lumra has blocked (operator: %s)',
    async (isAdmin, expected) => {
      const selectedCard = { ...card, status: Status.TEMPORARILY_BLOCKED };
      // The panel looks up the current status in the list, so the blocked card has to be there and
      // not just in the input.
      TestBed.inject(Store).dispatch(setCompanyCard({ payload: { items: [selectedCard], metadata: { total: 1 } } }));
      const { panel, element, fixture } = await open(CardOptionsComponent, { selectedCard, isAdmin });
      // The heading that is checked belongs to the controls, so their tab has to be selected
      // first.
      panel.selectedAction.set('controls');
      await fixture.whenStable();
      const tabs = [...element.querySelectorAll('[role=tab]')].map((tab) => tab.textContent!.trim());
      // The tabs are joined with commas by the template string, which allows one comparison of
      // heading and tabs.
      expect([element.querySelector('app-card-state-actions h3')!.textContent, `${tabs}`]).toEqual(expected);
    },
  );

  it('reuse a person who was added for an earlier card', async () => {
    // The user and the profile have different ids, 188 and 88. The result must carry 88, the id of
    // the profile.
    const profile = { id: 88, firstName: 'Rowan', lastName: 'Blake', email: 'rowan@blake.example' };
    responses = { 'GET /api/companies/501/users': { items: [{ id: 188, profile }], metadata: { total: 1 } } };
    // The email address differs from the listed one only in its capital letter, and still counts
    // as the same person.
    const person = { ...profile, email: 'Rowan@blake.example', telephone: '+44-7700900318', dob: null };
    const existingUser = await TestBed.runInInjectionContext(newCardUsers).create(person as never, 501);
    expect([existingUser, changeRequests()]).toEqual([
      { id: 88, firstName: 'Rowan', lastName: 'Blake', isKnown: true },
      [],
    ]);
    responses['POST /api/companies/501/users'] = new Error('Someone uses this email address already.');
    // The same email address with another first name isn't taken for the same person. The creation
    // is attempted, and its refusal has to reach the caller with the message intact.
    const creation = TestBed.runInInjectionContext(newCardUsers).create({ ...person, firstName: 'Ada' } as never, 501);
    await expect(creation).rejects.toMatchObject({ error: { message: 'Someone uses this email address already.' } });
  });

  it('show users who can only read cards the PIN of their own card, and no other', async () => {
    TestBed.inject(AppDataService).checkIfPermissionExist = () => false;
    const tabsFor = async (reference: string) => {
      // The card belongs to P-1. The profile must be set before the panel opens, and no permission
      // is granted, so ownership alone decides about the PIN.
      TestBed.inject(Store).dispatch(SetProfile({ id: 102, profile: { reference } } as never));
      const { element } = await open(CardOptionsComponent, { selectedCard: card });
      return [...element.querySelectorAll('[role=tab]')].map((tab) => tab.textContent!.trim());
    };
    expect([await tabsFor('P-1'), await tabsFor('P-2')]).toEqual([['Transactions', 'PIN'], ['Transactions']]);
  });

  it('offer users who can only read cards the security code of their own card, and no other', async () => {
    TestBed.inject(AppDataService).checkIfPermissionExist = () => false;
    TestBed.inject(Store).dispatch(SetProfile({ id: 102, profile: { reference: 'P-2' } } as never));
    const ownCard = { ...card, id: 13, reference: 'C-13', associatedUserReference: 'P-2' };
    // Both cards are in the company's list, but only the second belongs to the signed-in user,
    // P-2.
    responses = { 'GET /cards?': { items: [card, ownCard], metadata: { total: 2 } } };
    const { element } = await open(CorporateCardsComponent, { cardOwner: 'company' });
    const rows = [...element.querySelectorAll('tbody tr')].map((row) => row.textContent!.includes('Show code'));
    expect(rows).toEqual([false, true]);
  });

  it('offer a user who orders a card only what their other permissions allow', async () => {
    responses = { '/profile/wallets/currencies/': { wallet: { id: 3, balance: '0.00' } } };
    const offersFor = async (...permissions: (readonly string[])[]) => {
      // `includes` compares arrays by identity, so a test has to pass the very constants of
      // `CorePermission` and not copies of them.
      TestBed.inject(AppDataService).checkIfPermissionExist = (permission) =>
        permissions.includes(permission as readonly string[]);
      const { panel, element, fixture } = await open(RequestCardComponent, {});
      panel.onCurrencySelect(3);
      await fixture.whenStable();
      // The notice about missing money appears either way because the balance is 0.00, while the
      // other two texts need permissions. The curly apostrophe has to match the template.
      return ['you don’t have any', 'Add money', 'this user does not exist'].map((text) =>
        element.textContent.includes(text),
      );
    };
    const { addFunds, writeManageTeamMenu } = CorePermission;
    expect(await offersFor()).toEqual([true, false, false]);
    expect(await offersFor(addFunds, writeManageTeamMenu)).toEqual([true, true, true]);
  });

  it('continue from a reopened currency step, and require the full phone number of a new person', async () => {
    const { panel, element, fixture } = await open(RequestCardComponent, {});
    panel.onCurrencySelect(3);
    // Going back to step 1 keeps the chosen currency, so "Continue" must work without choosing it
    // again.
    panel.selectStepper({ id: 1 });
    await fixture.whenStable();
    [...element.querySelectorAll('button')].find((button) => button.textContent.trim() === 'Continue')!.click();
    expect(panel.step()).toBe(2);
    const { telephone } = panel.personForm.controls;
    // The comma expression sets the number first and then reads the validity that results. A bare
    // country code and a number that is too short both fail.
    const areValid = ['+44-', '+44-77009', '+44-2079460958'].map(
      (number) => (telephone.setValue(number), telephone.valid),
    );
    expect(areValid).toEqual([false, false, true]);
  });

  it('copy nothing to a replacement card that belongs only to the old one', async () => {
    // The response has only the id, reference and status of the new card. The other fields in the
    // list must therefore be copied from the old card.
    responses = { '/replace': { card: { id: 13, reference: 'C-13', status: 'A' } }, 'GET /cards/C-12 ': { card } };
    await TestBed.runInInjectionContext(cardActions).perform('replace', card, { reason: Flag.STOLEN });
    // `Flag.STOLEN` is sent as "S", and the new card is to be activated at once.
    expect(changeRequests()[0].body).toEqual({ operationFlag: 'S', activateFlag: 'Y' });
    // The last four digits belong to the old number, so they must be missing from the new card
    // until they are known. The old card stays in the list behind the new one, marked as deleted.
    const { lastFourDigits: _, ...copiedFields } = card;
    expect(listedCards()).toEqual([
      { ...copiedFields, id: 13, reference: 'C-13' },
      { ...card, status: 'B', isDeleted: true },
    ]);
  });

  it('hide a code after a while, and restart the time when it is shown again', () => {
    // Has to come before `shownBriefly` sets a timer, or that timer would run in real time.
    vi.useFakeTimers();
    const codes = TestBed.runInInjectionContext(() => shownBriefly(3000));
    codes.show('C-12', '417');
    vi.advanceTimersByTime(2000);
    // Shown again at 2000 ms, the code now lasts until 5000 ms. At 4000 ms it must still be there,
    // although the first timer would have ended at 3000 ms, and at 5000 ms it is gone.
    codes.show('C-12', '418');
    vi.advanceTimersByTime(2000);
    expect(codes.texts()).toEqual({ 'C-12': '418' });
    vi.advanceTimersByTime(1000);
    expect(codes.texts()).toEqual({});
    vi.useRealTimers();
  });
});
