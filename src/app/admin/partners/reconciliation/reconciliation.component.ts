import { Component, inject, signal } from '@angular/core';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TitleService } from '@app/core/pages/title.service';
import { messageOf } from '@app/core/requests/failure';
import { LambdaService } from './lambda.service';

/** Compares the platform's books with its banks. */
@Component({
  selector: 'app-reconciliation',
  imports: [BrioBannerComponent, BrioButtonComponent],
  host: { class: 'block px-gutter py-8' },
  template: `
    <div class="flex max-w-2xl flex-col items-start gap-5">
      <p class="text-ink-soft">
        The reconciliation compares the platform’s books with what its banks hold. It ends well when every penny is
        found on both sides; otherwise it names the difference.
      </p>
      <br-button label="Run reconciliation" [busy]="run.busy()" (onClick)="runScript()" />
      @if (errorMessage(); as message) {
        <br-banner class="w-full" kind="error" [text]="message" />
      }
    </div>
  `,
})
export class ReconciliationComponent {
  private readonly lambda = inject(LambdaService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  protected readonly run = oneAtATime();
  /** Of the last run. */
  protected readonly errorMessage = signal('');

  constructor() {
    inject(TitleService).setDashboardHeader('Reconciliation');
  }

  protected runScript(): Promise<void> {
    return this.run.run(async () => {
      this.loader.setBusy();
      try {
        await this.lambda.executeReconciliationLambda();
        this.errorMessage.set('');
        this.toaster.success('Script successfully executed');
      } catch (failure) {
        this.errorMessage.set(messageOf(failure, ''));
        this.toaster.error('Script execution failed');
      } finally {
        this.loader.unsetBusy();
      }
    });
  }
}
