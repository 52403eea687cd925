import { inject } from '@angular/core';

import { watchPageLeave } from '@app/core/pages/has.left';
import { ToasterService } from './toaster.service';

type Refuse = (text: string, record: string, show: (text: string) => void, isShown?: boolean) => void;

/**
 * Tells why something was refused where the user looks: on the page that has asked for it, or, once that or its record is no
 * longer on screen, by a notice that names the record.
 */
export function refusals(): Refuse {
  const isLeft = watchPageLeave();
  const toaster = inject(ToasterService);
  return (text, record, show, isShown = true) =>
    isShown && !isLeft() ? show(text) : toaster.error(`${record}: ${text}`);
}
