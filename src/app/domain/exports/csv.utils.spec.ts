/*
 * Checks the text of the CSV exports by catching each download before it's saved. Stubs keep the
 * blob and the file name in variables shared by the tests, so a test has to start a download
 * before it reads them. The expected lines spell out whole rows, which means that adding or moving
 * a column in a report changes them too.
 */
import { CSVUtils } from './csv.utils';

describe('CSV exports', () => {
  let file: Blob;
  let name: string;
  // Splits at CRLF, the separator of records, so index 0 is the header and index 1 the first
  // record.
  const lines = async () => (await file.text()).split('\r\n');

  beforeEach(() => {
    URL.createObjectURL = (blob) => ((file = blob as Blob), 'blob:file');
    URL.revokeObjectURL = () => undefined;
    // Has to be a regular function, since `this` is the clicked link, whose `download` attribute
    // holds the file name.
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
      name = this.download;
    });
  });
  afterEach(() => vi.restoreAllMocks());

  it('save a header line and one line per record', async () => {
    CSVUtils.downloadAsCSV(
      ['Name', 'Amount'],
      [
        ['Acme', 1.5],
        [undefined, true],
      ],
      'Report.csv',
    );
    // An `undefined` cell is empty, and no line break follows the last record.
    expect(await file.text()).toBe('Name,Amount\r\nAcme,1.5\r\n,true');
    expect([name, file.type]).toEqual(['Report.csv', 'text/csv']);
    CSVUtils.downloadWalletsAsCSV([], 'Wallets.csv');
    expect(await file.text()).toBe('Currency,Country,Balance,Locked Balance');
  });

  // Commas, quotes and line breaks cause a cell to be quoted, with inner quotes doubled. Text that
  // a spreadsheet could run as a formula gets a leading apostrophe, even after a tab or with a
  // full-width equals sign. Phone numbers, negative amounts and a lone dash begin with similar
  // signs but must stay as they are.
  it.each([
    ['Wren, Hollis & Co', '"Wren, Hollis & Co"'],
    ['The "Mill"', '"The ""Mill"""'],
    ['two\nlines', '"two\nlines"'],
    ['=1+1', "'=1+1"],
    ['＝1+1', "'＝1+1"],
    ['@SUM(A1)', "'@SUM(A1)"],
    ['+44 20-7946.0123', '+44 20-7946.0123'],
    ['+44 (0)20 7946', '+44 (0)20 7946'],
    ['-12.50', '-12.50'],
    ['-', '-'],
    ['-2+cmd', "'-2+cmd"],
    ['+A1', "'+A1"],
    ['\t=1', "'\t=1"],
    [-3, '-3'],
    [NaN, ''],
    [{ quoted: '=A1' }, `"'=A1"`],
  ])('write %o as %s', async (cell, expected) => {
    CSVUtils.downloadAsCSV(['Cell'], [[cell]], 'x.csv');
    // Cuts off the header by its length and doesn't split, because one of the cells contains a
    // line break itself.
    expect((await file.text()).slice('Cell\r\n'.length)).toBe(expected);
  });

  it('list profiles', async () => {
    const company = { reference: 'C-1', companyName: 'Acme', isKYBDone: true };
    // Noon in UTC is still 5 March in every time zone less than 12 hours ahead, which keeps the
    // local date stable there.
    CSVUtils.downloadProfilesAsCSV([{ company, profile: { createdAt: '2024-03-05T12:00:00Z' } }], 'x.csv');
    expect((await lines())[1]).toBe('C-1,,,,,,"Acme",,"-",,,,true,,,Tue Mar 05 2024,-');
  });

  it.each([
    [{ reference: 'EN-7', type: 'wallet_deduction' }, 'EN-OUT'],
    [{ reference: 'EL-7', type: 'wallet_topup' }, 'EL-IN'],
    [{ reference: 'TO-7', type: 'wallet_to_account' }, 'Withdrawal'],
    [{ reference: 'TO-7' }, 'Topup'],
  ])('give the request %o the type "%s"', async (request, type) => {
    CSVUtils.downloadRequestsAsCSV([request], 'x.csv');
    expect((await lines())[1].split(',')[1]).toBe(type);
  });

  it('leave cells empty if their record is missing', async () => {
    const transfer = { debitCreditCode: 'CRDT', amount: { currency: 'GBP', instructedAmount: 20 }, status: 'Settled' };
    const fee = { debitCreditCode: 'DBIT', status: 'Settled' };
    const counterpartAccount = { identification: { accountName: 'Acme' } };
    CSVUtils.dowloadClearbankTransactionsAsCSV([fee, { ...transfer, counterpartAccount }], 'x.csv');
    // Neither record has a time or a reference, hence the leading comma and the empty third cell.
    expect((await lines()).slice(1)).toEqual([',Debit,,,,,Settled', ',Credit,,Acme,GBP,20,Settled']);
  });

  it('include the rate and profit of executed orders', async () => {
    const [currencyFrom, currencyTo] = [{ currencyName: 'GBP' }, { currencyName: 'USD' }];
    const order = {
      currencyFrom,
      currencyTo,
      createdAt: '2024-03-05T14:33:00Z',
      amountFrom: 100,
      amountTo: 124,
      rate: 1.24,
    };
    // Only the second order has an `executedRate`, so only its line has a deal rate and a profit.
    // The profit of 1 matches 100 × 1.25 − 124.
    CSVUtils.downloadExchangeNowOrdersAsCSV([order, { ...order, executedRate: 1.25 }], 'x.csv');
    expect((await lines()).slice(1)).toEqual([
      ',, 05 Mar 2024 14:33:00 GMT,Exch Now,,GBP/USD,100,GBP,124,USD,1.24,,,,,,',
      ',, 05 Mar 2024 14:33:00 GMT,Exch Now,,GBP/USD,100,GBP,124,USD,1.24,1.25,,1,,,',
    ]);
  });

  // 250 is (1.5 − 1.25) × 1000. The differences 1.2 − 1.1 and 1.27 − 1.25 aren't exact in binary
  // floating point, so these cases make sure that no stray decimals reach the cell.
  it.each([
    [{ dealRate: 1.25, sellRate: 1.5, topUpAmountFrom: 1000 }, '250'],
    [{ dealRate: 1.1, sellRate: 1.2, topUpAmountFrom: 1000 }, '100'],
    [{ dealRate: 1.25, sellRate: 1.27, topUpAmountFrom: 100_000 }, '2000'],
    [{ dealRate: 1.1, sellRate: null, topUpAmountFrom: 1000 }, ''],
  ])('give the top-up %o the profit "%s"', async (topUp, profit) => {
    CSVUtils.dowloadLiquidityTopUps([topUp], 'x.csv');
    // Index 11 is the "PnL" column; it moves if a column is added before it.
    expect((await lines())[1].split(',')[11]).toBe(profit);
  });

  it('pair the amounts of website notifications with their currencies', async () => {
    const details = { amountOne: 10, labelOne: 'GBP', amountTwo: 12, labelTwo: 'USD', message: 'Hello' };
    CSVUtils.downloadWebsiteNotificationAsCSV(
      [{ type: 'quote', websiteNotificationDetails: details }, { type: 'call' }],
      'x.csv',
    );
    expect((await lines()).slice(1)).toEqual([
      '"quote","","","","","","10","GBP","12","USD","","Hello"',
      '"call","","","","","","","","","","",""',
    ]);
  });

  it('leave zero counts of referrals empty', async () => {
    CSVUtils.downloadReferralReportAsCSV([{ referee: { email: 'a@b.example' }, aggregateTransactions: 0 }], 'x.csv');
    expect((await lines())[1]).toBe(',,a@b.example,,,,,,,');
  });

  it('list balances by company and currency', async () => {
    const acme = { email: 'a@b.example', companyName: 'Acme', country: 'Kenya' };
    const report = [{ ...acme, GBP: { balance: 5, lockedBalance: 1 } }];
    // EUR is requested but absent from the record, so its two columns remain and their cells are
    // empty.
    CSVUtils.downloadWalletReportAsCSV(report, 'x.csv', ['GBP', 'EUR']);
    expect(await lines()).toEqual([
      'Email,Company,Country,GBP - Balance,GBP - Locked Balance,EUR - Balance,EUR - Locked Balance',
      'a@b.example,"Acme",Kenya,5,1,,',
    ]);
  });

  it('list the transactions of a day, without padding shorter rows', async () => {
    // The mode can outweigh `isCredited`: below, `wallet_deduction` gives "(-)" although it's
    // credited, and `wallet_topup` gives "(+)" although it isn't.
    const log = (mode: string, isCredited = false) => ({
      mode,
      isCredited,
      amount: 5,
      status: 'done',
      currency: { currencyName: 'GBP' },
    });
    const report = [
      { email: 'a@b.example', transactions: [log('refund', true)] },
      { email: 'c@d.example', transactions: [log('wallet_deduction', true), log('wallet_topup')] },
    ];
    CSVUtils.downloadDailyTransactionsAsCSV(report, 'x.csv');
    // The header has as many transaction columns as the longest row needs, here two.
    expect(await lines()).toEqual([
      'Email,Company,Country,Transaction: 1,Transaction: 2',
      'a@b.example,"",,(+) 5 GBP [done]',
      'c@d.example,"",,(-) 5 GBP [done],(+) 5 GBP [done]',
    ]);
  });
});
