/*
 * Replaces the form that the inherited service opens with the AddBeneficiaryComponent panel and
 * returns its handle.
 */
import { Service } from '@angular/core';

import type { PanelHandle } from '@brio/panel.service';
import { RecipientModalService, type RecipientPanelConfig } from './recipient.modal.service';

/** Opens the panels for bank accounts in the new interface. */
@Service()
export class BeneficiaryModalService extends RecipientModalService {
  protected override openForm(config: RecipientPanelConfig): PanelHandle {
    const { owner, inEditMode, entityName: entity, account, defaultCurrency, order } = config;
    // An edit passes the existing account. Otherwise the panel gets the order and the ID of the
    // default currency, which is undefined without one.
    return this.panels.open('AddBeneficiaryComponent', {
      inputs: {
        owner,
        inEditMode,
        entity,
        ...(inEditMode ? { account } : { order, preSelectedCurrencyId: defaultCurrency?.id }),
      },
    });
  }
}
