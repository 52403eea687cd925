/*
 * Shows one of two panels, depending on `sendMoneyType`, and passes each its own share of the
 * inputs. The same pills are projected into whichever panel is shown, so a change there goes
 * through `changeType`, which replaces the panel together with the pills that were clicked. After
 * the new panel has rendered, the focus moves to the selected pill in it.
 */
import { Component, ElementRef, Injector, afterNextRender, inject, input, signal } from '@angular/core';

import type { Currency } from '@app/domain/currencies/currency';
import type { Order } from '@app/domain/orders/order';
import { BrioPillsComponent } from '@brio/pills.component';
import { ConvertMoneyComponent } from './convert-money.component';
import { SendMoneyComponent } from './send-money.component';

type SendMoneyType = 'at-lumra-rate' | 'at-desired-rate';

/** Sends at the platform's rate, or posts an order at the client's own. Switching between them starts from scratch. */
@Component({
  selector: 'app-send-money-shell',
  imports: [BrioPillsComponent, ConvertMoneyComponent, SendMoneyComponent],
  template: `
    @if (sendMoneyType() === 'at-lumra-rate') {
      <app-send-money
        [selectedCurrency]="selectedCurrency()"
        [balance]="balance()"
        [sendTo]="sendTo()"
        [accountId]="accounId()"
        [order]="order()"
        [accountTo]="accountTo()"
        [sendToMyAccount]="sendToMyAccount()"
        [sendToBeneficiaryAccount]="sendToBeneficiaryAccount()"
      >
        <br-pills
          panelBar
          class="py-3"
          label="Rate"
          [options]="rateOptions"
          [value]="sendMoneyType()"
          (onChange)="changeType($event.value)"
        />
      </app-send-money>
    } @else {
      <app-convert-money
        [currencyFromProp]="currencyFromProp()"
        [amountFromProp]="amountFromProp()"
        [currencyToProp]="currencyToProp()"
        [rateProp]="rateProp()"
      >
        <br-pills
          panelBar
          class="py-3"
          label="Rate"
          [options]="rateOptions"
          [value]="sendMoneyType()"
          (onChange)="changeType($event.value)"
        />
      </app-convert-money>
    }
  `,
})
export class SendMoneyShellComponent {
  /**
   * The inputs from here to `sendToBeneficiaryAccount` only reach the panel at the Lumra rate.
   */
  readonly selectedCurrency = input<Currency>();
  readonly balance = input<string>();
  readonly sendTo = input<'bank' | 'wallet' | ''>('bank');
  /** ID of the selected recipient. Callers use the same misspelling. */
  readonly accounId = input<number | string>();
  readonly order = input<Order>();
  readonly accountTo = input<unknown>();
  readonly sendToMyAccount = input(true);
  readonly sendToBeneficiaryAccount = input(true);
  /**
   * These four only reach the panel at the client's own rate, which reads them when it is created.
   * They have no effect until the client switches to it.
   */
  readonly currencyFromProp = input<Currency>();
  readonly amountFromProp = input<string | number>();
  readonly currencyToProp = input<Currency>();
  readonly rateProp = input<string | number>();

  /**
   * `afterNextRender` needs an injection context, which an event handler such as `changeType`
   * doesn't have, so the injector is kept for it.
   */
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly rateOptions: { name: string; value: SendMoneyType }[] = [
    { name: 'At the Lumra rate', value: 'at-lumra-rate' },
    { name: 'At your own rate', value: 'at-desired-rate' },
  ];
  /**
   * The panel at the Lumra rate opens first, even if values for the other one were passed in.
   */
  protected readonly sendMoneyType = signal<SendMoneyType>('at-lumra-rate');

  /** The switch is part of the panel that it replaces, so the focus has to be restored. */
  protected changeType(type: SendMoneyType): void {
    this.sendMoneyType.set(type);
    // Looks up the pill when it is called, not now: at this point the host still contains the old
    // pills, which are about to be removed. If nothing is checked, the focus is left alone.
    const focus = () => this.host.querySelector<HTMLElement>('br-pills :checked')?.focus();
    afterNextRender(focus, { injector: this.injector });
  }
}
