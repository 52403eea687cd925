/*
 * Chooses which part of the registration is on screen. The route's token decides the starting view
 * through `registrationData` and `view`, and the child components change it later through
 * `switchView`. The template first asks whether there is a token, then looks at the view, so the
 * form for a new registration and the views of a pending one never show together. The preview tags
 * live as long as the component.
 */
import { Component, DestroyRef, computed, inject, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Meta } from '@angular/platform-browser';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';

import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import { TestimonialComponent } from '../testimonial.component';
import { AuthorizeRepComponent } from './authorize-rep.component';
import { RegistrationVerificationComponent } from './registration-verification.component';
import { RegistrationComponent } from './registration.component';
import { UserIneligibleComponent } from './user-ineligible.component';

const headings = {
  'registration-form': 'Register your business',
  'registration-verification': 'Finish your registration',
  'authorize-rep': 'Who signs for your company?',
  'user-ineligible': 'We cannot open an account yet',
};

/** How links to this page are previewed on other sites. */
const preview = {
  'og:title': 'Join us on LumraFX!',
  'og:description':
    'You earn £100 / $100 cash when you refer a business who becomes a verified LumraFX customer. Businesses you refer get £100 / $100 trade credit too, to help them save on international payments. The more you SHARE, the more you EARN. Share with as many businesses in your network and earn more.',
};

/** Registers a business. With the token of a pending registration in the URL, it continues that one. */
@Component({
  selector: 'app-register',
  imports: [
    AuthorizeRepComponent,
    RegistrationComponent,
    RegistrationVerificationComponent,
    SignedOutPageComponent,
    TestimonialComponent,
    UserIneligibleComponent,
  ],
  template: `
    <app-signed-out-page [heading]="headings[view()]">
      @if (registrationData(); as registrationData) {
        @if (view() === 'authorize-rep') {
          <v-authorize-rep [registrationData]="registrationData" (onSwitchPage)="switchView($event)" />
        } @else {
          <v-registration-verification [registrationData]="registrationData" (onSwitchPage)="switchView($event)" />
        }
      } @else {
        <v-registration [hidden]="view() !== 'registration-form'" (onSwitchPage)="switchView($event)" />
        @if (view() === 'user-ineligible') {
          <v-user-ineligible (onSwitchPage)="switchView($event)" />
        }
      }
      <v-testimonial brandHalf />
    </app-signed-out-page>
  `,
})
export class RegisterComponent {
  protected readonly headings = headings;
  /**
   * Angular reuses this component when only the parameter changes, so the token is followed as a
   * signal and not read once.
   */
  private readonly token = toSignal(inject(ActivatedRoute).paramMap.pipe(map((params) => params.get('invite-token'))));
  /**
   * Without a token this is undefined. The token 'abc' gives { id: 'abc' }, and a new object is
   * made only when the token changes, so the verification view has no reason to load again before
   * that.
   */
  protected readonly registrationData = computed(() => {
    const id = this.token();
    return id ? { id } : undefined;
  });
  /**
   * Writable, so `switchView` can move on, but a different token sets it back to the starting
   * view.
   */
  protected readonly view = linkedSignal<keyof typeof headings>(() =>
    this.registrationData() ? 'registration-verification' : 'registration-form',
  );

  constructor() {
    const meta = inject(Meta);
    meta.addTags(Object.entries(preview).map(([name, content]) => ({ name, content })));
    // The selector must use `name`, the attribute the tags were added with, or the tags would stay
    // on later pages.
    inject(DestroyRef).onDestroy(() => Object.keys(preview).forEach((name) => meta.removeTag(`name="${name}"`)));
  }

  protected switchView(view: keyof typeof headings): void {
    this.view.set(view);
  }
}
