import { Service, inject } from '@angular/core';

import type { PanelHandle } from '@brio/panel.service';
import { SharedPanels } from '@app/core/panels/shared.panels';

/** What a list asks the back end to write down and to mail. */
export interface ReportPayload {
  email: string | null;
  format: string;
  type: string;
  dateFilters: { listAll?: boolean; dateFrom?: number | null; dateTo?: number | null };
  pageFilters: { listAllPages?: boolean; pageSize?: number; page?: number };
  whereQueryFilters: Record<string, unknown>;
  ordering: unknown[];
  ip?: boolean;
  onBehalfOfUserRecordId?: number | string;
  otp?: string;
}

/** Opens the panel in which a report is asked for. */
@Service()
export class ReportService {
  private readonly panels = inject(SharedPanels);

  /** `owner` is the client whose records an operator has in hand: without one the report is about the caller's own. */
  request(
    type: string,
    owner: number | string | null | undefined,
    fields: Partial<Omit<ReportPayload, 'onBehalfOfUserRecordId'>> = {},
    isCustomizable = false,
  ): PanelHandle {
    const reportPayload: ReportPayload = {
      email: null,
      format: 'CSV',
      type,
      dateFilters: { listAll: true },
      pageFilters: { listAllPages: true },
      whereQueryFilters: {},
      ordering: [],
      ...fields,
      ...(owner && { onBehalfOfUserRecordId: owner }),
    };
    return this.panels.open('ReportGenerationModalComponent', { inputs: { reportPayload, isCustomizable } });
  }
}
