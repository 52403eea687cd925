/*
 * Drives the recipient panel through its page elements, from opening it to the request that saves
 * the record, with HttpTestingController as the back end. The helpers at the top open the panel,
 * fill in labelled fields, press the submit button and answer requests. The store and the list of
 * recorded actions are set up again before each test, and open panels are closed after it. Order
 * matters within a test: a look-up has to be answered before the step that waits for it can go on.
 */
import { type HttpRequest, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, type TestRequest, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { type Action, ScannedActionsSubject, Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { onlyChanges } from '@app/core/helpers/changes';
import { agreedEndpoints, endpoints } from '@app/core/requests/endpoints';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetCountries } from '@app/core/state/config.action';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import type { PaymentMode } from '@app/domain/recipients/beneficiary.data';
import { BeneficiaryModalService } from '@app/domain/recipients/beneficiary.modal.service';
import type { RecipientPanelConfig } from '@app/domain/recipients/recipient.modal.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import { NoticesService } from '@brio/notices.service';
import { PanelService } from '@brio/panel.service';
import { AddBeneficiaryComponent } from './add-beneficiary.component';

/**
 * The nationalId of a currency is the label that its bank code field gets for local payments, so
 * tests look fields up by it.
 */
const pound = { id: 1, currencyName: 'GBP', countryName: 'United Kingdom', nationalId: 'Sort Code' };
const euro = { id: 2, currencyName: 'EUR', countryName: 'Eurozone', nationalId: 'SWIFT / BIC' };
const dollar = { id: 4, currencyName: 'USD', countryName: 'United States', nationalId: 'ABA' };

/**
 * Its company name has an &, which the form refuses in a newly typed name. It also has an ffc
 * country without any other ffc detail, and an edit has to keep both.
 */
const saved: Recipient = {
  id: 901,
  currency: pound,
  currencyId: 1,
  paymentMode: 'LOCAL',
  beneficiaryEntityType: 'company',
  beneficiaryCompanyName: 'Tallow & Finch',
  accountNumber: '31926819',
  nationalId: '204417',
  ccValidationId: 3,
  ffcBeneficiaryCountryCode: 'GB',
  bankName: 'Pennine Bank',
  bankCity: 'Leeds',
  bankCountryCode: 'GB',
  isSelfAccount: false,
};

describe('the three steps of the recipient panel', () => {
  let backEnd: HttpTestingController;
  let store: Store;
  let changes: string[];
  const panel = () => document.querySelector('v-add-beneficiary')!;
  const notice = () => TestBed.inject(NoticesService).lastText;
  // Finds a control by the exact text of its label and follows the label's htmlFor to the element.
  // 'City' is a label on both the bank and the address step, so it means the one on show.
  const field = (label: string) => {
    const labelElement = [...panel().querySelectorAll('label')].find(
      ({ textContent }) => textContent.trim() === label,
    )!;
    return document.getElementById(labelElement.htmlFor) as HTMLInputElement;
  };

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting(), onceOnlyStub],
    });
    backEnd = TestBed.inject(HttpTestingController);
    store = TestBed.inject(Store);
    store.dispatch(SetCurrencies([pound, euro, dollar]));
    store.dispatch(
      SetCountries([
        ['Czechia', 'CZ'],
        ['Germany', 'DE'],
        ['United Kingdom', 'GB'],
        ['United States', 'US'],
      ]),
    );
    changes = [];
    // Records just the changes to the lists of recipients and accounts, in order, so that a test
    // can compare them as one array.
    TestBed.inject(ScannedActionsSubject).subscribe(({ type }: Action) => {
      if (type.startsWith('[Platform Beneficiary]')) changes.push(type);
    });
    // Skips the dialog that asks for a code and passes a fixed one straight to the panel's submit.
    // That returns nothing, so the negation resolves to true once saving has succeeded.
    vi.spyOn(TestBed.inject(OtpV2ModalService), 'open').mockImplementation(
      async ({ callbackFn }) => !(await callbackFn('246810')),
    );
  });
  afterEach(() => TestBed.inject(PanelService).closeAll());

  async function open(config: Partial<RecipientPanelConfig> = {}): Promise<void> {
    TestBed.inject(BeneficiaryModalService).show({ owner: 'own', entityName: 'recipient', ...config });
    await vi.waitFor(() => expect(panel()).not.toBeNull(), { timeout: 15_000 });
    // Using the class here loads the panel's code before the first test starts to wait for it.
    const { componentInstance } = TestBed.inject(BeneficiaryModalService).bsModalRef!['dialog']!;
    expect(componentInstance).toBeInstanceOf(AddBeneficiaryComponent);
    await settle();
  }

  async function settle(): Promise<void> {
    // The timer lets promise callbacks that are already queued run first; the tick then runs
    // effects and updates the page.
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
  }

  async function choose(...labels: string[]): Promise<void> {
    for (const label of labels) {
      const choices = [...panel().querySelectorAll<HTMLElement>('br-radio label')];
      choices.find(({ textContent }) => textContent.trim().startsWith(label))!.click();
      await settle();
    }
  }

  function type(values: Record<string, string>): void {
    // Setting value from code fires no event, so the input event has to be sent by hand for the
    // form to notice.
    for (const [label, value] of Object.entries(values)) {
      field(label).value = value;
      field(label).dispatchEvent(new Event('input'));
    }
  }

  async function clickContinue(): Promise<void> {
    panel().querySelector<HTMLButtonElement>('button[type=submit]')!.click();
    await settle();
  }

  /** Clicks the button of the last step, while the back end has the account as given. */
  async function saveChanges(stored: Recipient): Promise<TestRequest> {
    await clickContinue();
    // Saving asks for the current lists before it sends the change, so these have to be answered
    // before the PUT is expected. Unlike expectOne, match also accepts none or several.
    const isList = ({ method, url }: HttpRequest<unknown>) => method === 'GET' && /(recipients|accounts)$/.test(url);
    for (const list of backEnd.match(isList)) list.flush({ items: [stored] });
    await settle();
    return backEnd.expectOne(({ method }) => method === 'PUT');
  }

  const isCreation = ({ method, url }: HttpRequest<unknown>) =>
    method === 'POST' && url.endsWith(endpoints.recipients.all);
  // expectOne throws while there is no such request, and waitFor tries again until there is. It
  // also takes the request off the open ones, so a second call waits for the next look-up.
  const lookUp = () =>
    vi.waitFor(() => backEnd.expectOne(({ url }) => url.endsWith(agreedEndpoints.payments.bankDetails)));

  async function respondWithBank(bank?: object): Promise<void> {
    (await lookUp()).flush({ success: !!bank, ...bank });
    await settle();
  }

  it('continue once each is complete, then save the record', async () => {
    await open({ defaultCurrency: dollar });
    await clickContinue();
    for (const fault of ['Choose whose account it is.', 'Choose how to pay.'])
      expect(panel().textContent).toContain(fault);
    await choose('A company', 'Local payment');
    store.dispatch(SetCurrencies([pound, euro, { ...dollar }])); // reloading the list keeps the choice
    await clickContinue();

    // The & breaks the rule for new names. The look-up fills in the bank's name but no city, so
    // two faults remain.
    type({ 'Company name': 'Oakline & Sons', 'Account number': '12345678', ABA: '021407912' });
    await clickContinue();
    await respondWithBank({ bankName: 'Hudson Bank' });
    for (const fault of ['Use A to Z and spaces only', 'Enter the city of the bank'])
      expect(panel().textContent).toContain(fault);
    type({ 'Company name': 'Oakline and Sons', City: 'New York' });
    await clickContinue();

    // The country isn't typed: the last step takes it over from the bank, which is why the body
    // has beneficiaryCountryCode US.
    type({ Street: '5 Pier Road', City: 'Boston', 'State or province': 'MA' });
    await clickContinue();
    expect(panel().textContent).toContain('Enter the postcode');
    type({ Postcode: '02110' });
    await clickContinue();
    expect(backEnd.expectOne(isCreation).request.body).toMatchObject({
      isSelfAccount: false,
      beneficiaryEntityType: 'company',
      currency: 'USD',
      paymentMode: 'LOCAL',
      country: 'United States',
      bankCountryCode: 'US',
      bankName: 'Hudson Bank',
      bankCity: 'New York',
      beneficiaryAddress: '5 Pier Road',
      beneficiaryCity: 'Boston',
      beneficiaryCountryCode: 'US',
    });
  });

  it('ask again how to pay after a change of currency', async () => {
    await open({ defaultCurrency: dollar });
    await choose('A company', 'Local payment');
    const { componentInstance } = TestBed.inject(BeneficiaryModalService).bsModalRef!['dialog']!;
    (componentInstance as AddBeneficiaryComponent)['selectCurrency'](euro.id);
    await clickContinue();
    expect(panel().textContent).toContain('Choose how to pay.');
  });

  it("keep a sister company's account with the client's own accounts", async () => {
    await open({ defaultCurrency: pound });
    await choose('My organisation', 'Local payment');
    await clickContinue();
    // The typed hyphens don't go to the back end: the body has 204417.
    type({ 'Company name': 'Northgate Logistics', 'Account number': '31926819', 'Sort Code': '20-44-17' });
    type({ 'Bank name': 'Pennine', City: 'Leeds' });
    await clickContinue();
    await respondWithBank();
    // The user has to see that the bank wasn't found before continuing with the typed details.
    expect(panel().textContent).toContain('could not find');
    // The first click leaves the bank step and the second saves, as this payment needs no address.
    await clickContinue();
    await clickContinue();
    const { request } = backEnd.match(isCreation).map((sent) => (sent.flush({ account: saved }), sent))[0];
    expect(request.body).toMatchObject({ isSelfAccount: true, beneficiaryEntityType: 'company', nationalId: '204417' });
    await settle();
    expect([changes, notice(), panel()]).toEqual([
      ['[Platform Beneficiary] Add My Account'],
      'Account added successfully. Lumra has to check it before money can be sent to it.',
      null,
    ]);
  });

  it('accept a saved name whatever its characters, and move a recipient that turns out to be an own account', async () => {
    await open({ inEditMode: true, account: saved });
    await choose('My organisation');
    await clickContinue();
    // Typing another name first makes sure that returning to the saved one is a real change of
    // value and is still accepted.
    for (const name of ['Tallow & Finchs', 'Tallow & Finch']) type({ 'Company name': name });
    await clickContinue();
    const sent = await saveChanges(saved);
    expect(sent.request.body).toMatchObject({
      beneficiaryCompanyName: 'Tallow & Finch',
      ccValidationId: 3,
      ffcBeneficiaryCountryCode: 'GB',
    });
    // The back end decides the kind: it returns an own account, so the record leaves one list and
    // joins the other.
    sent.flush({ account: { ...saved, isSelfAccount: true } });
    await settle();
    expect(changes).toEqual(['[Platform Beneficiary] Delete My Recipient', '[Platform Beneficiary] Add My Account']);
  });

  it('wait for the intermediary bank, and keep everything if the currency is changed back', async () => {
    const account: Recipient = {
      ...saved,
      currency: euro,
      currencyId: euro.id,
      country: 'Germany',
      accountNumber: 'DE89370400440532013000',
      nationalId: 'RHHADEFF',
      bankCountryCode: 'DE',
      bankAddress: 'Hafenstrasse 9',
      bankPostcode: '50678',
      beneficiaryAddress: '1 Mill Lane',
      beneficiaryCity: 'York',
      beneficiaryPostcode: 'YO1 7HU',
      beneficiaryStateOrProvince: 'Yorkshire',
      beneficiaryCountryCode: 'GB',
      ffcBeneficiaryCountryCode: 'IE',
      ffcRoutingNumber: 'LIFFIE2D',
      ffcBankName: 'Liffey Savings Bank',
      ffcBankAddress: '21 Dame Street',
      ffcAccountNumber: '55779911',
      paymentCapabilities: { local: true },
    };
    await open({ inEditMode: true, account });
    const { componentInstance } = TestBed.inject(BeneficiaryModalService).bsModalRef!['dialog']!;
    // Choosing pounds empties the bank and intermediary fields; choosing euros again puts the
    // saved values back.
    for (const { id } of [pound, euro]) {
      (componentInstance as AddBeneficiaryComponent)['selectCurrency'](id);
      await settle();
    }
    await clickContinue();
    type({ 'Routing number': 'LIFFIE2X' });
    await clickContinue();
    await respondWithBank({ bankName: 'Liffey Bank', beneficiaryAddress: '22 Dame Street' });
    const { body } = (await saveChanges(account)).request;
    // The request holds the currency as a code, the account as an object, so that is evened out
    // first. Only the routing number and what its look-up returned may differ.
    expect(onlyChanges({ ...account, currency: 'EUR' }, body)).toEqual({
      ffcRoutingNumber: 'LIFFIE2X',
      ffcBankName: 'Liffey Bank',
      ffcBankAddress: '22 Dame Street',
    });
  });

  // Columns are the saved mode, the saved bank country, the countries then chosen in turn and the
  // expected mode. The account is in pounds: leaving GB for US ends as INTERNATIONAL, moving from
  // DE to GB as LOCAL, and a return to the saved country brings back the saved mode, even
  // INTERNATIONAL for GB.
  it.each<[PaymentMode['mode'], string, string[], string]>([
    ['LOCAL', 'GB', ['DE', 'GB'], 'LOCAL'],
    ['LOCAL', 'GB', ['DE', 'US'], 'INTERNATIONAL'],
    ['INTERNATIONAL', 'GB', ['DE', 'GB'], 'INTERNATIONAL'],
    ['INTERNATIONAL', 'DE', ['GB'], 'LOCAL'],
  ])('change the payment mode %s for a bank in %s with its country: %s', async (paymentMode, code, countries, mode) => {
    await open({ inEditMode: true, account: { ...saved, paymentMode, bankCountryCode: code } });
    const { componentInstance } = TestBed.inject(BeneficiaryModalService).bsModalRef!['dialog']!;
    const { place, modes } = componentInstance as any;
    for (const country of countries) place.setBankCountry(country);
    expect([modes.selected(), place.bankCountry().value]).toEqual([mode, countries.at(-1)]);
  });

  it('fill in the bank from an IBAN, in characters its network supports, and drop a late response', async () => {
    await open({ defaultCurrency: euro });
    await choose('A company', 'Local payment');
    await clickContinue();
    type({ IBAN: 'DE89 3704 0044 0532 0130 00' });
    // Left unanswered on purpose, so that the next IBAN is typed while this request is still open.
    const late = await lookUp();
    type({ IBAN: 'CZ65 0800 0000 1920 0014 5399' });
    // The countries for payments list this one as the Czech Republic.
    const bank = { bankName: 'Crédit & Söhne', bic: 'RHHACZPP', country: 'Czechia' };
    (await lookUp()).flush({ success: true, ...bank });
    await settle();
    expect(late.cancelled).toBe(true);
    // Accents are dropped to plain letters and the & is removed, which leaves two spaces.
    expect([field('Bank name').value, field('SWIFT / BIC').value]).toEqual(['Credit  Sohne', 'RHHACZPP']);
    expect(panel().textContent).toContain('Czech Republic');
    expect(panel().textContent).not.toContain('could not find');
    // Another IBAN empties what the last look-up filled in. When its own look-up then finds
    // nothing, no country is known and the step can't be left.
    type({ IBAN: 'DE89 3704 0044 0532 0130 00' });
    await settle();
    expect([field('Bank name').value, field('SWIFT / BIC').value]).toEqual(['', '']);
    await respondWithBank();
    await clickContinue();
    expect(panel().textContent).toContain('Choose the country of the bank.');
  });
});
