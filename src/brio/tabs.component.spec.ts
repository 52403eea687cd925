/*
 * Drives `br-tabs` through a host whose tabs come from a signal, and judges the result by the
 * rendered text, the two-way `active` and the recorded `onSelect` events. The host starts without
 * tabs and gets them only after the first render. The sample list in each tab counts how often it
 * is told that its tab has opened again.
 */
import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';

import { BrioTabDirective, onTabOpenedAgain } from './tab.directive';
import { BrioTabsComponent } from './tabs.component';

@Component({ selector: 'br-sample-list', template: '' })
class SampleListComponent {
  /**
   * Shared by the lists in both tabs and not reset between tests, so the last test relies on the
   * earlier ones leaving it at 0.
   */
  static reads = 0;

  constructor() {
    onTabOpenedAgain(() => SampleListComponent.reads++);
  }
}

@Component({
  imports: [BrioTabDirective, BrioTabsComponent, SampleListComponent],
  template: `
    <br-tabs [(active)]="active" (onSelect)="selected.push($event)">
      @for (list of lists(); track list.id) {
        <br-tab [heading]="list.heading" [id]="list.id"
          ><ng-template>What is {{ list.heading }}<textarea></textarea><br-sample-list /></ng-template
        ></br-tab>
      }
    </br-tabs>
  `,
})
class ListsComponent {
  readonly lists = signal<{ id: number; heading: string }[]>([]);
  readonly active = signal<string | number | undefined>(2);
  readonly selected: unknown[] = [];
}

describe('BrioTabsComponent', () => {
  let fixture: ComponentFixture<ListsComponent>;
  // `textContent` includes hidden elements, so a single match shows that the other tab's content
  // isn't in the page at all.
  const openContent = () => fixture.nativeElement.textContent.match(/What is \w+/g);

  beforeEach(async () => {
    fixture = TestBed.createComponent(ListsComponent);
    await fixture.whenStable();
    fixture.componentInstance.lists.set([
      { id: 1, heading: 'Sent' },
      { id: 2, heading: 'Received' },
    ]);
    await fixture.whenStable();
  });

  it('renders only the open tab, also if the tabs arrive late', () => {
    expect(openContent()).toEqual(['What is Received']);
  });

  it('reports the tab that the user selects, but not one that the host opens', async () => {
    fixture.nativeElement.querySelector('[role=tab]').click();
    await fixture.whenStable();
    const { active, selected } = fixture.componentInstance;
    expect([openContent(), active(), selected]).toEqual([['What is Sent'], 1, [{ id: 1, heading: 'Sent' }]]);
    // This changes the model without going through a click, so `selected` keeps its one entry.
    active.set(2);
    await fixture.whenStable();
    expect([openContent(), selected.length]).toEqual([['What is Received'], 1]);
  });

  it('keeps typed text until it is sent, and reloads the list beside it when its tab opens again', async () => {
    const show = async (tab: number) => {
      fixture.nativeElement.querySelectorAll('[role=tab]')[tab - 1].click();
      await fixture.whenStable();
    };
    const field: HTMLTextAreaElement = fixture.nativeElement.querySelector('textarea');
    field.value = 'Call back';
    // It has to bubble, as the listener is on the panel around the textarea.
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await show(1);
    expect([field.isConnected, SampleListComponent.reads]).toEqual([true, 0]);
    // The response has arrived in the meantime.
    field.value = '';
    // The field was emptied without an `input` event. The tab still counts as kept from the
    // previous switch, so its list is notified and `reads` becomes 1.
    await show(2);
    expect([field.checkVisibility(), SampleListComponent.reads]).toEqual([true, 1]);
    // Now the text is checked again. The field is empty, so nothing keeps the content of tab 2.
    await show(1);
    expect(field.isConnected).toBe(false);
  });
});
