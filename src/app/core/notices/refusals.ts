import { inject } from '@angular/core';

import { watchPageLeave } from '@app/core/pages/has.left';
import { ToasterService } from './toaster.service';

type Refuse = (text: string, record: string, show: (text: string) => void, isShown?: boolean) => void;

/**
 * Shows why something was refused: on the page that requested it or, once that page or its record is off screen, in a notice that
 * names the record.
 */
export function refusals(): Refuse {
  const isLeft = watchPageLeave();
  const toaster = inject(ToasterService);
  return (text, record, show, isShown = true) =>
    isShown && !isLeft() ? show(text) : toaster.error(`${record}: ${text}`);
}
