/*
 * Checks the row values for each kind of record, then that the rendered table drops old values
 * when its record changes. The first part calls the row builder directly; the second goes through
 * the component.
 */
import { TestBed } from '@angular/core/testing';

import { ShuftiDataTableComponent } from './shufti-data-table.component';
import { ShuftiCheck, ShuftiRecord, shuftiRows } from './shufti.rows';

/**
 * Drops the titles, so the expected lists depend on the order in which the rows are defined.
 */
const valuesOf = (record: ShuftiRecord | null, type?: ShuftiCheck, forAML = false) =>
  shuftiRows(record, forAML, type).map(({ data }) => data);

// A null field becomes "-NA-", while a missing one stays undefined and 0 is kept. In the address
// case, the missing supported types still give "-NA-", because joining them supplies it.
it.each<[string, unknown[], unknown[]]>([
  [
    'an address',
    valuesOf(
      { verification_data: { address: { full_address: null, selected_type: ['utility_bill', 'rent'] } } },
      'address',
    ),
    ['-NA-', '-NA-', 'utility_bill, rent'],
  ],
  [
    'an overview',
    valuesOf({ verification_result: { face: 0, document: { must_not_expire: null } } }),
    [[{ key: 'must not expire', value: '-NA-' }], undefined, 0, undefined],
  ],
  [
    'a business',
    valuesOf({ country: 'GB', email: null, verification_result: { aml_for_businesses: 1 } }, undefined, true),
    [undefined, 'GB', '-NA-', undefined, 1],
  ],
  ['no background checks', valuesOf(null, 'background_checks'), ['-NA-', '-NA-', '-NA-', '-NA-']],
  ['no address', valuesOf(null, 'address'), ['-NA-', undefined, '-NA-']],
  ['no overview', valuesOf(null), [undefined, undefined, '-NA-', '-NA-']],
])('shows %s', (_, values, expected) => expect(values).toEqual(expected));

it("never shows one person's check under another's name", async () => {
  const fixture = TestBed.createComponent(ShuftiDataTableComponent);
  const show = async (record: ShuftiRecord | null) => {
    fixture.componentRef.setInput('shuftiProData', record);
    await fixture.whenStable();
    return fixture.nativeElement.textContent;
  };
  fixture.componentRef.setInput('type', 'background_checks');
  expect(await show({ verification_data: { background_checks: { name: { first_name: 'Mara' } } } })).toContain('Mara');
  // Uses the same fixture as before: the row titles are identical, so only the values can show
  // that the first person is gone.
  expect(await show({ verification_data: { background_checks: { dob: '1984-03-05' } } })).not.toContain('Mara');
  expect(await show(null)).not.toContain('1984');
});
