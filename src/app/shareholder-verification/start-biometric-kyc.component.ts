/*
 * Takes an owner through the face check and announces its end through `onChangeScreen`. Each new
 * `shareholder` starts a country lookup, and the resulting code decides the path: a supported
 * country gets the document form or goes straight to the camera, another one leaves for a link
 * from the service. The `view` signal picks the screen, with null for the time before a path in
 * this page is chosen, and `problem` holds the message of a failed attempt. The document's data
 * must be in `idDetails` before the camera opens, as the captured pictures are sent together with
 * it.
 */
import {
  CUSTOM_ELEMENTS_SCHEMA,
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { firstValueFrom } from 'rxjs';
import { custom, object, string } from 'zod';

import { addScript } from '@app/core/analytics/add.script';
import { FormHandler } from '@app/core/forms/form.handler';
import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import { messageOf } from '@app/core/requests/failure';
import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { isCompany, nameOfOwner } from '@app/domain/onboarding/owners/owner.view';
import type { ESmileIdImageType } from '@app/domain/onboarding/smile-id';
import { environment } from '@env';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import {
  type IdentityDocument,
  smileIdCountriesWithDocumentBiometricKyc,
  smileIdRequiredDocuments,
  smileIdSupportedCountries,
} from './smileid.data';
import { EContinueVerificationScreens } from './verification.screens';

export enum ESmileIdBiometricKYCFlow {
  ID_DETAILS = 'ID_DETAILS',
  SMART_CAMERA = 'SMART_CAMERA',
}
const { ID_DETAILS, SMART_CAMERA } = ESmileIdBiometricKYCFlow;

/** The event with the captured pictures. */
type Capture = CustomEvent<{
  images: { image: string; image_type_id: ESmileIdImageType }[];
  partner_params: object;
}>;

/**
 * The pattern for the number comes from the chosen document, so the last rule spans both fields.
 * Zod skips it while no document is chosen, which is why `document.regex` can be read without a
 * check. Its `path` puts the error on the number and not on the whole form.
 */
const rules = object({
  document: custom<IdentityDocument>(Boolean, 'Please select an ID type'),
  idNumber: string({ error: 'Please enter ID number' }).min(1, 'Please enter ID number'),
}).refine(({ document, idNumber }) => document.regex.test(idNumber), {
  path: ['idNumber'],
  message: 'Invalid ID number',
});

/** Compares a face with a document: by camera in this page or on a vendor's page, depending on the owner's country. */
@Component({
  selector: 'v-start-biometric-kyc',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioSelectComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    ReactiveFormsModule,
    SignedOutPageComponent,
  ],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  template: `
    @let shown = view();
    @switch (shown) {
      @case (views.ID_DETAILS) {
        <app-signed-out-page
          heading="Which document do you have?"
          [lead]="
            (isCompany(shareholder())
              ? 'You act for ' + nameOfOwner(shareholder()) + ', so choose one of your own. '
              : '') + 'We compare it with your face in the next step.'
          "
        >
          <form class="flex flex-col gap-5" [formGroup]="idDetailsForm" (ngSubmit)="captureIdDetails()">
            <br-select label="Identification type" formControlName="document" required [options]="idList()" />
            <br-input label="Identification number" formControlName="idNumber" required />
            <br-button type="submit" size="lg" class="w-full" label="Continue" />
          </form>
        </app-signed-out-page>
      }
      @case (views.SMART_CAMERA) {
        <app-signed-out-page heading="Look into the camera" lead="Sit somewhere well lit and follow the instructions.">
          @if (problem(); as problem) {
            <br-banner role="alert" kind="error" [text]="problem" />
          }
          @if (cameraFailed()) {
            <br-state kind="failed" heading="The camera did not load" (action)="openCamera()" />
          } @else {
            <smart-camera-web
              [attr.capture-id]="isDocumentsRequired() ? '' : null"
              (imagesComputed)="processImages($event)"
            />
          }
          @if (sending()) {
            <p role="status" class="text-ink-soft">We are comparing the pictures…</p>
          }
        </app-signed-out-page>
      }
      @case (null) {
        <app-signed-out-page heading="One moment, please" lead="We’re opening the right check for your country.">
          @if (problem(); as problem) {
            <br-state
              kind="failed"
              heading="The check did not open"
              [text]="problem"
              (action)="determineVendorAndStartBiometricKYC()"
            />
          } @else {
            <br-skeleton [rows]="2" />
          }
        </app-signed-out-page>
      }
      @default never;
    }
  `,
})
export class StartBiometricKycComponent {
  readonly shareholder = input.required<OnboardingShareholder>();
  readonly token = input.required<string>();
  readonly onChangeScreen = output<EContinueVerificationScreens>();

