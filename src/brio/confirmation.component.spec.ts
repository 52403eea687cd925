/*
 * Tests the confirmation dialog through `PanelService`, by clicking its buttons in the document.
 * Each test opens a new dialog whose action stays pending until the test calls its entry in
 * `resolvers`, so the length of that list counts the runs. `results` collects what `closed` emits
 * and is empty while the dialog is open.
 */
import { TestBed } from '@angular/core/testing';

import { BrioConfirmationComponent } from './confirmation.component';
import { PanelHandle, PanelService } from './panel.service';

describe('BrioConfirmationComponent', () => {
  let resolvers: ((result: unknown) => void)[];
  let dialog: PanelHandle;
  let results: unknown[];

  const button = (text: string) =>
    [...document.querySelectorAll<HTMLElement>('br-confirmation button')].find(({ textContent }) =>
      textContent.includes(text),
    )!;

  /** Lets promises and change detection finish. */
  async function settle(): Promise<void> {
    // A timeout fires after the promise callbacks already queued, so the tick renders their
    // outcome.
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
  }

  beforeEach(async () => {
    resolvers = [];
    results = [];
    dialog = TestBed.inject(PanelService).openDialog(async () => BrioConfirmationComponent, {
      inputs: {
        heading: 'Block card ending 2208?',
        confirmLabel: 'Block card',
        cancelLabel: 'Keep card',
        danger: true,
        action: () => new Promise((resolve) => resolvers.push(resolve)),
      },
    });
    dialog.closed.subscribe((result) => results.push(result));
    await settle();
  });
  afterEach(() => dialog.close());

  it('runs its action once, however often the button is clicked, and closes when the action has ended', async () => {
    button('Block card').click();
    button('Block card').click();
    await settle();
    // The first two clicks come before any rendering, so `confirm` itself has to refuse the
    // second. This one meets the button in its rendered busy state.
    button('Block card').click();
    expect([resolvers.length, results]).toEqual([1, []]);
    resolvers[0]('done');
    await settle();
    expect(results).toEqual([true]);
  });

  it('stays open for another attempt if the action returns false', async () => {
    button('Block card').click();
    resolvers[0](false);
    await settle();
    // A second resolver appears only if the dialog has left its busy state.
    button('Block card').click();
    expect([resolvers.length, results]).toEqual([2, []]);
  });

  it('closes without running the action if the user cancels', async () => {
    button('Keep card').click();
    expect([resolvers.length, results]).toEqual([0, [undefined]]);
  });
});
