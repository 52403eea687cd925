import { Component, inject, signal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { type FormResult, FormPageComponent, errorResult, successResult } from '@app/core/pages/form-page.component';
import { TitleService } from '@app/core/pages/title.service';
import { messageOf } from '@app/core/requests/failure';
import { LambdaService } from './lambda.service';

/** Compares the platform's books with its banks. */
@Component({
  selector: 'app-reconciliation',
  imports: [BrioButtonComponent, FormPageComponent],
  host: { class: 'block px-gutter py-6' },
  template: `
    <app-form-page [result]="result()">
      <p class="mb-5 text-ink-soft">The reconciliation compares the platform’s books with what its banks hold.</p>
      <div class="br-next justify-start">
        <br-button label="Run reconciliation" [busy]="action.busy()" (onClick)="runScript()" />
      </div>
    </app-form-page>
  `,
})
export class ReconciliationComponent {
  private readonly lambda = inject(LambdaService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  protected readonly action = oneAtATime();
  protected readonly result = signal<FormResult | null>(null);

  constructor() {
    inject(TitleService).setDashboardHeader('Reconciliation');
  }

  protected runScript(): Promise<void> {
    return this.action.run(async () => {
      this.loader.setBusy();
      try {
        await this.lambda.executeReconciliationLambda();
        this.result.set(successResult('The reconciliation ran.'));
        this.toaster.success('Script successfully executed');
      } catch (failure) {
        this.result.set(errorResult(messageOf(failure, 'Script execution failed')));
        this.toaster.error('Script execution failed');
      } finally {
        this.loader.unsetBusy();
      }
    });
  }
}
