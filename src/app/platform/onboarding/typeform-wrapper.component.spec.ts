/*
 * Tests the form wrapper through a host with four screens that records the requests it gets. The
 * test plays the host's part: running a request's callback is its consent to the change.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { StepRequest, TypeformScreenDirective, TypeformWrapperComponent } from './typeform-wrapper.component';

@Component({
  imports: [TypeformScreenDirective, TypeformWrapperComponent],
  template: `
    <v-typeform-wrapper
      (onNextClick)="requests.push($event)"
      (onContinueClick)="requests.push($event)"
      (onPreviousClick)="requests.push($event)"
    >
      @for (name of ['One', 'Two', 'Three', 'Four']; track name) {
        <ng-template [typeformScreen]="name" />
      }
    </v-typeform-wrapper>
  `,
})
class HostComponent {
  readonly requests: StepRequest[] = [];
}

describe('TypeformWrapperComponent', () => {
  it('changes screens only if its host agrees, and never goes past the first or last one', async () => {
    const fixture = TestBed.createComponent(HostComponent);
    await fixture.whenStable();
    const element: HTMLElement = fixture.nativeElement;
    const { requests } = fixture.componentInstance;
    // Reads the heading and the progress, which together identify the screen.
    const shownScreen = () => [
      element.querySelector('h1')!.textContent,
      element.querySelector('[role=progressbar]')!.ariaValueNow,
    ];
    const clickButton = async (label: string, hostAgrees = true) => {
      [...element.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === label)!.click();
      // Without this call the request is recorded but the screen stays.
      if (hostAgrees) requests.at(-1)!.callback();
      await fixture.whenStable();
    };

    await clickButton('Continue', false);
    expect(requests).toMatchObject([{ screenIndex: 0, totalScreens: 4 }]);
    expect(shownScreen()).toEqual(['One', '0']);
    // Going back from index 0 must stay at 0. At -1, the next click would lead to One instead of
    // Two.
    await clickButton('Back');
    await clickButton('Continue');
    expect(shownScreen()).toEqual(['Two', '33']);
    await clickButton('Continue');
    await clickButton('Continue');
    // The index is already 3 here, so it's held there. Progress goes from 33 (100 / 3, rounded) to
    // 100.
    await clickButton('Continue');
    expect(shownScreen()).toEqual(['Four', '100']);
  });
});
