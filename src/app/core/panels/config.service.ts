import { Service } from '@angular/core';

/** Where services and side panels leave references for each other. */
@Service()
export class ConfigService {
  /** The message pop-up opened last. */
  bsModalRef?: { close: () => void };
}
