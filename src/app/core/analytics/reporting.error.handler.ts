import { ErrorHandler } from '@angular/core';

import { SentryService } from './sentry.service';

/** Writes to the console what nobody caught, and reports it. */
export class ReportingErrorHandler extends ErrorHandler {
  override handleError(failure: unknown): void {
    super.handleError(failure);
    SentryService.captureException(failure);
  }
}
