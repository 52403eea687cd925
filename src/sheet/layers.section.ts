/*
 * Opens panels, dialogs, notices, popovers and a page loader from buttons and menus. The methods
 * for panels and dialogs hand `PanelService` a function that delivers a component class, and the
 * sample components are imported only when that function runs. Menu entries reuse the same methods
 * as the buttons. Notices go from the template straight to their service, and the page loader
 * follows the `loading` signal.
 */
import { Component, inject, signal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioConfirmationComponent } from '@brio/confirmation.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, BrioMenuEntry } from '@brio/menu.component';
import type { Notice } from '@brio/notice.component';
import { NoticesService } from '@brio/notices.service';
import { BrioPageLoaderComponent } from '@brio/page-loader.component';
import { PanelOptions, PanelService } from '@brio/panel.service';
import { BrioPopoverComponent } from '@brio/popover.component';
import { BrioPopoverDirective } from '@brio/popover.directive';
import { BrioSplitButtonComponent } from '@brio/split-button.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import { lazy } from '@brio/lazy';

/**
 * The `rate` template stands at the foot but can be bound by the button above it, because a
 * reference at the top level of a template is known throughout it.
 */
@Component({
  selector: 'sheet-layers',
  imports: [
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconButtonComponent,
    BrioIconComponent,
    BrioMenuComponent,
    BrioPageLoaderComponent,
    BrioPopoverComponent,
    BrioPopoverDirective,
    BrioSplitButtonComponent,
    BrioTooltipDirective,
  ],
  template: `
    <h2 class="mb-6 text-xl font-black">Dialogs, panels and notices</h2>
    <div class="flex flex-col gap-4">
      <div class="flex flex-wrap gap-3">
        @for (size of sizes; track size) {
          <br-button variant="secondary" [label]="'Panel, ' + size" (onClick)="openPanel(size)" />
        }
      </div>
      <div class="flex flex-wrap gap-3">
        <br-button variant="secondary" label="Review" (onClick)="openReview()" />
        <br-button variant="secondary" label="Dialog" (onClick)="openDialog()" />
        <br-button variant="secondary" label="Confirmation" (onClick)="openConfirmation()" />
        <br-button variant="secondary" label="Page loader" (onClick)="load()" />
      </div>
      <div class="flex flex-wrap items-center gap-3">
        <br-split-button
          label="Make payment"
          menuLabel="More ways to pay"
          [entries]="payments"
          (onClick)="openPanel('sm')"
        />
        <button type="button" brButton variant="icon" brTooltip="More" [brMenu]="actions">
          <br-icon name="more_vert" />
        </button>
        <br-icon-button label="Copy IBAN" icon="content_copy" />
        <button type="button" brButton variant="quiet" [brPopover]="rate">1 GBP = 1.1642 EUR</button>
        <span>Spread <br-popover label="About the spread">The spread is inside the rate.</br-popover></span>
      </div>
      <div class="flex flex-wrap gap-3">
        @for (notice of notices; track notice.kind) {
          <br-button variant="secondary" [label]="'Notice, ' + notice.kind" (onClick)="noticesService.show(notice)" />
        }
      </div>
    </div>
    <ng-template #rate>
      <p class="font-bold">Rate 1.1642</p>
      <p class="mt-1 text-sm text-ink-soft">Valid for 30 seconds. The spread is included in the rate.</p>
      <p class="mt-3 text-sm"><a href="kit" class="br-link">See how we set it</a></p>
    </ng-template>
    <br-page-loader [busy]="loading()" />
  `,
})
export class LayersSectionComponent {
  /**
   * `as const` keeps the literal types that `openPanel` is called with; without it they would
   * widen to `string`.
   */
  protected readonly sizes = ['xs', 'sm', 'md', 'lg', 'xl'] as const;
  /**
   * The kind is the track key in the template, so each may occur only once. The last entry differs
   * from the others: it has no title and sets `stayAfterHover`.
   */
  protected readonly notices: Notice[] = [
    { kind: 'success', title: 'Success!', text: '12,500.00 GBP is on its way.' },
    { kind: 'error', title: 'Error!', text: 'The rate ran out.' },
    { kind: 'warning', title: 'Warning!', text: 'Signing out in 30 seconds.' },
    { kind: 'info', text: 'The statement comes by email.', stayAfterHover: true },
  ];
  /**
   * Arrow functions keep `this` on the component and run only when an entry is chosen. That is why
   * they can use `panels`, although it is still unset while this array is built.
   */
  protected readonly payments: BrioMenuEntry[] = [
    { title: 'Send money', icon: 'send', action: () => this.openPanel('sm') },
    { title: 'Convert', text: 'Into another currency', icon: 'currency_exchange', action: () => this.openPanel('sm') },
    { title: 'Between my wallets', icon: 'swap_horiz', action: () => this.openPanel('sm') },
  ];
  /**
   * One plain entry, one disabled and one marked as dangerous, each leading to a method that a
   * button above also calls.
   */
  protected readonly actions: BrioMenuEntry[] = [
    { title: 'Rename', icon: 'edit', action: () => this.openDialog() },
    { title: 'Download statement', icon: 'download', action: () => this.load(), disabled: true },
    { title: 'Block card', icon: 'cancel', action: () => this.openConfirmation(), danger: true },
  ];
  /**
   * Protected rather than private, because the template calls `show` on it directly.
   */
  protected readonly noticesService = inject(NoticesService);
  protected readonly loading = signal(false);
  private readonly panels = inject(PanelService);

  /**
   * The service gets a function, not the component: `import()` runs when that function is called,
   * so a bundler can keep the sample in a chunk of its own. A static import of the same module
   * would undo that. The size type is looked up in `PanelOptions` and so follows any change there.
   */
  protected openPanel(size: PanelOptions<unknown>['size']): void {
    this.panels.open(() => lazy(import('./sample-panel.component')).then((m) => m.SamplePanelComponent), { size });
  }

  protected openReview(): void {
    this.panels.open(() => lazy(import('./sample-review.component')).then((m) => m.SampleReviewComponent), {
      size: 'xl',
    });
  }

  protected openDialog(): void {
    this.panels.openDialog(() => lazy(import('./sample-dialog.component')).then((m) => m.SampleDialogComponent));
  }

  /**
   * The confirmation is imported at the top, so nothing has to load; the async arrow function
   * wraps the class in a promise to match the form of the lazy loaders. The keys under `inputs`
   * have to be names of inputs on the confirmation.
   */
  protected openConfirmation(): void {
    this.panels.openDialog(async () => BrioConfirmationComponent, {
      inputs: {
        heading: 'Block card ending 2208?',
        text: 'It stops working at once and cannot be opened again. You can order a new one.',
        confirmLabel: 'Block card',
        cancelLabel: 'Keep card',
        danger: true,
        // Settles after 1.5 seconds, which gives the confirmation a pending action to deal with.
        // The promise never rejects, so the action ends in success.
        action: () => new Promise((resolve) => setTimeout(resolve, 1500)),
      },
    });
  }

  /**
   * Fetches nothing: the signal goes to true, and a timer sets it back after 2 seconds. The
   * template reads the signal, so both changes redraw the loader.
   */
  protected load(): void {
    this.loading.set(true);
    setTimeout(() => this.loading.set(false), 2000);
  }
}
