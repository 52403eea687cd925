import { Component, Type, input, model, output } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject, firstValueFrom } from 'rxjs';

import { BrioPanelComponent } from './panel.component';
import { PanelHandle, PanelService } from './panel.service';

@Component({
  imports: [BrioPanelComponent],
  template: `
    <br-panel heading="Wallet" [busy]="busy()">
      {{ currency() }} {{ note() }} <button (click)="saved.emit(currency())">Save</button>
      <button (click)="note.set('typed')">Note</button>
    </br-panel>
  `,
})
class WalletPanelComponent {
  readonly currency = input.required<string>();
  readonly busy = input(false);
  readonly note = model('empty');
  readonly saved = output<string>();
}

describe('PanelService', () => {
  let panels: PanelService;
  const load = async () => WalletPanelComponent;
  const shown = () => [...document.querySelectorAll('br-panel')];

  beforeEach(() => (panels = TestBed.inject(PanelService)));
  afterEach(() => panels.closeAll());

  /** Lets promises and the page catch up. */
  async function settle(): Promise<void> {
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
  }

  function outcome(handle: PanelHandle<any>): unknown[] {
    const results: unknown[] = [];
    handle.closed.subscribe({ next: (result) => results.push(result), complete: () => results.push('complete') });
    return results;
  }

  it('hands inputs and listeners over, and changes inputs of an open panel', async () => {
    const heard: string[] = [];
    const panel = panels.open(load, {
      inputs: { currency: 'GBP' },
      outputs: { saved: (currency) => heard.push(currency), noteChange: (note: string) => heard.push(note) },
    });
    panel.set({ currency: 'EUR' });
    await settle();
    expect(shown()[0].textContent).toContain('EUR empty');
    panel.set({ currency: 'PLN', note: 'new' });
    await settle();
    expect(shown()[0].textContent).toContain('PLN new');
    shown()[0]
      .querySelectorAll<HTMLElement>('button:not([aria-label])')
      .forEach((button) => button.click());
    expect(heard).toEqual(['PLN', 'typed']);
  });

  it('gives the result once it has closed, also to who asks later', async () => {
    const panel = panels.open<WalletPanelComponent, string>(load, { inputs: { currency: 'GBP' } });
    await settle();
    panel.close('saved');
    expect([outcome(panel), shown().length]).toEqual([['saved', 'complete'], 0]);
  });

  it('closes all, and those whose code is still loading never open', async () => {
    const code = new Subject<Type<WalletPanelComponent>>();
    const open = panels.open(load, { inputs: { currency: 'GBP' } });
    const loading = panels.open(() => firstValueFrom(code), { inputs: { currency: 'EUR' } });
    await settle();
    panels.closeAll();
    code.next(WalletPanelComponent);
    await settle();
    expect([outcome(open), outcome(loading), shown().length]).toEqual([
      [undefined, 'complete'],
      [undefined, 'complete'],
      0,
    ]);
  });

  it.each([
    { state: 'ordinary', inputs: {}, staticBackdrop: false, left: 0 },
    { state: 'busy', inputs: { busy: true }, staticBackdrop: false, left: 1 },
    { state: 'static', inputs: {}, staticBackdrop: true, left: 1 },
  ])('a click outside leaves $left of an $state panel', async ({ inputs, staticBackdrop, left }) => {
    panels.open(load, { inputs: { currency: 'GBP', ...inputs }, staticBackdrop });
    await settle();
    document.querySelector<HTMLElement>('.cdk-overlay-backdrop')!.click();
    expect(shown().length).toBe(left);
  });
});
