/*
 * Opens panels through the service as an application would, and checks the page, the results and
 * the focus afterwards. A panel's component is loaded by a function, so a test opens it, lets it
 * settle and only then looks for it in the document. Closing is mostly checked without settling,
 * as it has to take effect at once unless the user is asked first. Whether that question is due is
 * read from `Unsaved`, or seen from the confirmation that appears.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, Type, inject, input, model, output } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject, firstValueFrom } from 'rxjs';

import { BrioAccordionItemComponent } from './accordion-item.component';
import { BrioAccordionComponent } from './accordion.component';
import { BrioButtonComponent } from './button.component';
import { BrioMenuComponent } from './menu.component';
import { BrioPanelComponent } from './panel.component';
import { PanelHandle, PanelService } from './panel.service';
import { BrioSwitchComponent } from './switch.component';
import { Unsaved } from './unsaved';

/**
 * The panel that most tests open. `busy`, `done`, `sent` and `inSteps` go straight to the panel
 * frame, while `kind` sets the type of the field and any `step` other than 1 removes it. As a
 * model, `note` can be set like an input and also reports through `noteChange`.
 */
@Component({
  imports: [BrioPanelComponent],
  template: `
    <br-panel heading="Wallet" [busy]="busy()" [done]="done()" [sent]="sent()" [inSteps]="inSteps()">
      {{ currency() }} {{ note() }}
      @if (step() === 1) {
        <input [type]="kind()" />
      }
      <button (click)="saved.emit(currency())">Save</button>
      <button (click)="note.set('typed')">Note</button>
    </br-panel>
  `,
})
class WalletPanelComponent {
  readonly currency = input.required<string>();
  readonly busy = input(false);
  readonly done = input(false);
  readonly sent = input(0);
  readonly inSteps = input(false);
  readonly step = input(1);
  readonly kind = input('text');
  readonly note = model('empty');
  readonly saved = output<string>();
}

