import { Service, computed } from '@angular/core';
import { toast, toastState } from 'ngx-sonner';

import { BrioNoticeComponent, Notice } from './notice.component';

/** Shows short notices above everything else. They leave by themselves, but not while the pointer rests on them. */
@Service()
export class NoticesService {
  /** How many are on screen. */
  readonly count = computed(() => toastState.toasts().length);
  /** The text of the newest one, also after it has left. */
  lastText = '';
  private shown = 0;

  /** Gives the key by which it can be closed. */
  show(notice: Notice): string {
    const key = `notice-${++this.shown}`;
    this.lastText = notice.text;
    toast.custom(BrioNoticeComponent, {
      id: key,
      duration: notice.duration,
      componentProps: { key, notice },
    });
    return key;
  }

  close(key: string): void {
    toast.dismiss(key);
  }

  clear(): void {
    toast.dismiss();
  }
}
