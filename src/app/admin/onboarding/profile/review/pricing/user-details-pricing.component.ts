/*
 * Puts the client's subscription, usage, invoices and OTC settings on one page, each drawn by its
 * own component. The template loops over a one-element array tracked by the client's ID, so a
 * different client rebuilds all of them from scratch, while a new record of the same client only
 * updates their inputs.
 */
import { Component, inject, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { InvoicingComponent } from '@app/domain/subscriptions/invoicing.component';
import { ProfileSubscriptionsComponent } from '../../../../clients/details/subscriptions/profile-subscriptions.component';
import { SubscriptionUsagesComponent } from '../../../../clients/details/subscriptions/subscription-usages.component';
import { EditPanelComponent } from '../../../../clients/details/edit-panel.component';
import { OtcClientSettingsComponent } from '../../../../treasury/otc-deals/otc-client-settings.component';
import { CompanyUnderReview, canChangeCompany } from '../company.under.review';

/** What the client under review pays: its plan and usage, its invoices, and the pricing of its OTC deals. */
@Component({
  selector: 'v-user-details-pricing',
  imports: [
    EditPanelComponent,
    InvoicingComponent,
    OtcClientSettingsComponent,
    ProfileSubscriptionsComponent,
    SubscriptionUsagesComponent,
  ],
  host: { class: 'flex flex-col gap-8' },
  template: `
    @for (client of [user()]; track client.id) {
      <app-profile-subscriptions
        [activeUser]="client"
        [allowEdit]="canEdit"
        [chosenPlanId]="review.record()?.subscription?.planId"
      />
      <app-subscription-usages [activeUser]="client" />
      <app-edit-panel heading="Invoices">
        <app-invoicing class="mt-3" [companyId]="client.companyId" [allowEdit]="canEdit" />
      </app-edit-panel>
      <v-otc-client-settings [allowEdit]="canEdit" />
    }
  `,
})
export class UserDetailsPricingComponent {
  readonly user = input.required<UserRecord>();

  /**
   * Supplies the plan chosen in the record under review. The template reads it with optional
   * chaining, as the record or its subscription may be absent.
   */
  protected readonly review = inject(CompanyUnderReview);
  /**
   * Evaluated once on creation and shared by the sections that can be edited. The usage section
   * takes no such flag.
   */
  protected readonly canEdit = canChangeCompany();
}
