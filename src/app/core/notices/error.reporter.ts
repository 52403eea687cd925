import { inject } from '@angular/core';

import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { ToasterService } from './toaster.service';

type ReportError = (text: string, record: string, show: (text: string) => void, isRecordShown?: boolean) => void;

/**
 * Shows why something was refused: on the page that requested it or, once that page or its record is off screen, in a notice that
 * names the record.
 */
export function errorReporter(): ReportError {
  const hasLeftPage = watchPageLeave();
  const toaster = inject(ToasterService);
  return (text, record, show, isRecordShown = true) =>
    isRecordShown && !hasLeftPage() ? show(text) : toaster.error(`${record}: ${text}`);
}
