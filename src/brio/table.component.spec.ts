/*
 * Tests the table through a host component, whose signals feed the inputs and receive the two-way
 * bindings, and whose `events` list records the outputs. Each test calls `show` to render the
 * host, then changes signals or clicks, and waits until the fixture is stable before it reads the
 * page.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { BrioColumnDirective } from './column.directive';
import { BrioSort, BrioTableComponent } from './table.component';

interface Wallet {
  id: number;
  name: string;
}

@Component({
  imports: [BrioColumnDirective, BrioTableComponent],
  template: `
    <br-table
      label="Wallets"
      selectable
      [rows]="rows()"
      [loading]="loading()"
      [failed]="failed()"
      [filtered]="filtered()"
      [(selected)]="selected"
      [(sort)]="sort"
      (opened)="events.push($event.name)"
      (retry)="events.push('again')"
      (clearFilters)="events.push('clear')"
    >
      <ng-template brColumn="Name" sortKey="name" [of]="rows()" let-row>{{ row.name }}</ng-template>
      <ng-template brColumn="Actions" [of]="rows()" let-row><button>Rename</button></ng-template>
    </br-table>
  `,
})
class HostComponent {
  /**
   * Null stands for no response yet, which the table treats differently from an empty list.
   */
  readonly rows = signal<Wallet[] | null>(null);
  readonly loading = signal(false);
  readonly failed = signal<string | null>(null);
  readonly filtered = signal(false);
  readonly selected = signal<readonly Wallet[]>([]);
  readonly sort = signal<BrioSort | null>(null);
  /**
   * One list for three outputs, so that a test can also check their order.
   */
  readonly events: string[] = [];
}

describe('BrioTableComponent', () => {
  // The ids are 0, 1 and 2. The 0 works as a key because `keyOf` falls back to the row itself just
  // for null and undefined.
  const wallets = ['Main', 'Payroll', 'Deposits'].map((name, id) => ({ id, name }));

  // An explicit null stays null, as the default replaces undefined alone.
  async function show(rows: Wallet[] | null = wallets) {
    const fixture = TestBed.createComponent(HostComponent);
    fixture.componentInstance.rows.set(rows);
    await fixture.whenStable();
    const element: HTMLElement = fixture.nativeElement;
    // Looks up the elements anew for each click, because rendering may have replaced them.
    const click = async (selector: string, index = 0) => {
      element.querySelectorAll<HTMLElement>(selector)[index].click();
      await fixture.whenStable();
    };
    return { fixture, host: fixture.componentInstance, element, click };
  }

  it('shows whether it is loading, empty, unmatched or failed, and offers the next step', async () => {
    const { fixture, host, element, click } = await show(null);
    // `loading` is false here: missing rows without a failure are enough for the placeholders. The
    // selector skips the status element that holds the number of results.
    expect(element.querySelector('[role=status]:not(:has(.br-found))')!.textContent).toBe('Loading wallets');
    host.rows.set([]);
    await fixture.whenStable();
    expect(element.textContent).toContain('No wallets yet');
    host.filtered.set(true);
    await fixture.whenStable();
    expect(element.textContent).toContain('No wallets match');
    await click('br-state button');
    // The filter is still set, but `state` checks for a failure before it, so the result is
    // "failed" rather than "unmatched".
    host.failed.set('Closed for maintenance');
    await fixture.whenStable();
    expect(element.querySelector('[role=alert]')!.textContent).toMatch(/Wallets did not load.*Closed for maintenance/);
    await click('br-state button');
    // Once there are rows, they take precedence over the failure, which moves to a banner above
    // them.
    host.rows.set(wallets);
    await fixture.whenStable();
    expect(element.textContent).toMatch(/Wallets may be out of date.*Payroll/);
    await click('br-banner button');
    // "clear" comes from the unmatched state, the first "again" from the failed state and the
    // second from the banner.
    expect(host.events).toEqual(['clear', 'again', 'again']);
  });

  it('sorts in ascending order first, then in descending order', async () => {
    const { host, element, click } = await show();
    await click('th button');
    expect(host.sort()).toEqual({ key: 'name', descending: false });
    await click('th button');
    // `sortBy` reverses the order if the key is the same and the order was ascending. A third
    // click would make it ascending again.
    expect(host.sort()).toEqual({ key: 'name', descending: true });
    expect(element.querySelector('[aria-sort]')!.ariaSort).toBe('descending');
  });

  it('selects rows, and deselects those that are no longer shown', async () => {
    const { fixture, host, element, click } = await show();
    await click('thead input');
    expect(host.selected()).toEqual(wallets);
    // Deselects "Payroll", which leaves the ids 0 and 2.
    await click('tbody input', 1);
    expect(element.querySelector('[role=status]')!.textContent).toBe('2 selected');
    // Has the id of "Deposits" but is a new object, as after reloading.
    const renamed = { id: 2, name: 'Supplier deposits' };
    host.rows.set([renamed]);
    await fixture.whenStable();
    // The selection is matched by key and rebuilt from the new rows: id 0 is dropped, and id 2 now
    // refers to the renamed object, not the old one.
    expect(host.selected()).toEqual([renamed]);
  });

  it("opens a row on click or by key, but not through the row's own buttons", async () => {
    const { host, click } = await show();
    // The first cell holds the checkbox, so the second is the name.
    await click('tbody tr:first-child td:nth-child(2)');
    await click('tbody [data-open]', 1);
    // This button and the checkbox below are inside a row, so their clicks bubble up to it, yet
    // must not open it.
    await click('tbody td:last-child button');
    await click('tbody input');
    expect(host.events).toEqual(['Main', 'Payroll']);
  });
});
