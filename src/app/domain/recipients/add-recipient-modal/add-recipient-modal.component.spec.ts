/*
 * Tests the recipient panel through the page, the store and an HTTP testing back end, from opening
 * to the saved record. A test opens the panel, answers the request for formats, edits fields and
 * submits, then compares the requests and store actions that result. The formats have to be
 * answered before most fields are filled in, because they determine some of the labels. After each
 * answer, settle() lets the page catch up before anything is read. The back end, store, recorded
 * actions and spy are set anew for each test.
 */
import { HttpRequest, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, type TestRequest, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Action, ScannedActionsSubject, Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { onlyChanges } from '@app/core/helpers/changes';
import { agreedEndpoints, endpoints } from '@app/core/requests/endpoints';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetCountries } from '@app/core/state/config.action';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import { NoticesService } from '@brio/notices.service';
import { PanelService } from '@brio/panel.service';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import { RecipientModalService, RecipientPanelConfig } from '@app/domain/recipients/recipient.modal.service';
import { AddRecipientModalComponent } from './add-recipient-modal.component';

const pound = { id: 1, currencyName: 'GBP', countryName: 'United Kingdom' };
/**
 * No country in the test store is called Eurozone, so the euro has no home country here.
 */
const euro = { id: 2, currencyName: 'EUR', countryName: 'Eurozone' };
/**
 * The ID has to be 17, which accountPlace looks for when no currency is given.
 */
const australian = { id: 17, currencyName: 'AUD', countryName: 'Australia' };

/**
 * The smallest entry that isFormat accepts: both lists have to be arrays, or the format would be
 * dropped.
 */
const format = (id: number, entityType: string, number: string, code: string, validation?: string) => ({
  id,
  entityType,
  rules: { bankNumbers: [{ name: number }], routingCodes: [{ name: code, validation }] },
});
/**
 * Two formats for companies and one for individuals, so a missing filter on the type of holder
 * would show. Only the first has a rule for its code.
 */
const formats = [
  format(1, 'company', 'accountNumber', 'sort_code', '^[0-9]{6}$'),
  format(2, 'individual', 'accountNumber', 'sort_code'),
  format(3, 'company', 'iban', 'bicSwift'),
];

/**
 * Format 3 labels the fields "IBAN" and "Swift", although the stored values are a plain account
 * number and a sort code. Tests that open this record have to use those labels.
 */
const saved: Recipient = {
  id: 901,
  currency: pound,
  currencyId: 1,
  beneficiaryEntityType: 'company',
  beneficiaryCompanyName: 'Oakline',
  beneficiaryCountryCode: 'GB',
  accountNumber: '31926819',
  nationalId: '204417',
  bankName: 'Pennine Bank',
  ccValidationId: 3,
  ffcBankName: 'Rheinhafer Bank',
  isSelfAccount: false,
};

