import type { Notification } from '@app/domain/messages/notification';
import type { IReminder } from '@app/domain/messages/reminder';

export interface CommonState {
  isBusy: boolean;
  isNotificationsOpen: boolean;
  isNotificationRead: boolean;
  unreadNotificationCount: number;
  /** As the back end gave them, pushed ones first. */
  notifications: Notification[];
  reminders: IReminder[];
  unreadReminderCount: number;
  isReminderRead: boolean;
  isRemindersOpen: boolean;
  showLayout: boolean;
  collapseProgressNav: boolean;
  isMobileProgressNavOpen: boolean;
  showCurrencyTrends: boolean;
  isCompanyProfileOpen: boolean;
}

export const initialCommonState: CommonState = {
  isBusy: false,
  isNotificationsOpen: false,
  isNotificationRead: true,
  unreadNotificationCount: 0,
  notifications: [],
  reminders: [],
  unreadReminderCount: 0,
  isReminderRead: true,
  isRemindersOpen: false,
  showLayout: true,
  collapseProgressNav: false,
  isMobileProgressNavOpen: false,
  showCurrencyTrends: false,
  isCompanyProfileOpen: false,
};
