/*
 * Hosts the order form and the help panel, and decides what the form starts with. What another
 * page hands over goes into `handedOver`, the resource turns it into a draft, and the template
 * creates a form for that draft object. A finished navigation reads the handover again, which can
 * replace the draft and with it the form. The form reports its kind of rate back through
 * `exchangeLaterTab`, which sets the titles.
 */
import { Component, effect, inject, linkedSignal, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationSkipped, Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { HandOver } from '@app/core/pages/hand.over';
import { queryParam } from '@app/core/pages/query.param';
import { TitleService } from '@app/core/pages/title.service';
import { isNotFound, messageOf } from '@app/core/requests/failure';
import { type OrderDraft, draftLike, draftOf } from '@app/domain/orders/order.draft';
import { orderObstacle } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { OrderStatusComponent } from '@app/domain/order-steps/order-status.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { AdditionalHelpPanelComponent } from './additional-help-panel.component';
import { ConversionComponent } from './conversion.component';

/** What another page hands over when it opens this one. */
interface OrderHandOver {
  /** The order to change. */
  order?: number;
  /** An earlier order to place again. */
  like?: number;
}

/** Places an order, or changes an existing one. */
@Component({
  selector: 'app-create-order',
  imports: [
    AdditionalHelpPanelComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    ConversionComponent,
    OrderStatusComponent,
  ],
  host: { class: 'mx-auto block w-full max-w-5xl px-gutter py-6' },
  template: `
    <app-order-status class="mb-6 border-b border-line pb-4" status="" />
    <div class="flex items-start justify-center gap-8 max-lg:flex-col max-lg:items-center">
      <!-- Each order starts with a new form. -->
      @for (draft of draft.hasValue() ? [draft.value()] : []; track draft) {
        <app-conversion
          class="w-full max-w-140"
          [(customRate)]="exchangeLaterTab"
          [draft]="draft"
          [currencyFrom]="currencyFrom()"
          [amountFrom]="amountFrom()"
          [currencyTo]="currencyTo()"
          [accountId]="accountId()"
        />
      } @empty {
        @if (draft.error(); as failure) {
          <br-state
            class="w-full max-w-140"
            kind="failed"
            heading="Your order did not load"
            [text]="messageOf(failure)"
            (action)="draft.reload()"
          />
        } @else {
          <br-skeleton class="w-full max-w-140" rows="6" />
        }
      }
      <app-additional-help-panel class="flex-1" />
    </div>
  `,
})
export class CreateOrderComponent {
  protected readonly currencyFrom = queryParam('currencyFrom');
  protected readonly amountFrom = queryParam('amountFrom');
  protected readonly currencyTo = queryParam('currencyTo');
  protected readonly accountId = queryParam('accountId');

  protected readonly messageOf = messageOf;
  private readonly orders = inject(OrderService);
  private readonly router = inject(Router);
  /** What the client arrived with, through a link or by going back. */
  private readonly handOver = inject(HandOver);
  private readonly handedOver = signal(this.handOver.received<OrderHandOver>());
  /**
   * Loads again when `handedOver` changes. Since `loadDraft` returns a new object, even an empty
   * draft replaces the form, which the template tracks by identity.
   */
  protected readonly draft = resource({
    params: () => this.handedOver(),
    loader: ({ params }) => this.loadDraft(params),
  });
  /**
   * Returns to the live rate with each new handover. The form then switches it if the draft has an
   * own rate.
   */
  protected readonly exchangeLaterTab = linkedSignal({ source: this.handedOver, computation: () => false });

  constructor() {
    // The router can keep this component when only the URL's parameters or the history entry
    // change, so the constructor alone would miss later handovers. A skipped navigation is
    // repeated with `reload`, which makes it end in `NavigationEnd` too.
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd) this.handedOver.set(this.handOver.received());
      // Selecting this page in the menu again opens an empty form.
      if (event instanceof NavigationSkipped)
        void this.router.navigateByUrl(event.url, { onSameUrlNavigation: 'reload' });
    });
    const titles = inject(TitleService);
    // Runs again when the client flips the switch in the form, as that writes to the same signal.
    effect(() => {
      const title = this.exchangeLaterTab() ? 'Exchange Later' : 'Exchange Now';
      titles.set(title);
      titles.setDashboardHeader(title);
    });
  }

  /** The browser's history may hold orders that have since been paid or cancelled. They can't be changed any more. */
  private async loadDraft({ order: id, like }: OrderHandOver): Promise<OrderDraft> {
    // If both are given, the order to change wins.
    const orderId = id ?? like;
    if (!orderId) return {};
    try {
      const { order } = await firstValueFrom(this.orders.getOrderByID(orderId));
      // An order to repeat isn't checked for obstacles, as the original stays untouched.
      if (!id) return draftLike(order);
      // An order that can no longer be changed gives an empty form rather than an error.
      return orderObstacle(order, 'change') ? {} : draftOf(order);
    } catch (failure) {
      // A missing order also opens an empty form. Other failures are thrown on, so that the
      // template can offer to load again.
      if (isNotFound(failure)) return {};
      throw failure;
    }
  }
}
