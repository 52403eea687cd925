/*
 * Tests the company panel and the country fields through the rendered page. The first group opens
 * the real panel through its service, answers the request for industries by hand, then types and
 * clicks as a user would and checks what reaches the opener's callback. The second renders a small
 * host component and reads the values shown in its selectors. Both wait with `settle` after each
 * step that changes the page, since the outcome appears only after pending tasks and change
 * detection.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { provideEffects } from '@ngrx/effects';
import { NgxPermissionsModule } from 'ngx-permissions';

import { PanelService } from '@brio/panel.service';
import { environment } from '@env';
import { endpoints } from '@app/core/requests/endpoints';
import * as industryEffects from '@app/domain/onboarding/industries.effects';
import { OnboardingModalService } from '@app/domain/onboarding/onboarding.modal.service';
import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import type { CompanyBasics } from '@app/domain/onboarding/company.basics';
import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';

/**
 * Each turn lets waiting promises and timers run, then runs change detection. One turn may not be
 * enough, as rendering can start further work that has to be rendered in turn.
 */
async function settle(): Promise<void> {
  for (let turn = 0; turn < 3; turn++) {
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
  }
}

describe('changing a company', () => {
  const industries = [
    { name: 'Textiles', category: 'Wholesale' },
    { name: 'Software', category: 'Technology' },
  ];
  // Its category differs from the one that `industries` gives for Textiles, Wholesale, so a test
  // can tell which of the two was saved.
  const company = { name: 'Northgate', country: 'United Kingdom', category: 'Goods', subCategory: 'Textiles' };
  let backEnd: HttpTestingController;
  let saved: CompanyBasics[];

  // Loads the lazy parts in advance, which can take long.
  beforeAll(
    () =>
      Promise.all([import('./change-company-modal.component'), import('@app/domain/onboarding/onboarding.service')]),
    120_000,
  );
  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideEffects(industryEffects), provideHttpClient(), provideHttpClientTesting()],
    });
    backEnd = TestBed.inject(HttpTestingController);
    saved = [];
  });
  // Panels are looked up in the whole document, so one left open would be found by the next test.
  afterEach(() => TestBed.inject(PanelService).closeAll());

  const button = (text: string) =>
    [...document.querySelectorAll('button')].find((element) => element.textContent.trim() === text)!;

  // Opens the panel and answers its request for industries; a `null` response becomes an error
  // with status 500.
  async function open(basics: Partial<CompanyBasics>, response: object | null = { items: industries }): Promise<void> {
    TestBed.inject(OnboardingModalService).showChangeCompanyModal(basics, (update) => saved.push(update));
    const url = environment.onboardingApiUrl + endpoints.onboarding.allIndustries;
    // The request is sent only once the panel has been created, so this polls for it. `match`
    // returns an empty array in the meantime, where `expectOne` would throw.
    const request = await vi.waitUntil(() => backEnd.match(url)[0]);
    request.flush(response, response ? undefined : { status: 500, statusText: '-' });
    await settle();
  }

  async function rename(name: string): Promise<void> {
    const field = document.querySelector<HTMLInputElement>('br-panel br-input input')!;
    field.value = name;
    // Setting `value` in code fires no event, so the form would not notice the new text without
    // this.
    field.dispatchEvent(new Event('input'));
    await settle();
  }

  // With the list loaded, Textiles gets the list's category, Wholesale. After the failed request
  // the company keeps its own, Goods.
  it.each([
    ['known', { items: industries }, 'Wholesale'],
    ['not loaded', null, 'Goods'],
  ])('saves the right category for an industry that is %s', async (_, response, category) => {
    await open(company, response);
    // Nothing has been edited yet. The list's differing category alone must not count as a change.
    expect(button('Save company').disabled).toBe(true);
    await rename('Northgate Trading');
    button('Save company').click();
    expect(saved).toEqual([{ ...company, name: 'Northgate Trading', category }]);
  });

  it('saves nothing until a category is selected, and then that category', async () => {
    await open({ name: 'Northgate', country: 'United Kingdom' });
    await rename('Northgate Trading');
    // The new name enables the button although the category is missing, so the click does submit
    // the form.
    button('Save company').click();
    await settle();
    expect([saved, document.querySelector('br-panel')!.textContent]).toEqual([
      [],
      expect.stringContaining('Choose a category.'),
    ]);
    // The last selector in the panel is the category, as the country comes before it. The arrow
    // key opens its list.
    const field = [...document.querySelectorAll<HTMLInputElement>('br-panel ng-select input')].at(-1)!;
    field.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown', bubbles: true }));
    await settle();
    // The last option is Software, the second of `industries`.
    [...document.querySelectorAll<HTMLElement>('.ng-option')].at(-1)!.click();
    await settle();
    button('Save company').click();
    expect(saved).toMatchObject([{ category: 'Technology', subCategory: 'Software' }]);
  });
});

@Component({
  imports: [CountrySelectorComponent, ReactiveFormsModule, TelephoneInputComponent],
  template: `
    <v-country-selector label="Country" />
    <v-country-selector label="Country" [formControl]="country" />
    <v-telephone-input label="Phone" [country]="phoneCountry()" [formControl]="telephone" />
  `,
})
class HostComponent {
  /**
   * The first selector in the template has no control and so shows its own default, United
   * Kingdom; this one must override that.
   */
  readonly country = new FormControl('Norway');
  readonly phoneCountry = signal('Norway');
  readonly telephone = new FormControl('+47-40612345');
}

describe('countries in forms', () => {
  it('show the values that the form sets, and keep the dial code of an existing number', async () => {
    const { componentInstance: host, nativeElement } = TestBed.createComponent(HostComponent);
    const shownValues = () =>
      [...nativeElement.querySelectorAll('ng-select')].map((select) =>
        select.querySelector('.ng-value')?.textContent.trim(),
      );
    await settle();
    // The third selector belongs to the telephone field and shows the dial code, the part of the
    // number before the hyphen.
    expect(shownValues()).toEqual(['United Kingdom', 'Norway', '+47']);
    host.country.reset();
    host.phoneCountry.set('Sweden');
    await settle();
    // The reset control holds `null`, so its selector shows no value. Sweden doesn't replace +47,
    // because a number has already been entered.
    expect(shownValues()).toEqual(['United Kingdom', undefined, '+47']);
    expect(host.telephone.value).toBe('+47-40612345');
  });
});
