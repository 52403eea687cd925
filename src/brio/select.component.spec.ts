import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';

import { BrioSelectComponent } from './select.component';

@Component({
  imports: [BrioSelectComponent, FormsModule],
  template: `
    <br-select name="one" label="Currency" searchable [options]="options()" [same]="same" [(ngModel)]="one" />
    <br-select name="many" label="Currencies" multiple [options]="options()" [same]="same" [(ngModel)]="many" />
  `,
})
class HostComponent {
  readonly options = signal(load());
  readonly one = signal<unknown>({ id: 2 });
  readonly many = signal<unknown[]>([{ id: 1 }]);
  readonly same = (a: { id: number }, b: { id: number }) => a.id === b.id;
}

/** Records as a back end sends them: equal each time, never the same. */
function load() {
  return [
    { name: 'GBP', detail: 'British pound', value: { id: 1 } },
    { name: 'EUR', detail: 'Euro', value: { id: 2 } },
    { name: 'USD', detail: 'US dollar', value: { id: 3 } },
  ];
}

describe('BrioSelectComponent', () => {
  let fixture: ComponentFixture<HostComponent>;
  let fields: HTMLInputElement[];

  beforeEach(async () => {
    fixture = TestBed.createComponent(HostComponent);
    await fixture.whenStable();
    await fixture.whenStable();
    fields = [...fixture.nativeElement.querySelectorAll('input')];
  });

  const texts = (selector: string, root: ParentNode = document) =>
    [...root.querySelectorAll(selector)].map((element) => element.textContent.trim());

  async function press(field: HTMLInputElement, key: string): Promise<void> {
    field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
    await fixture.whenStable();
  }

  it('knows a record again, also once the options are loaded anew', async () => {
    expect(texts('.ng-value', fixture.nativeElement)).toEqual(['EUR', 'GBP']);
    fixture.componentInstance.options.set(load());
    await fixture.whenStable();
    expect(texts('.ng-value', fixture.nativeElement)).toEqual(['EUR', 'GBP']);
  });

  it('finds an option by its detail and takes it with Enter', async () => {
    fields[0].value = 'dollar';
    fields[0].dispatchEvent(new Event('input'));
    await fixture.whenStable();
    expect(texts('.ng-option')).toEqual(['USDUS dollar']);
    await press(fields[0], 'Enter');
    expect(fixture.componentInstance.one()).toEqual({ id: 3 });
  });

  it('closes its list with Escape, and leaves the next Escape to the panel around it', async () => {
    const reached = vi.fn();
    fixture.nativeElement.addEventListener('keydown', reached);
    await press(fields[0], 'ArrowDown');
    expect(texts('.ng-option')).toHaveLength(3);
    reached.mockClear();
    await press(fields[0], 'Escape');
    expect([texts('.ng-option'), reached.mock.calls.length]).toEqual([[], 0]);
    await press(fields[0], 'Escape');
    expect(reached).toHaveBeenCalledOnce();
  });

  it('collects several, counts and clears them', async () => {
    await press(fields[1], 'Enter');
    await press(fields[1], 'ArrowDown');
    await press(fields[1], 'Enter');
    expect(fixture.componentInstance.many()).toEqual([{ id: 1 }, { id: 2 }]);
    const clear = [...document.querySelectorAll('button')].find((button) => button.textContent.includes('Clear'))!;
    expect(clear.parentElement!.textContent).toContain('2 chosen');
    clear.click();
    await fixture.whenStable();
    expect([fixture.componentInstance.many(), texts('.ng-value', fixture.nativeElement)]).toEqual([[], ['EUR']]);
  });
});
