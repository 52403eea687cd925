/*
 * Runs the route and entrance animations in a small page with a mock driver, which records the
 * requested keyframes instead of playing them. Each test hands a change to `play`, which applies
 * it to a settled page and returns the timed animations that it set off, with their text, duration
 * and first and last transform.
 */
import { AnimationDriver } from '@angular/animations/browser';
import { MockAnimationDriver } from '@angular/animations/browser/testing';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideAnimations } from '@angular/platform-browser/animations';

import { fadeInAnimation, slideInAnimation } from './animations';

/**
 * The two branches swap one section for another, so a change from "Home" gives the trigger both an
 * entering and a leaving view.
 */
@Component({
  animations: [slideInAnimation, fadeInAnimation],
  template: `
    <main [@routeAnimations]="state()">
      @if (state() === 'Home') {
        <section>Home</section>
      } @else {
        <section>{{ state() }}</section>
      }
    </main>
    @if (notice()) {
      <p @enterAnimation>Saved</p>
    }
  `,
})
class Page {
  readonly state = signal('Home');
  readonly notice = signal(false);
}

async function play(change: (page: Page) => void) {
  TestBed.configureTestingModule({
    providers: [provideAnimations(), { provide: AnimationDriver, useClass: MockAnimationDriver }],
  });
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  // The log is static, so it would otherwise still hold entries from earlier tests.
  MockAnimationDriver.log = [];
  change(fixture.componentInstance);
  fixture.detectChanges();
  // Keeps only timed steps, not styles that apply at once.
  const players: any[] = MockAnimationDriver.log.filter(({ duration }: any) => duration);
  return players.map(({ element, duration, keyframes }) => ({
    text: element.textContent,
    duration,
    from: keyframes[0].get('transform'),
    to: keyframes.at(-1).get('transform'),
  }));
}

describe('animations', () => {
  it('slide the old view out and the onboarding in', async () => {
    expect(await play((page) => page.state.set('Onboarding'))).toEqual([
      { text: 'Onboarding', duration: 600, from: 'translateX(100%)', to: 'translateX(0%)' },
      { text: 'Home', duration: 600, from: 'translateX(0%)', to: 'translateX(-100%)' },
    ]);
  });

  it('leave other pages in place', async () => {
    // No transition leads to "Wallets", although the sections are swapped here too.
    expect(await play((page) => page.state.set('Wallets'))).toEqual([]);
  });

  it('fade a new element in', async () => {
    expect(await play((page) => page.notice.set(true))).toMatchObject([{ text: 'Saved', duration: 1000 }]);
  });
});
