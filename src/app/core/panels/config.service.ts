import { Service } from '@angular/core';

/** Lets services and side panels share references. */
@Service()
export class ConfigService {
  /** The most recently opened message pop-up. */
  bsModalRef?: { close: () => void };
}