describe('the panel for a recipient', () => {
  let backEnd: HttpTestingController;
  let store: Store;
  // Tests empty this list before the step they check, so that earlier actions don't count.
  let dispatched: Action[];
  let openCodePanel: ReturnType<typeof vi.spyOn>;
  const panel = () => document.querySelector('app-add-recipient-modal')!;
  // Finds a field by the exact text of its label. If several labels have the same text, the first
  // in the page wins.
  const field = (label: string) => {
    const labelElement = [...panel().querySelectorAll('label')].find(
      ({ textContent }) => textContent.trim() === label,
    )!;
    return document.getElementById(labelElement.htmlFor) as HTMLInputElement;
  };
  const notice = () => TestBed.inject(NoticesService).lastText;

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting(), onceOnlyStub],
    });
    backEnd = TestBed.inject(HttpTestingController);
    store = TestBed.inject(Store);
    store.dispatch(SetCurrencies([pound, euro, australian]));
    // accountPlace finds a currency's home country by name in this list. While the list is empty,
    // a preselected currency has no country and no formats are requested.
    store.dispatch(
      SetCountries([
        ['United Kingdom', 'GB'],
        ['Germany', 'DE'],
        ['United States', 'US'],
        ['Australia', 'AU'],
      ]),
    );
    dispatched = [];
    // Subscribing after the two dispatches above keeps them out of the recorded actions.
    TestBed.inject(ScannedActionsSubject).subscribe((action) => dispatched.push(action));
    // Passes the code to the callback at once, so no test has to type it. The promise resolves to
    // the opposite of the callback's result.
    openCodePanel = vi
      .spyOn(TestBed.inject(OtpV2ModalService), 'open')
      .mockImplementation(async ({ callbackFn }) => !(await callbackFn('246810')));
  });
  // panel() searches the whole document, so a panel left open would be found by the next test.
  afterEach(() => TestBed.inject(PanelService).closeAll());

  const isCreation = ({ method, url }: HttpRequest<unknown>) =>
    method === 'POST' && url.endsWith(endpoints.recipients.all);

  async function open(config: Partial<RecipientPanelConfig> = {}): Promise<AddRecipientModalComponent> {
    TestBed.inject(RecipientModalService).show({ owner: 'own', entityName: 'recipient', ...config });
    // show() isn't awaited and the panel appears later, so this polls for it, with a long limit
    // for the first load.
    await vi.waitFor(() => expect(panel()).not.toBeNull(), { timeout: 15_000 });
    const { componentInstance } = TestBed.inject(RecipientModalService).bsModalRef!['dialog']!;
    // Using the class here loads the panel's code before the first test starts to wait for it.
    expect(componentInstance).toBeInstanceOf(AddRecipientModalComponent);
    return componentInstance;
  }

  // The timeout lets pending promise callbacks run first. The tick then runs effects and change
  // detection, which can send requests and render fields.
  async function settle(): Promise<void> {
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
  }

  async function respondWithFormats(
    currencyName: string,
    country: string,
    instructions: object[] = formats,
  ): Promise<void> {
    // The resource only sends its request once effects have run, so expectOne would find nothing
    // without this.
    await settle();
    const path = `/currencies/${currencyName}/account-requirements`;
    const request = backEnd.expectOne(({ url }) => url.endsWith(path));
    // Only the currency is part of the path, so the country needs a check of its own.
    expect(request.request.params.get('beneficiaryCountryCode')).toBe(country);
    request.flush({ instructions });
    await settle();
  }

  // Setting the value alone wouldn't reach the form control: Angular listens for the input event.
  // Nothing is awaited here, so callers settle before they read the result.
  function type(values: Record<string, string>): void {
    for (const [label, value] of Object.entries(values)) {
      field(label).value = value;
      field(label).dispatchEvent(new Event('input'));
    }
  }

  async function submit(): Promise<void> {
    panel().querySelector<HTMLButtonElement>('button[type=submit]')!.click();
    await settle();
  }

  // Polls because the look-up may be sent with a delay. expectOne throws for no request or for
  // several, and waitFor then tries again. A request that was found no longer counts as open, so
  // the next call finds the next look-up.
  const lookUp = () =>
    vi.waitFor(() => backEnd.expectOne(({ url }) => url.endsWith(agreedEndpoints.payments.bankDetails)));

  /** Saves an edited account, while the back end currently has the accounts in `stored`. */
  async function update(stored: Recipient[] = [saved]): Promise<TestRequest> {
    await submit();
    // Both lists are requested with GET, and the pattern looks at the end of the URL. match()
    // accepts any number of requests, unlike expectOne, so it doesn't matter how many lists are
    // loaded.
    const isList = ({ method, url }: HttpRequest<unknown>) => method === 'GET' && /(recipients|accounts)$/.test(url);
    // Own accounts and recipients are separate lists.
    for (const list of backEnd.match(isList)) list.flush({ items: stored });
    await settle();
    // Fails unless exactly one update was sent. The caller answers it, or just reads its body.
    return backEnd.expectOne(({ method }) => method === 'PUT');
  }

  it('offers the formats for the type of holder, and starts with the Australian dollar', async () => {
    const { formats } = (await open()) as any;
    await respondWithFormats('AUD', 'AU');
    // Format 2 is missing because it is for individuals and the panel starts with a company.
    expect(formats.choices().map(({ name }: { name: string }) => name)).toEqual([
      'A/c Number + Sort Code',
      'IBAN + Swift',
    ]);
    expect(formats.selected()).toBe(1);
  });

  it('offers to load the currencies again if none arrived', async () => {
    store.dispatch(SetCurrencies([]));
    await open();
    await settle();
    const isList = ({ url }: HttpRequest<unknown>) => url.endsWith(agreedEndpoints.wallets.currencies);
    // An empty answer, not a failed request, has to lead to the message as well.
    backEnd.expectOne(isList).flush(null);
    await settle();
    expect(panel().textContent).toContain('The currencies did not load');
    [...panel().querySelectorAll('button')].find(({ textContent }) => textContent.includes('Try again'))!.click();
    // The first request has been answered already, so this only finds one that the button has
    // sent.
    backEnd.expectOne(isList).flush({ currencies: [pound] });
    await settle();
    expect(field('Currency')).toBeTruthy();
  });

  it('sends a new recipient with the confirmation code, and adds it to the lists', async () => {
    await open({ defaultCurrency: pound, owner: { client: 102 } });
    await respondWithFormats('GBP', 'GB');
    // The code is typed with hyphens but sent as 204417, which is also the form that the format's
    // six-digit rule accepts. The typed bank name gives way to the one that the look-up returns.
    type({ 'Company name': 'Oakline', 'A/c Number': '31926819', 'Sort Code': '20-44-17', 'Bank name': 'Pennine' });
    type({ Address: '12 Corn Exchange' });
    await submit();
    // Saving waits for the bank look-up.
    backEnd.expectNone(isCreation);
    (await lookUp()).flush({ success: true, bankName: 'Pennine Bank' });
    await settle();
    const sent = backEnd.expectOne(isCreation);
    // The code comes from the replaced code panel, which shows that the request was sent from its
    // callback.
    expect(sent.request.headers.get('X-MFA')).toBe('246810');
    expect(sent.request.body).toMatchObject({
      currency: 'GBP',
      currencyId: 1,
      country: 'United Kingdom',
      isSelfAccount: false,
      ccValidationId: 1,
      nationalId: '204417',
      bankName: 'Pennine Bank',
      ffcBankName: null,
      ffcAccountNumber: null,
      bankAddress: '12 Corn Exchange',
      bankCountryCode: 'GB',
      modalContextUserId: '102',
    });
    // Opening and filling in the panel may dispatch actions too; only those that follow the
    // response matter here.
    dispatched = [];
    sent.flush({ account: saved });
    await settle();
    expect(dispatched).toEqual([
      { type: '[Config] Add recipient', recipient: saved },
      { type: '[Platform Beneficiary] Add My Recipient', payload: saved },
    ]);
    expect(panel()).toBeNull();
  });

  it('keeps the format and the intermediary bank of a saved record from the start', async () => {
    const { formats, hasFFCInfo } = (await open({ inEditMode: true, account: saved })) as any;
    // Checked before the formats arrive, since a saved intermediary bank has to show without them.
    expect(hasFFCInfo()).toBe(true);
    await respondWithFormats('GBP', 'GB');
    expect(formats.selected()).toBe(3);
    // The stored number isn't an IBAN, but doesn't block other changes.
    type({ City: 'Leeds' });
    // The opened record has no adminVerified, so finding it in the body proves that the update
    // starts from the record as currently stored.
    const { body } = (await update([{ ...saved, adminVerified: 'rejected' }])).request;
    expect(body).toMatchObject({ accountNumber: '31926819', beneficiaryCity: 'Leeds', adminVerified: 'rejected' });
    expect(body).toMatchObject({ id: 901, ccValidationId: 3, ffcBankName: 'Rheinhafer Bank', currency: 'GBP' });
  });

  it("keeps an account number that a colleague has corrected when an operator changes the recipient's city", async () => {
    await open({ inEditMode: true, account: saved, owner: { client: 102 } });
    await respondWithFormats('GBP', 'GB');
    type({ City: 'Leeds' });
    // The panel still shows 31926819, but that field wasn't edited, so the stored 99998888 has to
    // win. Sending every field of the form would undo the colleague's correction.
    const { body } = (await update([{ ...saved, accountNumber: '99998888' }])).request;
    expect(body).toMatchObject({ accountNumber: '99998888', beneficiaryCity: 'Leeds' });
  });

  it('never mixes the formats of two currencies or countries', async () => {
    const component = (await open({ defaultCurrency: pound })) as any;
    await settle();
    // Left unanswered on purpose, so that the change of currency happens while it is still
    // running.
    const late = backEnd.expectOne(({ url }) => url.includes('/GBP/'));
    type({ 'Bank name': 'Pennine' });
    component.setCurrency(2);
    await settle();
    expect(late.cancelled).toBe(true);
    expect(component.formats.choices()).toEqual([]);
    // The euro has no single home country, and the pound's doesn't carry over.
    expect(component.countryCode()).toBeUndefined();
    component.countryCode.set('US');
    // Only format 3 is returned, so it is selected although nothing was saved. The bank name typed
    // for the pound has to be gone.
    await respondWithFormats('EUR', 'US', [formats[2]]);
    expect([component.formats.selected(), field('Bank name').value]).toEqual([3, '']);
    component.countryCode.set('DE');
    await settle();
    // The new request is still open here: the format for the United States must not remain while
    // Germany loads.
    expect(component.formats.selected()).toBeNull();
    const refused = { status: 422, statusText: 'Refused' };
    // A refusal leaves no formats, and accountFormats shows the message from the response.
    backEnd.expectOne(({ url }) => url.includes('/EUR/')).flush({ message: 'Germany is on hold.' }, refused);
    await settle();
    expect([component.formats.choices(), notice()]).toEqual([[], 'Germany is on hold.']);
  });

  it('rejects a mistyped IBAN and gives the reason', async () => {
    await open({ inEditMode: true, account: saved });
    await respondWithFormats('GBP', 'GB');
    // The valid number ends in 00. With 01 the check digits no longer match, although length and
    // characters are right.
    type({ IBAN: 'DE89 3704 0044 0532 0130 01' });
    await submit();
    expect(panel().textContent).toContain('This IBAN isn’t right');
    // An invalid form has to stop before the user is asked for a code.
    expect(openCodePanel).not.toHaveBeenCalled();
  });

  it('asks for the country before any code is sent', async () => {
    await open({ defaultCurrency: euro });
    // accountPlace guesses EU from the first two letters of "Eurozone". No country has that code,
    // so the formats are requested but the country stays undefined. Without formats, the fields
    // have the general labels used below.
    await respondWithFormats('EUR', 'EU', []);
    type({ 'Company name': 'Oakline', 'Account number': '1', 'Bank code': '1', 'Bank name': 'Pennine' });
    await submit();
    expect([openCodePanel.mock.calls.length, notice()]).toEqual([0, 'Please choose the country of the bank.']);
  });

  it('fills in the bank that a code belongs to, or says that none was found', async () => {
    await open({ defaultCurrency: pound });
    await respondWithFormats('GBP', 'GB');
    // The city belongs to the holder, so the look-up replaces the typed bank name but has to leave
    // the city alone.
    type({ 'Bank name': 'Typed', City: 'Leeds', 'Sort Code': '204417' });
    const request = await lookUp();
    expect(request.request.body).toEqual({ countryCode: 'GB', nationalId: '204417', accountNumber: null });
    request.flush({ success: true, bankName: 'Pennine Bank' });
    await settle();
    expect([field('Bank name').value, field('City').value]).toEqual(['Pennine Bank', 'Leeds']);
    type({ 'Sort Code': '999999' });
    (await lookUp()).flush({ success: false });
    await settle();
    expect(panel().textContent).toContain('Sorry, could not find bank detail. Please check again.');
  });

  it('clears the details of the old bank when the bank code or the IBAN changes', async () => {
    // The bank and the holder share a street here, so the code has to tell the two apart by field,
    // not by value.
    const account = { ...saved, bankAddress: '12 Corn Exchange', beneficiaryAddress: '12 Corn Exchange' };
    await open({ inEditMode: true, account });
    await respondWithFormats('GBP', 'GB');
    const shown = () => ['Swift', 'Bank name', 'Address', 'Name of this bank'].map((label) => field(label).value);
    expect(shown()).toEqual(['204417', 'Pennine Bank', '12 Corn Exchange', 'Rheinhafer Bank']);
    type({ Swift: 'SEVNGB21' });
    await submit();
    // No look-up has been answered yet, so the old details are cleared by the edit itself.
    // Otherwise the new code could be saved with the old bank.
    expect(shown()).toEqual(['SEVNGB21', '', '', '']);
    (await lookUp()).flush({ success: false });
    await settle();
    expect(panel().textContent).toContain('Enter the name of the bank.');
    type({ IBAN: 'DE89 3704 0044 0532 0130 00' });
    // The look-up returns the bank's street as beneficiaryAddress. The bic fills in the Swift
    // field, which the user didn't type again.
    const bank = { bankName: 'Rheinhafer Bank', beneficiaryAddress: 'Hafenstrasse 9', bic: 'RHHADEFF' };
    (await lookUp()).flush({ success: true, ...bank });
    await settle();
    expect(shown()).toEqual(['RHHADEFF', 'Rheinhafer Bank', 'Hafenstrasse 9', '']);
    const { body } = (await update([account])).request;
    // The answer names no country, so DE can only follow from the first two letters of the IBAN.
    // The intermediary bank went with the old bank and is saved as null.
    expect(body).toMatchObject({ bankAddress: 'Hafenstrasse 9', bankCountryCode: 'DE', ffcBankName: null });
  });

  it("replaces the whole address of a bank that's also the holder's", async () => {
    const address = {
      beneficiaryAddress: '1 Mill Lane',
      beneficiaryCity: 'York',
      beneficiaryStateOrProvince: 'Yorkshire',
    };
    // Equal to the holder's address in each part, which marks the bank and the holder as the same
    // place.
    const bankAddress = { bankAddress: '1 Mill Lane', bankCity: 'York', bankStateOrProvince: 'Yorkshire' };
    const account = { ...saved, ...address, ...bankAddress };
    await open({ inEditMode: true, account });
    await respondWithFormats('GBP', 'GB');
    type({ Swift: 'SEVNGB21' });
    const found = {
      beneficiaryAddress: '40 Quay Street',
      beneficiaryCity: 'Bristol',
      beneficiaryStateOrProvince: 'Avon',
    };
    (await lookUp()).flush({ success: true, bankName: 'Severn Bank', ...found });
    await settle();
    const { body } = (await update([account])).request;
    // Both copies have to change together. Replacing only the bank's part would leave the holder
    // in York with a bank in Bristol.
    expect(body).toMatchObject({ ...found, bankCity: 'Bristol', bankStateOrProvince: 'Avon' });
  });

  describe('for a saved record with all details', () => {
    // The bank, holder and intermediary have different countries (GB, IE and DE), so a mix-up
    // between them would show in the comparison.
    const complete: Recipient = {
      ...saved,
      country: 'United Kingdom',
      bankAddress: '12 Corn Exchange',
      bankCity: 'Manchester',
      bankPostcode: 'M4 3TR',
      bankCountryCode: 'GB',
      beneficiaryAddress: '1 Mill Lane',
      beneficiaryCity: 'York',
      beneficiaryPostcode: 'YO1 7HU',
      beneficiaryStateOrProvince: 'Yorkshire',
      beneficiaryCountryCode: 'IE',
      ffcBeneficiaryCountryCode: 'DE',
      ffcRoutingNumber: 'RHHADEFF',
      ffcBankAddress: 'Hafenstrasse 9',
      ffcAccountNumber: '55779911',
      paymentCapabilities: { local: true },
    };
    const otherBank = { bankName: 'Severn Bank', beneficiaryAddress: '40 Quay Street', beneficiaryCity: 'Bristol' };

    async function moveToOtherBank(): Promise<void> {
      type({ Swift: 'SEVNGB21' });
      (await lookUp()).flush({ success: true, ...otherBank });
      await settle();
    }

    // Each row has a name, an edit and the exact differences expected in the saved record. An
    // empty object means that going back restores everything, including details cleared on the
    // way. A code that only gains hyphens is still the same bank, so its details and payment
    // capabilities stay.
    it.each<[string, (panel: any) => unknown, object]>([
      ['city', () => type({ City: 'Hull' }), { beneficiaryCity: 'Hull' }],
      [
        'country of the holder',
        async () => {
          // The saved IE isn't in the store's list of countries, so one step down reaches the
          // first entry, the United Kingdom.
          const list = panel().querySelector('[formcontrolname=beneficiaryCountryCode] input')!;
          for (const key of ['ArrowDown', 'Enter']) {
            list.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
            // The list has to react to the arrow before Enter can choose the entry.
            await settle();
          }
        },
        { beneficiaryCountryCode: 'GB' },
      ],
      [
        'bank',
        moveToOtherBank,
        {
          nationalId: 'SEVNGB21',
          bankName: 'Severn Bank',
          bankAddress: '40 Quay Street',
          bankCity: 'Bristol',
          bankPostcode: null,
          paymentCapabilities: null,
          ffcRoutingNumber: null,
          ffcBankName: null,
          ffcBankAddress: null,
          ffcAccountNumber: null,
        },
      ],
      ['spelling of the bank code', () => type({ Swift: '20-44-17' }), { nationalId: '20-44-17' }],
      ['bank and back', () => moveToOtherBank().then(() => type({ Swift: '204417' })), {}],
      [
        'country and back',
        async (component) => {
          // Each change of country sends a new request for formats, which has to be answered
          // before the next step.
          for (const country of ['DE', 'GB']) {
            component.countryCode.set(country);
            await respondWithFormats('GBP', country);
          }
        },
        {},
      ],
      [
        'currency and back',
        async (component) => {
          component.setCurrency(euro.id);
          // The pound's country is cleared with the switch to the euro, and no formats are
          // requested until another is chosen.
          component.countryCode.set('DE');
          await respondWithFormats('EUR', 'DE');
          component.hasFFCInfo.set(true);
          await settle();
          // No country is set here: setCurrency brings back the saved one along with the saved
          // currency.
          component.setCurrency(pound.id);
          await respondWithFormats('GBP', 'GB');
        },
        {},
      ],
    ])('saves another %s, and nothing else', async (_, edit, changes) => {
      const component = await open({ inEditMode: true, account: complete });
      await respondWithFormats('GBP', 'GB');
      await edit(component);
      await settle();
      const { body } = (await update([complete])).request;
      // The body has the currency's name instead of its object, and a flag that the record lacks.
      // Both are added to the expected record, so that they don't count as changes.
      expect(onlyChanges({ ...complete, currency: 'GBP', isAdminAccount: false }, body)).toEqual(changes);
    });

    it('waits for the bank of a corrected intermediary routing number', async () => {
      await open({ inEditMode: true, account: complete });
      await respondWithFormats('GBP', 'GB');
      type({ 'Routing number': 'LIFFIE2D' });
      // Submits while the look-up is still unanswered. The old bank name must not be saved with
      // the new routing number, so the update is only expected after the answer.
      await submit();
      (await lookUp()).flush({ success: true, bankName: 'Liffey Savings Bank' });
      await settle();
      const { body } = (await update([complete])).request;
      expect(body).toMatchObject({ ffcRoutingNumber: 'LIFFIE2D', ffcBankName: 'Liffey Savings Bank' });
    });
  });

  it('saves a platform account without a confirmation code, and reports a failure', async () => {
    // Without "as const", the owner and entity name would widen to plain strings and not fit the
    // panel's configuration.
    const config = { inEditMode: true, owner: 'platform', entityName: 'account' } as const;
    await open({ ...config, account: { ...saved, fundType: 'wallets' } });
    await respondWithFormats('GBP', 'GB');
    // After a failure the panel has to stay open with its values, so that the user can try again.
    (await update()).flush({ message: 'This account is in use.' }, { status: 409, statusText: 'Conflict' });
    await settle();
    expect([notice(), panel() !== null]).toEqual(['This account is in use.', true]);
    dispatched = [];
    // Submits the same panel a second time, which also shows that the failure didn't block further
    // saving.
    (await update()).flush({ account: saved });
    await settle();
    // Actions whose type starts with [Common] are left out, since only the update of the account
    // matters here.
    expect(dispatched.filter(({ type }) => !type.startsWith('[Common]'))).toEqual([
      { type: '[Admin] Update account', account: saved },
    ]);
    expect([openCodePanel.mock.calls.length, panel()]).toEqual([0, null]);
  });
});
