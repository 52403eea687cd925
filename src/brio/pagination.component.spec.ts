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

  it('tells where the page stands and reports the one picked, from 1', async () => {
    const { element, button, picked } = await show({ page: 15, total: 148 });
    expect(element.textContent).toContain('141 to 148 of 148');
    expect(button('Next page').disabled).toBe(true);
    button('Previous page').click();
    button('Page 1').click();
    button('Page 15').click();
    expect(picked).toEqual([14, 1]);
  });

  it('takes a typed page only if there is one', async () => {
    const { fixture, element, picked } = await show({ page: 2, total: 145, showInput: true });
    const box = element.querySelector('input')!;
    for (const text of ['0', '16', '2.5', 'x', '5']) {
      box.value = text;
      box.dispatchEvent(new Event('input'));
      await fixture.whenStable();
      expect(box.ariaInvalid).toBe(text === '5' ? null : 'true');
      box.dispatchEvent(new Event('change'));
    }
    expect(picked).toEqual([5]);
  });

  it('offers no more rows a page than there are', async () => {
    const { element } = await show({ page: 1, total: 12, pageSizes: [5, 10, 15].map((value) => ({ value })) });
    element.querySelector<HTMLElement>('.cdk-menu-trigger')!.click();
    const sizes = [...document.querySelectorAll('[cdkMenuItemRadio]')];
    expect(sizes.map((size) => size.ariaDisabled)).toEqual([null, null, 'true']);
  });

  it('leads back to the last page when the rows of this one are gone', async () => {
    const { button, picked } = await show({ page: 9, total: 35 });
    button('Previous page').click();
    expect(picked).toEqual([4]);
  });
});
