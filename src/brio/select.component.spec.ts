/*
 * Tests the select through small host components, by sending DOM events to its input fields and
 * reading the page and the bound values. The first group binds records with `ngModel` and compares
 * them by id, in a single and a multiple select. The second one plays a back end by hand: `search`
 * notes the request and starts loading, and `respond` delivers the options. Events are handled
 * synchronously, but rendering isn't, so most steps wait for `whenStable` before they look at the
 * result.
 */
import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';

import { BrioSelectComponent } from './select.component';

@Component({
  imports: [BrioSelectComponent, FormsModule],
  template: `
    <br-select
      name="currency"
      label="Currency"
      searchable
      [options]="options()"
      [compareWith]="isSameRecord"
      [(ngModel)]="currency"
    />
    <br-select
      name="currencies"
      label="Currencies"
      multiple
      [options]="options()"
      [compareWith]="isSameRecord"
      [(ngModel)]="currencies"
    />
    @if (isSameRecord($any(currency()), { id: 1 })) {
      <p>Sort code</p>
    }
  `,
})
class HostComponent {
  readonly options = signal(loadOptions());
  /**
   * Equal to an option's value but not the same object, so it is recognised by `compareWith`
   * alone.
   */
  readonly currency = signal<unknown>({ id: 2 });
  readonly currencies = signal<unknown[]>([{ id: 1 }]);
  readonly isSameRecord = (a: { id: number }, b: { id: number }) => a.id === b.id;
}

/** Records as a back end returns them: equal each time, but never the same objects. */
function loadOptions() {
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
    // `ngModel` hands over its first value asynchronously, after the first rendering. The second
    // wait covers the rendering that follows from it.
    await fixture.whenStable();
    // In the order of the template: 0 is the single select, 1 the multiple one.
    fields = [...fixture.nativeElement.querySelectorAll('input')];
  });

  // Searches the whole document by default, as a list need not be rendered inside the host.
  // Selected values are looked up in the host.
  const texts = (selector: string, root: ParentNode = document) =>
    [...root.querySelectorAll(selector)].map((element) => element.textContent.trim());

  // Sends the key event alone. Unlike in a browser, no text gets into the field.
  async function press(field: HTMLInputElement, key: string): Promise<void> {
    field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
    await fixture.whenStable();
  }

  it('recognises a selected record, also after the options were reloaded', async () => {
    // EUR comes from the single select and GBP from the multiple one, in page order.
    expect(texts('.ng-value', fixture.nativeElement)).toEqual(['EUR', 'GBP']);
    fixture.componentInstance.options.set(loadOptions());
    await fixture.whenStable();
    expect(texts('.ng-value', fixture.nativeElement)).toEqual(['EUR', 'GBP']);
  });

  it('finds an option by its detail, and selects it with Enter', async () => {
    // Setting the value from a script fires no event, so the input event is sent separately.
    fields[0].value = 'dollar';
    fields[0].dispatchEvent(new Event('input'));
    await fixture.whenStable();
    // Name and detail, "USD" and "US dollar", run together in the text content.
    expect(texts('.ng-option')).toEqual(['USDUS dollar']);
    await press(fields[0], 'Enter');
    expect(fixture.componentInstance.currency()).toEqual({ id: 3 });
  });

  it('renders what depends on the selection before Tab moves on', async () => {
    fields[0].value = 'pound';
    fields[0].dispatchEvent(new Event('input'));
    await fixture.whenStable();
    // Doesn't use `press`, which would wait for rendering. A browser moves the focus right after
    // the key event, so the paragraph must be there by then, or Tab would skip a field in its
    // place.
    fields[0].dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }));
    expect(texts('p', fixture.nativeElement)).toEqual(['Sort code']);
  });

  it('copes with browser autofill, which sends a key event without a key', () => {
    // An exception in a listener doesn't reach the caller of `dispatchEvent`, but is reported to
    // the window. Preventing the default keeps it from being reported further, so that the
    // expectation below decides.
    const failed = vi.fn((event: Event) => event.preventDefault());
    window.addEventListener('error', failed, { once: true });
    // A plain event has no `key` at all, so reading it gives undefined.
    fields[0].dispatchEvent(new Event('keydown', { bubbles: true }));
    window.removeEventListener('error', failed);
    expect(failed).not.toHaveBeenCalled();
  });

  it('closes its list with Escape, and leaves the next Escape to the panel around it', async () => {
    const keydownOutside = vi.fn();
    fixture.nativeElement.addEventListener('keydown', keydownOutside);
    await press(fields[0], 'ArrowDown');
    expect(texts('.ng-option')).toHaveLength(3);
    // Forgets the arrow key, so that just the Escape keys are counted.
    keydownOutside.mockClear();
    await press(fields[0], 'Escape');
    // The list is gone, and the event didn't bubble up to the host. With the list closed, the
    // second Escape does.
    expect([texts('.ng-option'), keydownOutside.mock.calls.length]).toEqual([[], 0]);
    await press(fields[0], 'Escape');
    expect(keydownOutside).toHaveBeenCalledOnce();
  });

  it('selects several options, counts them and clears them', async () => {
    await press(fields[1], 'Enter');
    await press(fields[1], 'ArrowDown');
    await press(fields[1], 'Enter');
    expect(fixture.componentInstance.currencies()).toEqual([{ id: 1 }, { id: 2 }]);
    const clear = [...document.querySelectorAll('button')].find((button) => button.textContent.includes('Clear'))!;
    expect(clear.parentElement!.textContent).toContain('2 selected');
    clear.click();
    await fixture.whenStable();
    // The single select keeps its EUR, so clearing affects one field only.
    expect([fixture.componentInstance.currencies(), texts('.ng-value', fixture.nativeElement)]).toEqual([[], ['EUR']]);
  });

  it('discards what was typed before a click in the list', async () => {
    await press(fields[1], 'e');
    const euro = document.querySelector<HTMLElement>('.ng-option-marked')!;
    // The same entry is clicked twice: the first click adds EUR to GBP, the second removes it.
    for (const expected of [[{ id: 1 }, { id: 2 }], [{ id: 1 }]]) {
      euro.click();
      await fixture.whenStable();
      expect(fixture.componentInstance.currencies()).toEqual(expected);
    }
    // A press outside ends the input. The "e" from before must not select EUR once more.
    document.body.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
    await fixture.whenStable();
    expect(fixture.componentInstance.currencies()).toEqual([{ id: 1 }]);
  });
});

