/*
 * Checks pipes that turn stored values into texts, lists or markup. Those that can be created
 * without Angular's injector are called through a table of names, arguments and results, and a
 * second table compares only keys and their order. The two pipes for markup have tests of their
 * own: `sanitizeHtml` is rendered by a small component, while `othersMarkup` is called directly,
 * with and without pictures.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { AccountFormatPipe } from '@app/core/awaiting-a-page/account-format.pipe';
import { AcquiredCodeParserPipe } from '@app/domain/cards/acquired-code-parser.pipe';
import { AcquiredResponseCodePipe } from '@app/domain/awaiting-a-page/acquired-response-code.pipe';
import { AuditLogMetaDataPipe } from '@app/domain/awaiting-a-page/audit-log-meta-data.pipe';
import { CardNetworkPipe } from '@app/domain/cards/card-network.pipe';
import { ClearBankDetailPipe } from '@app/domain/banks/clear-bank-detail.pipe';
import { DocumentFileNamePipe } from '@app/domain/documents/document-file-name.pipe';
import { EnumFormatterPipe } from './enum-formatter.pipe';
import { FileExtensionFormatter } from '@app/core/awaiting-a-page/file-extension-formatter.pipe';
import { GroupByPipe } from '@app/core/awaiting-a-page/group-by.pipe';
import { JSONMetaParserPipe } from '@app/core/awaiting-a-page/json-meta-parser.pipe';
import { JsonArrayFormatterPipe } from './json-array-formatter.pipe';
import { ObjectToListPipe } from '@app/core/awaiting-a-page/object-to-list.pipe';
import { PermissionNamePipe } from '@app/core/permissions/permission-name.pipe';
import { OthersMarkupPipe } from './others.markup';
import { SanitizeHtmlPipe } from './sanitize-html.pipe';
import { SentenceCasePipe } from './sentence-case.pipe';
import { SliceStringPipe } from '@app/core/awaiting-a-page/slice-string.pipe';
import { unsortedKeyValuePipe } from '@app/core/awaiting-a-page/unsorted-key-value.pipe';

/**
 * These instances are made outside an injection context, so a pipe that calls `inject` can't be
 * listed here. All rows share them: a pipe that kept state would carry it from one row to the
 * next.
 */
const pipes: Record<string, { transform: (...values: any[]) => unknown }> = {
  sentencecase: new SentenceCasePipe(),
  enumFormatter: new EnumFormatterPipe(),
  jsonArrayFormatter: new JsonArrayFormatterPipe(),
  documentfilename: new DocumentFileNamePipe(),
  fileExtensionFormatter: new FileExtensionFormatter(),
  sliceString: new SliceStringPipe(),
  permissionName: new PermissionNamePipe(),
  groupBy: new GroupByPipe(),
  objectToList: new ObjectToListPipe(),
  unsortedKeyValue: new unsortedKeyValuePipe(),
  jsonMetaParser: new JSONMetaParserPipe(),
  auditlogmetadata: new AuditLogMetaDataPipe(),
  accountFormat: new AccountFormatPipe(),
  cardNetwork: new CardNetworkPipe(),
  acquiredResponseCode: new AcquiredResponseCodePipe(),
  acquiredCodeParser: new AcquiredCodeParserPipe(),
  clearBankDetail: new ClearBankDetailPipe(),
};

/**
 * Builds the argument list for a single record, which the table spreads into `transform`. The
 * metadata may be JSON or plain words.
 */
const audit = (subType: string, metadata: unknown) => [{ type: 'Onboarding', subType, metadata }];
/**
 * For an entry without a counterpart account, the rows expect the payer's name with GBP and the
 * payee's name with EUR.
 */
const payer = { payerName: 'Acme' };
const payee = { payeeName: 'Wren' };
const account = { accountName: 'Hollis', iban: 'GB1' };

