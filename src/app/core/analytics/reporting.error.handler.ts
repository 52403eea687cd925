import { ErrorHandler } from '@angular/core';

import { SentryService } from './sentry.service';

/** Logs uncaught errors to the console and reports them. */
export class ReportingErrorHandler extends ErrorHandler {
  override handleError(failure: unknown): void {
    super.handleError(failure);
    SentryService.captureException(failure);
  }
}
