/*
 * Gives its base class a starting selection and a function that fetches the reminders for a
 * selection, together with their total.
 */
import { firstValueFrom } from 'rxjs';

import { type DashboardStatsService, totalOf } from '@app/admin/analytics/dashboard.stats.service';
import { SelectedFigures } from '@app/core/lists/selected.figures';
import { EReminderType, type IReminder } from '@app/domain/messages/reminder';

interface Query {
  type: EReminderType;
  page: number;
  customPageSize: number;
}

/** An operator's reminders, loaded by type and page. */
export class ReminderFilters extends SelectedFigures<Query, { items: IReminder[]; total: number }> {
  constructor(service: DashboardStatsService) {
    // The start is page 1 of today's reminders with 10 to a page, matching the total above which
    // RemindersComponent shows its pagination.
    super({ type: EReminderType.TODAY, page: 1, customPageSize: 10 }, async (query) => {
      const response = await firstValueFrom(service.getFilteredReminders<IReminder>({ ...query, listAll: false }));
      return { items: [...response.items], total: totalOf(response) };
    });
  }
}