// The second column holds the arguments of `transform`, so a list as an argument needs double
// brackets. With the type "role", "CLIENT_SUB_ADMIN" loses "CLIENT_", the remaining "SUB_ADMIN"
// becomes "ADMIN", and title case makes it "Admin". "hIGH" becomes "HIGH" because title case
// leaves the later letters alone, which is why the enum pipe lowercases its text first. JSON other
// than a list of texts, such as "[1]", gives an empty text.
it.each([
  ['sentencecase', ['hELLO There'], 'Hello there'],
  ['sentencecase', [' Hello'], ' hello'],
  ['sentencecase', ['  '], ''],
  ['enumFormatter', ['IN_PROGRESS'], 'In Progress'],
  ['enumFormatter', ['A__B'], 'A  B'],
  ['enumFormatter', ['CLIENT_SUB_ADMIN', 'role'], 'Admin'],
  ['enumFormatter', ['CLIENT_SUB_ADMIN'], 'Client Sub Admin'],
  ['enumFormatter', [null], ''],
  ['jsonArrayFormatter', ['["high risk","cash business"]'], 'High Risk, Cash Business'],
  ['jsonArrayFormatter', [['hIGH']], 'HIGH'],
  ['jsonArrayFormatter', ['{"a":1}'], ''],
  ['jsonArrayFormatter', ['[1]'], ''],
  ['jsonArrayFormatter', ['high'], ''],
  ['documentfilename', ['CERTIFICATE OF INCORPORATION'], 'Certificate of Incorporation'],
  ['documentfilename', ['Proof Of Address Of Director'], 'Proof of Address Of Director'],
  ['documentfilename', ['aml policy'], 'AML Policy'],
  ['documentfilename', [''], undefined],
  ['fileExtensionFormatter', [['pdf', 'png']], '.pdf, .png'],
  ['fileExtensionFormatter', [null], ''],
  ['sliceString', ['ABCDEF'], 'ABCDEF'],
  ['sliceString', ['ABCDEFG'], 'ABCDEF...'],
  ['sliceString', [null], null],
  ['permissionName', ['EWallets', 'read'], 'Accounts & Wallets'],
  ['permissionName', ['Collect Payment'], 'Pay by link'],
  ['permissionName', ['Collect Payment', 'write', 'button'], 'Collect Payment'],
  ['permissionName', ['Make Payment To Account', 'write_approve', 'button'], 'Write & approve'],
  ['permissionName', ['Make Payment To Account', 'read', 'button'], 'Make Payment To Account'],
  ['permissionName', ['Add Funds', 'write', 'button'], 'Allow access'],
  ['permissionName', ['Cards', 'read', 'screen'], 'Read only'],
  ['permissionName', ['Cards', 'approve'], 'Cards'],
  ['objectToList', [[{ b: 1, a: 2 }, {}, null]], [1, undefined, undefined]],
  ['objectToList', [undefined], []],
  ['jsonMetaParser', ['{"a":{"b":1}}', 'a'], { b: 1 }],
  ['jsonMetaParser', ['{"a":1}'], { a: 1 }],
  ['jsonMetaParser', ['null', 'a'], undefined],
  ['jsonMetaParser', ['broken', 'a'], undefined],
  [
    'auditlogmetadata',
    audit('Change Email', '{"previousData":"a@b.c","updatedData":"d@e.f"}'),
    'Updated from a@b.c to d@e.f',
  ],
  ['auditlogmetadata', audit('Change Email', '{"previousData":"a@b.c"}'), 'Updated from a@b.c to null'],
  ['auditlogmetadata', audit('Change Email', '{"updatedData":"d@e.f"}'), 'Updated to d@e.f'],
  ['auditlogmetadata', audit('Change Email', 'broken'), 'NA'],
  ['auditlogmetadata', audit('Reject Profile', 'Too risky'), 'Reason: Too risky'],
  ['auditlogmetadata', audit('Reject Profile', ''), 'NA'],
  ['auditlogmetadata', [{ type: 'Users', subType: 'Reject Profile', metadata: 'x' }], 'NA'],
  ['accountFormat', [[{ id: 1 }, { id: '1' }, { id: 2 }], { id: 1 }, 'id'], [{ id: '1' }, { id: 2 }]],
  ['accountFormat', [[{ id: 1 }], undefined, 'id'], [{ id: 1 }]],
  ['cardNetwork', ['4111'], 'Visa'],
  ['cardNetwork', ['5***', 'img'], 'small-card-mastercard'],
  ['cardNetwork', ['3782'], 'Credit Card'],
  ['cardNetwork', [null], 'Credit Card'],
  ['acquiredResponseCode', ['33'], 'Expired card'],
  ['acquiredResponseCode', ['??'], undefined],
  ['acquiredCodeParser', ['NC'], 'Not Checked'],
  ['acquiredCodeParser', ['X'], ''],
  ['clearBankDetail', [{ counterpartAccount: { identification: account } }, 'descriptor'], 'Hollis'],
  ['clearBankDetail', [{ counterpartAccount: { identification: account } }, 'counterpartDetails'], account],
  ['clearBankDetail', [{ currency: 'GBP', ultimateRemitter: payer, ultimateBeneficiary: payee }, 'descriptor'], 'Acme'],
  ['clearBankDetail', [{ currency: 'EUR', ultimateRemitter: payer, ultimateBeneficiary: payee }, 'descriptor'], 'Wren'],
  ['clearBankDetail', [{ currency: 'EUR', ultimateRemitter: payer }, 'counterpartDetails'], '-NA-'],
  ['clearBankDetail', [null, 'descriptor'], null],
])('%s of %o gives %o', (name, values, expected) => expect(pipes[name].transform(...values)).toEqual(expected));

