/*
 * Runs the whole onboarding page against an interceptor that plays the back end, and checks that
 * "Back" doesn't lose typed input. Both cases follow one path: the first save is refused and the
 * client keeps editing, then a second "Back" saves and shows the previous screen. The profile and
 * the record go into the store before the page is created.
 */
import { type HttpInterceptorFn, HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';
import { of, throwError } from 'rxjs';

import { SetProfile } from '@app/core/session/auth.action';
import { setOnboardingData } from '@app/domain/onboarding/onboarding.v4.action';
import { OnboardingComponent } from './onboarding.component';

const address = { addressLine1: '1 Quay Street', city: 'Leeds', zipcode: 'LS1 4HT', country: 'United Kingdom' };
const onboardingData = { company: { addresses: [{ ...address, type: 'COMPANY_ADDRESS' }] }, selectedProducts: [] };

it.each([
  ['an address', 'Where is the business registered?', 'What is the business called?'],
  ['products', 'What will you use Lumra for?', 'What you will need'],
])('"Back" saves %s, and asks if that fails', async (_, heading, previousHeading) => {
  // Switched off halfway through the test, so that the same button fails first and succeeds later.
  let isRefused = true;
  const saved: object[] = [];
  const backEnd: HttpInterceptorFn = ({ method, body }) => {
    // Only POST requests are refused. Loading the record and the profile still gets a normal
    // reply.
    if (method === 'POST' && isRefused) return throwError(() => ({ status: 400 }));
    if (method === 'POST') saved.push(body as object);
    return of(new HttpResponse({ status: 200, body: { onboardingData } }));
  };
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [provideHttpClient(withInterceptors([backEnd]))],
  });
  const store = TestBed.inject(Store);
  store.dispatch(SetProfile({ id: 1, companyId: 502, company: { id: 502 }, profile: {} } as never));
  store.dispatch(setOnboardingData({ onboardingData } as never));
  const fixture = TestBed.createComponent(OnboardingComponent);
  const { componentInstance: page, nativeElement: element } = fixture;
  // `click` searches the whole document so that it can reach buttons outside the page's own
  // element. The page itself must be attached for its buttons to be found.
  document.body.append(element);
  // The address is step 2 of its section. The products are step 4 of the sign-up, opened through a
  // private method.
  if (heading.includes('registered')) page.onMenuSelect({ item: 'business_information', subItem: 2 });
  else page['showSignup'](4);
  const headingIs = (text: string) =>
    vi.waitUntil(async () => {
      // Lets pending work and rendering finish before each look at the heading.
      await fixture.whenStable();
      return element.querySelector('h1')?.textContent === text;
    });
  const click = async (label: string) =>
    (
      await vi.waitUntil(() =>
        [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === label),
      )
    ).click();
  await headingIs(heading);
  const field = element.querySelector('v-onboarding-sheet input');
  field.value = '5 Mill Lane';
  // The same lines serve both cases: a text field reacts to the `input` event, a checkbox to the
  // click after it.
  field.dispatchEvent(new Event('input'));
  field.click();
  await click('Back');
  // Waits for the question to appear, so the test fails here if the refused save lets the client
  // leave.
  await click('Keep editing');
  isRefused = false;
  await click('Back');
  await headingIs(previousHeading);
  // The refused request returns before it's recorded, so the one entry is the save of the second
  // attempt.
  expect(saved).toHaveLength(1);
});
