/*
 * Renders the pagination with given inputs, operates its buttons, page field and menu, and
 * collects the pages it reports. Nothing feeds a reported page back into the input, so the current
 * page stays the same throughout a test.
 */
import { TestBed } from '@angular/core/testing';

import { BrioPaginationComponent } from './pagination.component';

describe('BrioPaginationComponent', () => {
  async function show(inputs: Record<string, unknown>) {
    const fixture = TestBed.createComponent(BrioPaginationComponent);
    Object.entries(inputs).forEach(([name, value]) => fixture.componentRef.setInput(name, value));
    const picked: number[] = [];
    fixture.componentInstance.pageChange.subscribe((page) => picked.push(page));
    await fixture.whenStable();
    const element: HTMLElement = fixture.nativeElement;
    const button = (name: string) => element.querySelector<HTMLButtonElement>(`button[aria-label="${name}"]`)!;
    return { fixture, element, button, picked };
  }

  it('shows the range of rows and reports the selected page, counted from 1', async () => {
    // Page 15 starts at row 14 * 10 + 1 = 141, and its end is cut from 150 to the total.
    const { element, button, picked } = await show({ page: 15, total: 148 });
    expect(element.textContent).toContain('141 to 148 of 148');
    expect(button('Next page').disabled).toBe(true);
    button('Previous page').click();
    button('Page 1').click();
    button('Page 15').click();
    // The click on page 15 is missing, since that is still the current page.
    expect(picked).toEqual([14, 1]);
  });

  it('accepts a typed page only if it exists', async () => {
    const { fixture, element, picked } = await show({ page: 2, total: 145, showInput: true });
    const box = element.querySelector('input')!;
    // 145 rows make 15 pages, so 16 is just beyond the last one.
    for (const text of ['0', '16', '2.5', 'x', '5']) {
      box.value = text;
      box.dispatchEvent(new Event('input'));
      await fixture.whenStable();
      expect(box.ariaInvalid).toBe(text === '5' ? null : 'true');
      box.dispatchEvent(new Event('change'));
    }
    expect(picked).toEqual([5]);
  });

  it('disables page sizes that exceed the number of rows', async () => {
    const { element } = await show({ page: 1, total: 12, pageSizes: [5, 10, 15].map((value) => ({ value })) });
    element.querySelector<HTMLElement>('.cdk-menu-trigger')!.click();
    // The menu opens in an overlay outside the component's element, so the whole document is
    // searched.
    const sizes = [...document.querySelectorAll('[cdkMenuItemRadio]')];
    expect(sizes.map((size) => size.ariaDisabled)).toEqual([null, null, 'true']);
  });

  it('returns to the last page if the current one no longer exists', async () => {
    const { button, picked } = await show({ page: 9, total: 35 });
    button('Previous page').click();
    // 35 rows make 4 pages. A step from 9 to 8 would be ignored as out of range, and the user
    // would be stuck.
    expect(picked).toEqual([4]);
  });
});
