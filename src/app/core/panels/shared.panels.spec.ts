/*
 * Checks with panels really drawn into the document that a second client replaces the first one.
 * One stub component serves all three names and shows its `userId`, so the texts found tell which
 * panels are still open and in which order.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { PANEL_LOADERS, SharedPanel, SharedPanels } from './shared.panels';

@Component({ selector: 'app-any-panel', template: '{{ userId() }}' })
class AnyPanelComponent {
  readonly userId = input<string>();
}

const load = () => Promise.resolve(AnyPanelComponent);
const shown = () => [...document.querySelectorAll('app-any-panel')].map(({ textContent }) => textContent);

it('closes the panels of the previous client when another is opened, and keeps the order below', async () => {
  TestBed.configureTestingModule({
    providers: [
      {
        provide: PANEL_LOADERS,
        useValue: {
          TransactionSidePanelComponent: load,
          DetailsContainerComponent: load,
          ArchiveSidepanelComponent: load,
        },
      },
    ],
  });
  const panels = TestBed.inject(SharedPanels);
  const open = (name: SharedPanel, userId: string) => panels.open(name, { inputs: { userId } as any });

  open('TransactionSidePanelComponent', 'order');
  open('DetailsContainerComponent', 'first client');
  open('ArchiveSidepanelComponent', 'access of the first client');
  // The loaders are asynchronous, so all three panels have to be drawn before the next one opens.
  // "order" then survives because it lies below the first client, while the archive panel goes
  // because it was opened above.
  await vi.waitFor(() => expect(shown()).toHaveLength(3));
  open('DetailsContainerComponent', 'second client');
  await vi.waitFor(() => expect(shown()).toEqual(['order', 'second client']));
});
