/*
 * Renders the progress cards in one fixture and compares the text a client reads on them, first
 * for a company and then for a sole trader. The `show` helper sets inputs, waits for rendering and
 * returns the texts of each card, so the expectations read as rows of percentage, title and badge.
 * The last step clicks a card and checks the emitted state.
 */
import { TestBed } from '@angular/core/testing';

import { ClientOnboardingProgressComponent } from './client-onboarding-progress.component';

describe('ClientOnboardingProgressComponent', () => {
  const steps = (...entries: [string, number][]) =>
    entries.map(([state, percentageCompleted]) => ({ state, percentageCompleted }));

  it('shows the current progress of each section and emits the clicked one', async () => {
    const fixture = TestBed.createComponent(ClientOnboardingProgressComponent);
    const openedSections: string[] = [];
    fixture.componentInstance.routeToState.subscribe((state) => openedSections.push(state));
    const show = async (inputs: object) => {
      for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
      await fixture.whenStable();
      // Cards are found as buttons because `isOpen` keeps its default, which opens every section;
      // a closed section renders as a `div` and would be missed here.
      const cards: HTMLElement[] = [...fixture.nativeElement.querySelectorAll('button')];
      return cards.map((card) =>
        [...card.querySelectorAll('text, .font-bold, .br-badge')].map((element) => element.textContent!.trim()),
      );
    };
    const onboardingProgress = steps(
      ['COMPANY_DOCUMENTS', 100],
      ['SHAREHOLDER_INFORMATION', 40],
      ['RISK_ASSESSMENT', 0],
    );
    expect(await show({ onboardingProgress })).toEqual([
      ['100%', 'Business documents', 'Completed'],
      ['40%', 'Shareholder information', 'In progress'],
      ['0%', 'Business questionnaire', 'Not started'],
    ]);
    const later = steps(['SHAREHOLDER_INFORMATION', 100], ['SHAREHOLDER_VERIFICATION', 5]);
    expect(await show({ onboardingProgress: later, isSoleTrader: true })).toEqual([
      ['100%', 'Business owner information', 'Completed'],
      ['5%', 'Business owner verification', 'In progress'],
    ]);
    fixture.nativeElement.querySelectorAll('button')[1].click();
    expect(openedSections).toEqual(['SHAREHOLDER_VERIFICATION']);
  });
});
