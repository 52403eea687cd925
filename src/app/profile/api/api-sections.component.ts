/*
 * Divides the developer API into four tabs and keeps the page title in step with the active one.
 * The tab bar writes the id of the chosen tab to activeTab, and an effect looks up the title for
 * it. Each tab's content sits in an ng-template, which leaves it to the tabs when that content is
 * created.
 */
import { Component, booleanAttribute, effect, inject, input, signal } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { ApiCertificationComponent } from './certification/api-certification.component';
import { GenerateApiKeyComponent } from './generate-api-key.component';
import { ApiWebhookInfoComponent } from './webhooks/api-webhook-info.component';
import { ApiWebhookSettingsComponent } from './webhooks/api-webhook-settings.component';

/**
 * The keys have to equal the tab ids in the template. An id without an entry here would give an
 * undefined title.
 */
const titles: Record<string, string> = {
  credentials: 'API Credentials',
  certification: 'API Certification',
  webhooks: 'API Webhook Management',
  logs: 'API Webhook Logs',
};

/** Everything a company's developers need, one tab each. */
@Component({
  selector: 'app-api-sections',
  imports: [
    ApiCertificationComponent,
    ApiWebhookInfoComponent,
    ApiWebhookSettingsComponent,
    BrioTabDirective,
    BrioTabsComponent,
    GenerateApiKeyComponent,
  ],
  host: { class: 'block' },
  template: `
    <br-tabs label="Developer API" [(active)]="activeTab">
      <br-tab id="credentials" heading="API keys"
        ><ng-template><app-generate-api-key [classic]="classic()" /></ng-template
      ></br-tab>
      <br-tab id="certification" heading="Certification"
        ><ng-template><app-api-certification /></ng-template
      ></br-tab>
      <br-tab id="webhooks" heading="Webhooks"
        ><ng-template><app-api-webhook-settings /></ng-template
      ></br-tab>
      <br-tab id="logs" heading="Webhook log"
        ><ng-template><app-api-webhook-info /></ng-template
      ></br-tab>
    </br-tabs>
  `,
})
export class ApiSectionsComponent {
  /** Whether this is a separate page, whose heading follows the active tab. */
  readonly classic = input(false, { transform: booleanAttribute });

  /**
   * Starts with an id that has a title, so the first run of the effect already finds one.
   */
  protected readonly activeTab = signal<string | number | undefined>('credentials');

  constructor() {
    const titleService = inject(TitleService);
    effect(() => {
      const title = titles[this.activeTab()!];
      titleService.set(title);
      // Because classic is read inside the effect, a change of it sets the header too. When it is
      // false, the dashboard header is left alone.
      if (this.classic()) titleService.setDashboardHeader(title);
    });
  }
}
