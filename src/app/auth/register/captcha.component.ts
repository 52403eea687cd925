/*
 * Shows the challenge of one of two captcha services and publishes its result through the two-way
 * `token`. After the first render it loads the service's script, waits for its global callback and
 * draws the challenge into the container. If that fails, a message asks for a reload.
 */
import { Component, ElementRef, afterNextRender, computed, input, model, signal, viewChild } from '@angular/core';

import { addScript } from '@app/core/analytics/add.script';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { environment } from '@env';

/**
 * The part of the API that both services have in common, so `render` needs no case for either.
 */
interface CaptchaApi {
  render(container: HTMLElement, options: Record<string, unknown>): void;
}

const services = {
  hcaptcha: { script: 'https://js.hcaptcha.com/1/api.js', siteKey: environment.keys.hCaptcha },
  grecaptcha: { script: 'https://www.google.com/recaptcha/api.js', siteKey: environment.RECAPTCHA_SITE_KEY },
};

/** A robot check. If its service has no site key, ticking a box is enough. */
@Component({
  selector: 'app-captcha',
  imports: [BrioCheckboxComponent],
  host: { class: 'block' },
  template: `
    @if (siteKey()) {
      <div #container class="min-h-20"></div>
      @if (failed()) {
        <p role="alert" class="text-sm text-error">The robot check could not be loaded. Please reload the page.</p>
      }
    } @else {
      <br-checkbox label="I am not a robot" (checkedChange)="token.set($event ? '' : null)" />
    }
  `,
})
export class CaptchaComponent {
  readonly service = input.required<keyof typeof services>();
  /** The token of the passed challenge, or `null`. */
  readonly token = model<string | null>(null);

  protected readonly siteKey = computed(() => services[this.service()].siteKey);
  protected readonly failed = signal(false);
  private readonly container = viewChild<ElementRef<HTMLElement>>('container');

  constructor() {
    // The container only exists once the template has rendered. Without a site key there is no
    // container, and no script is loaded.
    afterNextRender(() => this.siteKey() && this.render().catch(() => this.failed.set(true)));
  }

  private async render(): Promise<void> {
    const captcha = await load(this.service());
    const container = this.container()?.nativeElement;
    // The container may have gone while the script was loading.
    if (!container) return;
    captcha.render(container, {
      sitekey: this.siteKey(),
      // A passed challenge doesn't last: when it expires or fails, the handlers below set the
      // token back to `null`.
      callback: (token: string) => this.token.set(token),
      'expired-callback': () => this.token.set(null),
      'error-callback': () => this.token.set(null),
    });
  }
}

/** Both services call a global function once they can render challenges. */
function load(service: keyof typeof services): Promise<CaptchaApi> {
  const globals = window as unknown as Record<string, any>;
  // A service that is already on the page is reused instead of adding its script again.
  if (globals[service]?.render) return Promise.resolve(globals[service]);
  return new Promise((resolve, reject) => {
    // The callback, such as `hcaptchaReady`, must exist before the script is added, because the
    // script calls it by the name given in its URL.
    globals[`${service}Ready`] = () => resolve(globals[service]);
    addScript(`${services[service].script}?render=explicit&onload=${service}Ready`).onerror = reject;
  });
}