  private readonly onboarding = inject(OnboardingService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly isCompany = isCompany;
  protected readonly nameOfOwner = nameOfOwner;
  protected readonly views = ESmileIdBiometricKYCFlow;
  protected readonly view = signal<ESmileIdBiometricKYCFlow | null>(null);
  protected readonly problem = signal('');
  protected readonly sending = signal(false);
  protected readonly cameraFailed = signal(false);
  /**
   * The ISO code in upper case, empty until the lookup has answered. It is set before the camera
   * can open, as `isDocumentsRequired` depends on it.
   */
  private readonly countryCode = signal('');
  /**
   * True puts an empty `capture-id` attribute on the camera element; false gives null, which makes
   * Angular leave the attribute out.
   */
  protected readonly isDocumentsRequired = computed(() =>
    smileIdCountriesWithDocumentBiometricKyc.includes(this.countryCode()),
  );
  /**
   * The country of the address wins over the nationality: with an address in Ghana and Nigerian
   * nationality, the lookup is made for Ghana.
   */
  private readonly country = computed(
    () => this.shareholder().address?.country ?? this.shareholder().nationality ?? '',
  );
  /**
   * Looks up the country as the owner's record has it, not the ISO code. A country without an
   * entry gives an empty list of options.
   */
  protected readonly idList = computed(() =>
    (smileIdRequiredDocuments[this.country()]?.documents ?? []).map((value) => ({ name: value.idName, value })),
  );
  protected readonly idDetailsForm = new FormGroup(
    {
      document: new FormControl<IdentityDocument | null>(null),
      idNumber: new FormControl<string | null>(null),
    },
    FormHandler.validate(rules),
  );
  /**
   * Set by the form or from the bank verification number, and read when the pictures are sent. No
   * template reads it, so it needs no signal.
   */
  private idDetails?: { idType: string; idNumber: string };

  constructor() {
    // The method runs synchronously up to its first `await`, so what it reads until then is
    // tracked too. Signals read after the `await` don't restart the check.
    effect(() => {
      this.shareholder();
      void this.determineVendorAndStartBiometricKYC();
    });
  }

  protected async determineVendorAndStartBiometricKYC(): Promise<void> {
    const shareholder = this.shareholder();
    this.problem.set('');
    try {
      const code = (await this.onboarding.getCountryIsoCode(this.country()))?.toUpperCase();
      // The owner may have been replaced during the lookup. The effect has then started a run for
      // the new one, and this answer must not choose a path for it.
      if (shareholder !== this.shareholder()) return;
      if (!code) return this.problem.set('Country code not available');
      this.countryCode.set(code);
      if (smileIdSupportedCountries.includes(code)) this.startInPage(shareholder, code);
      else await this.startOnVendorPage();
    } catch (failure) {
      this.problem.set(messageOf(failure));
    }
  }

  protected captureIdDetails(): void {
    const { document, idNumber } = this.idDetailsForm.getRawValue();
    // Rules out a missing document or number, so the `!` assertions below hold.
    if (this.idDetailsForm.invalid) return;
    this.idDetails = { idType: document!.idType, idNumber: idNumber! };
    this.openCamera();
  }

  /** Loads the vendor's camera only when it's needed, as it's large. */
  protected openCamera(): void {
    // The failed state's button calls this method again, so the flag has to be cleared for the
    // camera element to return.
    this.cameraFailed.set(false);
    this.view.set(SMART_CAMERA);
    // A custom element can be defined only once per page, so a second visit uses the one that is
    // already there. Otherwise the tag stays inert until the script defines it.
    if (customElements.get('smart-camera-web')) return;
    addScript(environment.CAPTURE_URL).onerror = () => this.cameraFailed.set(true);
  }

  protected async processImages(event: Event): Promise<void> {
    // The camera can deliver another set while the first is on its way; that set is dropped, so
    // only one request runs at a time.
    if (this.sending()) return;
    const { images, partner_params: partnerParams } = (event as Capture).detail;
    this.sending.set(true);
    this.problem.set('');
    try {
      await firstValueFrom(
        this.onboarding.startBiometricKYC({
          token: this.token(),
          partnerParams,
          images: images.map(({ image, image_type_id: imageTypeId }) => ({ image, imageTypeId })),
          idInfo: this.idDetails,
        }),
      );
      // Angular throws when an output emits after its component is destroyed, which can happen if
      // the user leaves during the request.
      if (!this.destroyRef.destroyed) this.onChangeScreen.emit(EContinueVerificationScreens.FINAL_PAGE);
    } catch (failure) {
      this.problem.set(messageOf(failure));
    } finally {
      // Runs after a failure as well, so that the user can take new pictures and send them.
      this.sending.set(false);
    }
  }

  /** Nigerians are identified by their bank verification number. If it's unknown, they choose a document. */
  private startInPage({ bvnNumber }: OnboardingShareholder, code: string): void {
    // For example, code `NG` with a number on record skips the form and opens the camera, while
    // `NG` without one, or `KE`, gets the form if the country is supported.
    if (code !== 'NG' || !bvnNumber) return this.view.set(ID_DETAILS);
    this.idDetails = { idType: 'BVN', idNumber: bvnNumber };
    this.openCamera();
  }

  private async startOnVendorPage(): Promise<void> {
    // The same service call as for the pictures, but with the token alone; here the answer
    // matters, for its link.
    const { kycInitResponse } = await firstValueFrom(this.onboarding.startBiometricKYC({ token: this.token() }));
    const url = kycInitResponse?.data?.directUrl;
    // The browser leaves the app here, so `view` stays null and the placeholder remains until the
    // new page loads.
    if (url) location.assign(url);
    else this.problem.set('Failed to fetch the biometric kyc verification link. Please try again.');
  }
}