describe('PanelService', () => {
  let panels: PanelService;
  const load = async () => WalletPanelComponent;
  const shown = () => [...document.querySelectorAll('br-panel')];

  beforeEach(() => (panels = TestBed.inject(PanelService)));
  // Panels are drawn into the document, and `shown` searches all of it, so a panel left open could
  // be counted by the next test.
  afterEach(() => panels.closeAll());

  /** Lets promises and change detection finish. */
  async function settle(): Promise<void> {
    // A timer fires after the promise callbacks already waiting, so a loaded component is in place
    // before the tick renders it.
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
  }

  function resultsOf(handle: PanelHandle<any>): unknown[] {
    const results: unknown[] = [];
    // Completion is recorded as an entry of its own, so a missing result, a second one and a
    // stream that stays open all give different lists.
    handle.closed.subscribe({ next: (result) => results.push(result), complete: () => results.push('complete') });
    return results;
  }

  it('passes inputs and listeners on, and changes the inputs of an open panel', async () => {
    const emitted: string[] = [];
    const panel = panels.open(load, {
      inputs: { currency: 'GBP' },
      outputs: { saved: (currency) => emitted.push(currency), noteChange: (note: string) => emitted.push(note) },
    });
    // Nothing has been awaited since the panel was opened, so its component isn't there yet. The
    // new currency has to be kept and replace GBP once it is.
    panel.set({ currency: 'EUR' });
    await settle();
    expect(shown()[0].textContent).toContain('EUR empty');
    panel.set({ currency: 'PLN', note: 'new' });
    await settle();
    expect(shown()[0].textContent).toContain('PLN new');
    // Leaves out buttons with an aria-label, so that Save and Note are clicked, in this order.
    shown()[0]
      .querySelectorAll<HTMLElement>('button:not([aria-label])')
      .forEach((button) => button.click());
    // The note "new" is missing, because a value set from outside isn't reported back. Only the
    // change made inside the panel is.
    expect(emitted).toEqual(['PLN', 'typed']);
  });

  it('emits the result once a panel has closed, also to late subscribers', async () => {
    const panel = panels.open<WalletPanelComponent, string>(load, { inputs: { currency: 'GBP' } });
    await settle();
    panel.close('saved');
    // The subscription starts after the panel has closed, so the result must be replayed to it.
    expect([resultsOf(panel), shown().length]).toEqual([['saved', 'complete'], 0]);
  });

  it.each([
    { event: 'a page closes them', close: () => panels.closeAll() },
    { event: 'the user goes back', close: () => window.dispatchEvent(new PopStateEvent('popstate')) },
  ])('closes all panels, even those whose code is still loading, when $event', async ({ close }) => {
    // Emits nothing until the test tells it to, which holds the second panel in its loading state.
    const code = new Subject<Type<WalletPanelComponent>>();
    const openPanel = panels.open(load, { inputs: { currency: 'GBP' } });
    const loadingPanel = panels.open(() => firstValueFrom(code), { inputs: { currency: 'EUR' } });
    await settle();
    close();
    // The code arrives after the close, and must not bring up a panel any more.
    code.next(WalletPanelComponent);
    await settle();
    expect([resultsOf(openPanel), resultsOf(loadingPanel), shown().length]).toEqual([
      [undefined, 'complete'],
      [undefined, 'complete'],
      0,
    ]);
  });

  // Being busy and having a static backdrop each keep a panel open on their own.
  it.each([
    { state: 'ordinary', inputs: {}, staticBackdrop: false, remaining: 0 },
    { state: 'busy', inputs: { busy: true }, staticBackdrop: false, remaining: 1 },
    { state: 'static', inputs: {}, staticBackdrop: true, remaining: 1 },
  ])('leaves $remaining panels open after a click outside: $state', async ({ inputs, staticBackdrop, remaining }) => {
    panels.open(load, { inputs: { currency: 'GBP', ...inputs }, staticBackdrop });
    await settle();
    document.querySelector<HTMLElement>('.cdk-overlay-backdrop')!.click();
    // Read without settling, so a click that closes the panel must do so at once.
    expect(shown().length).toBe(remaining);
  });

  // What counts is the text left in the field, not that something was typed: the emptied form
  // fires an input event too. Search fields and a panel that is done don't count even with text.
  it.each([
    { what: 'a filled form', text: 'GB', inputs: {}, asks: true },
    { what: 'a form emptied again', text: '', inputs: {}, asks: false },
    { what: 'a search', text: 'GB', inputs: { kind: 'search' }, asks: false },
    { what: 'a form that was sent', text: 'GB', inputs: { done: true }, asks: false },
  ])('asks before $what closes: $asks', async ({ text, inputs, asks }) => {
    const handle = panels.open(load, { inputs: { currency: 'GBP', ...inputs } });
    await settle();
    const field = shown()[0].querySelector('input')!;
    field.value = text;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    document.querySelector<HTMLElement>('.cdk-overlay-backdrop')!.click();
    if (!asks) return expect(shown().length).toBe(0);
    // The confirmation takes a while to appear. A failed expectation in here only leads to another
    // attempt, and each attempt renders first.
    const leaveButton = await vi.waitFor(() => {
      TestBed.tick();
      const buttons = [...document.querySelectorAll<HTMLElement>('br-confirmation button')];
      expect(buttons.map((button) => button.textContent.trim())).toEqual(['Keep editing', 'Leave']);
      return buttons[1];
    });
    // The panel stays open beneath the question until the user has answered.
    expect(shown().length).toBe(1);
    leaveButton.click();
    // Leaving closes the panel without a result, just as a click outside does when nothing was
    // typed.
    await vi.waitFor(() => expect(resultsOf(handle)).toEqual([undefined, 'complete']));
  });

  it('focuses a field rather than a switch, and asks if "Cancel" is activated by key', async () => {
    @Component({
      imports: [BrioButtonComponent, BrioPanelComponent, BrioSwitchComponent],
      template: `
        <br-panel heading="Plan">
          <br-switch label="Active" />
          <input />
          <br-button panelFooter variant="secondary" label="Cancel" (onClick)="panel.close()" />
          <br-button panelFooter label="Save" (onClick)="panel.close()" />
        </br-panel>
      `,
    })
    class PlanPanelComponent {
      readonly panel = inject(DialogRef);
    }
    // `detail` is the click count of a mouse, and 0 if a key activated the button. Cancel closes
    // at once for the former but asks for the latter, whereas Save closes either way.
    const clickButton = async (label: string, detail: number) => {
      panels.open(async () => PlanPanelComponent);
      await settle();
      await settle();
      const field = document.activeElement as HTMLInputElement;
      // The switch comes before this field in the template, so focusing simply the first control
      // would fail here.
      expect(field.matches('br-panel input:not([role=switch])')).toBe(true);
      field.value = 'Gold';
      field.dispatchEvent(new Event('input', { bubbles: true }));
      const button = [...shown()[0].querySelectorAll('button')].find(
        ({ textContent }) => textContent.trim() === label,
      )!;
      button.dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
      return shown().length;
    };
    // The calls run in this order, and the one that leaves its panel open must be last. Otherwise
    // the next call would find that panel first in `shown`.
    expect([await clickButton('Cancel', 1), await clickButton('Save', 0), await clickButton('Cancel', 0)]).toEqual([
      0, 0, 1,
    ]);
    await vi.waitFor(() => expect(document.querySelector('br-confirmation')).not.toBeNull());
  });

  it('asks only about text typed after an earlier step was sent', async () => {
    const panel = panels.open(load, { inputs: { currency: 'GBP' } });
    await settle();
    const field = shown()[0].querySelector('input')!;
    // Fires the event without changing the text, so the test can tell new typing from text that is
    // merely still there.
    const type = () => field.dispatchEvent(new Event('input', { bubbles: true }));
    const hasChanges = () => TestBed.inject(Unsaved).hasChanges();
    field.value = '250';
    type();
    expect(hasChanges()).toBe(true);
    // A changed `sent` settles what was typed so far: the field still contains 250, but it no
    // longer counts as unsaved.
    panel.set({ sent: 71 });
    await settle();
    expect(hasChanges()).toBe(false);
    type();
    expect(hasChanges()).toBe(true);
  });

  // Step 2 takes the field out of the page. With `inSteps` its text still counts as unsaved, and
  // without it the text is forgotten along with the field.
  it.each([true, false])('asks about the text of a removed field if the panel keeps it: %s', async (inSteps) => {
    const panel = panels.open(load, { inputs: { currency: 'GBP', inSteps } });
    await settle();
    const field = shown()[0].querySelector('input')!;
    field.value = '250';
    field.dispatchEvent(new Event('input', { bubbles: true }));
    panel.set({ step: 2 });
    await settle();
    expect([shown()[0].querySelector('input'), TestBed.inject(Unsaved).hasChanges()]).toEqual([null, inSteps]);
  });

  it('asks about text typed in a section that is now closed', async () => {
    @Component({
      imports: [BrioAccordionComponent, BrioAccordionItemComponent, BrioPanelComponent],
      template: `
        <br-panel heading="Card">
          <br-accordion
            ><br-accordion-item heading="Addresses"><input /></br-accordion-item
          ></br-accordion>
        </br-panel>
      `,
    })
    class CardPanelComponent {}
    panels.open(async () => CardPanelComponent);
    await settle();
    // The first call opens the section, so that the field can be filled, and the second closes it
    // again.
    const toggleSection = async () => {
      shown()[0].querySelector<HTMLElement>('br-accordion-item button')!.click();
      await settle();
    };
    await toggleSection();
    const field = shown()[0].querySelector('input')!;
    field.value = 'Harbour Road 4';
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await toggleSection();
    // Unlike a removed field, this one stays in the page and is merely inert, so its text still
    // counts.
    expect([field.closest('[inert]') !== null, TestBed.inject(Unsaved).hasChanges()]).toEqual([true, true]);
  });

  it('makes a covered panel inert, and restores it with its focus', async () => {
    panels.open(load, { inputs: { currency: 'GBP' } });
    await settle();
    const button = shown()[0].querySelector('button')!;
    // Focused by the test itself, so that finding the focus here again at the end shows it was
    // remembered.
    button.focus();
    const upper = panels.open(load, { inputs: { currency: 'EUR' } });
    await settle();
    const inertStates = () => shown().map((panel) => !!panel.closest<HTMLElement>('cdk-dialog-container')!.inert);
    expect(inertStates()).toEqual([true, false]);
    upper.close();
    // Checked right after the close: the lower panel must stop being inert before its button can
    // take the focus back.
    expect([inertStates(), document.activeElement]).toEqual([[false], button]);
  });

  it('returns the focus to the button whose menu opened the panel', async () => {
    @Component({
      imports: [BrioMenuComponent],
      template: `<button [brMenu]="[{ title: 'Details', action: open }]">More</button>`,
    })
    class MenuHostComponent {
      /**
       * `void` drops the handle, since a menu action has no use for it.
       */
      readonly open = () => void panels.open(load, { inputs: { currency: 'GBP' } });
    }
    const fixture = TestBed.createComponent(MenuHostComponent);
    await fixture.whenStable();
    const button: HTMLElement = fixture.nativeElement.querySelector('button');
    button.click();
    // The chosen item disappears with its menu, so the focus can't return to it when the panel
    // closes.
    document.querySelector<HTMLElement>('[cdkMenuItem]')!.click();
    await settle();
    panels.closeAll();
    // A click by script doesn't focus the button, and the test doesn't either, so the focus must
    // have been brought here.
    expect(document.activeElement).toBe(button);
  });
});