describe('a select whose options load later', () => {
  @Component({
    imports: [BrioSelectComponent],
    template: `<br-select
      label="Business"
      [remote]="remote()"
      [loading]="loading()"
      [options]="options()"
      [(value)]="value"
      (searched)="search($event)"
    />`,
  })
  class RemoteHostComponent {
    readonly remote = signal(false);
    readonly loading = signal(false);
    readonly options = signal<{ name: string; value: string }[]>([]);
    readonly value = signal<string | null>(null);
    readonly searches: string[] = [];

    /**
     * Loading goes on until the test calls `respond`, which gives it time to act between request
     * and results.
     */
    search(text: string): void {
      this.searches.push(text);
      this.loading.set(true);
    }

    respond(...names: string[]): void {
      this.options.set(names.map((name) => ({ name, value: name })));
      this.loading.set(false);
    }
  }
  let fixture: ComponentFixture<RemoteHostComponent>;
  let host: RemoteHostComponent;
  // A function, as each test has a fixture of its own.
  const field = () => fixture.nativeElement.querySelector('input') as HTMLInputElement;

  beforeEach(async () => {
    fixture = TestBed.createComponent(RemoteHostComponent);
    host = fixture.componentInstance;
    await fixture.whenStable();
  });

  /** Types like a browser: first the key event, then the text. */
  async function type(...keys: string[]): Promise<void> {
    for (const key of keys) {
      // False if the select has prevented the default, in which case a browser wouldn't enter the
      // character either. This needs `cancelable`.
      const isAllowed = field().dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
      // Names of special keys, such as "Enter", are longer than one character and add no text.
      if (isAllowed && key.length === 1 && !field().readOnly) {
        field().value += key;
        field().dispatchEvent(new Event('input'));
      }
    }
    await fixture.whenStable();
  }

  it('selects nothing before the results for the typed text arrive, and then the match', async () => {
    host.remote.set(true);
    host.value.set('Dunmore Foods');
    host.respond('Dunmore Foods');
    await type('d', 'u');
    host.respond('Dunmore Foods', 'Dunmore Retail');
    await fixture.whenStable();
    // The options at hand still belong to "du". Keys that follow at once must not select from
    // them, so the value stays as it was.
    await type('n', 'ArrowDown', 'Enter', 'Tab');
    expect(host.value()).toBe('Dunmore Foods');

    await type('d', 'u');
    // Both names match "du". Enter keeps the selected one, although it comes second.
    host.respond('Dunmore Retail', 'Dunmore Foods');
    await fixture.whenStable();
    await type('Enter');
    expect(host.value()).toBe('Dunmore Foods');

    // The match counts, not the position: "log" occurs in the second result only.
    await type('l', 'o', 'g');
    host.respond('Dunmore Foods', 'The Logbook Company');
    await fixture.whenStable();
    await type('Enter');
    expect(host.value()).toBe('The Logbook Company');
    // After a selection the search starts afresh, with an empty text.
    expect(host.searches.at(-1)).toBe('');
  });

  it('searches with text typed before the options loaded, and selects nothing by itself', async () => {
    await type('r', 'o');
    // "Swedish krona" contains "ro" as well and comes first of twelve, but "Romanian leu" starts
    // with it and wins.
    host.respond('Swedish krona', ...Array.from({ length: 10 }, (_, index) => `Currency ${index}`), 'Romanian leu');
    await fixture.whenStable();
    // The arriving options neither clear the typed text nor select a match before Enter.
    expect([field().value, host.value()]).toEqual(['ro', null]);
    await type('Enter');
    expect(host.value()).toBe('Romanian leu');
  });
});