// A plain object lists integer-like keys first and in ascending order, so "1" comes before "b" and
// "a", and "2" before "10". A Map keeps its order of insertion and the type of its keys, hence the
// number 1 after "b".
it.each([
  ['groupBy', [[{ a: 10 }, { a: 2 }, { a: 'b' }, { a: 2 }], 'a'], ['2', '10', 'b']],
  ['unsortedKeyValue', [{ b: 0, a: 0, 1: 0 }], ['1', 'b', 'a']],
  [
    'unsortedKeyValue',
    [
      new Map<unknown, number>([
        ['b', 0],
        [1, 0],
      ]),
    ],
    ['b', 1],
  ],
  ['unsortedKeyValue', [undefined], []],
])('%s of %o has the keys %o', (name, values, keys) => {
  const entries = pipes[name].transform(...values) as { key: unknown }[];
  expect(entries.map(({ key }) => key)).toEqual(keys);
});

/**
 * Angular has to create this pipe, which injects `DomSanitizer`. Its result is a wrapper for a
 * binding such as `innerHTML` rather than a string to compare.
 */
@Component({ imports: [SanitizeHtmlPipe], template: '<p [innerHTML]="message | sanitizeHtml"></p>' })
class Message {
  /**
   * The class stays, while the event handler and the script go. The first link keeps its `target`
   * because the pipe adds that attribute to the allowed ones, and the `javascript:` link loses its
   * address but not its text.
   */
  readonly message =
    '<b class="amount" onclick="steal()">5 GBP</b><script>steal()</script>' +
    '<a href="https://lumra.example" target="_blank">Site</a><a href="javascript:steal()">Prize</a>';
}

it('sanitizeHtml keeps formatting and links, and removes what could run', async () => {
  const fixture = TestBed.createComponent(Message);
  await fixture.whenStable();
  expect(fixture.nativeElement.querySelector('p').innerHTML).toBe(
    '<b class="amount">5 GBP</b><a href="https://lumra.example" target="_blank">Site</a><a>Prize</a>',
  );
});

// Style sheets vanish with their content, whereas form elements lose just their tags, which leaves
// "Your code". `target` and `rel` are set after sanitising, so even a link without an address gets
// them. The last row comes back escaped because the pipe returns serialised markup.
it.each([
  ['<p>You <b>pay</b><br>3,700</p>', '<p>You <b>pay</b><br>3,700</p>'],
  ['<div class="fixed inset-0" style="top:0" id="x">Sign in</div>', '<div>Sign in</div>'],
  ['<style>.sum{font-size:0}</style><form action="https://x.example">Your <input>code</form>', 'Your code'],
  ['<a href="https://x.example">a</a>', '<a href="https://x.example" target="_blank" rel="noopener">a</a>'],
  ['<a href="javascript:steal()">b</a>', '<a target="_blank" rel="noopener">b</a>'],
  ['<img src="https://x.example/seen.png">c<img src="data:image/png;base64,AA==" width="900">', 'c'],
  ['1 < 2 & 3', '1 &lt; 2 &amp; 3'],
])('othersMarkup keeps only the text, simple formatting and links of %s: %s', (markup, shown) => {
  const pipe = new OthersMarkupPipe();
  expect(pipe.transform(markup)).toBe(shown);
  // Allowing pictures must not change the other rows. In the row with "c", the remote picture
  // still goes, as its source doesn't begin with "data:image/", and the embedded one loses its
  // width, which isn't an allowed attribute.
  expect(pipe.transform(markup, true)).toBe(shown + (shown === 'c' ? '<img src="data:image/png;base64,AA==">' : ''));
});
