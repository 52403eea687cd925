import { Service, inject } from '@angular/core';

import type { PanelHandle } from '@brio/panel.service';
import { SharedPanels } from '@app/core/panels/shared.panels';

/** A list's request for a report by email. */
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

/** Opens the panel for requesting a report. */
@Service()
export class ReportService {
  private readonly panels = inject(SharedPanels);

  /** `userRecordId`: the client whose records an operator is viewing. Without it, the report covers the caller's own. */
  request(
    type: string,
    userRecordId: number | string | null | undefined,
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
      ...(userRecordId && { onBehalfOfUserRecordId: userRecordId }),
    };
    return this.panels.open('ReportGenerationModalComponent', { inputs: { reportPayload, isCustomizable } });
  }
}
