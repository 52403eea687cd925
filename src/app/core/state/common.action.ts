import { createAction } from '@ngrx/store';

import type { IReminder } from '@app/domain/messages/reminder';
import type { Notification } from './common.state';

export enum ECommonActions {
  SetBusy = '[Common] Set busy',
  UnsetBusy = '[Common] Unset busy',
  ToggleNotifications = '[Common] Toggle notifications',
  SetNotificationsReadStatus = '[Common] Set notifications read status',
  SetUnreadNotificationCount = '[Common] Set unread notifications count',
  SetNotifications = '[Common] Set notifications',
  PushNotification = '[Common] Push notification',
  SetRemindersReadStatus = '[Common] Set reminders read status',
  SetUnreadReminderCount = '[Common] Set unread reminder count',
  SetReminders = '[Common] Set reminders',
  ShowLayout = '[Common] Toggle Layout',
  ToggleProgressNav = '[Common] Toggle Progress Navbar',
  ToggleMobileProgressNav = '[Common] Toggle Mobile Progress Navbar',
  ToggleCurrencyTrendPanel = '[Common] Toggle Currency Trend Panel',
  ToggleCompanyProfileState = '[Common] Toggle company profile state',
}

export const SetBusy = createAction(ECommonActions.SetBusy);
export const UnsetBusy = createAction(ECommonActions.UnsetBusy);
export const ToggleNotifications = createAction(ECommonActions.ToggleNotifications);
export const SetNotificationsReadStatus = createAction(ECommonActions.SetNotificationsReadStatus, (read: boolean) => ({
  read,
}));
export const SetUnreadNotificationCount = createAction(ECommonActions.SetUnreadNotificationCount, (count: number) => ({
  count,
}));
export const SetNotifications = createAction(ECommonActions.SetNotifications, (notifications: Notification[]) => ({
  notifications,
}));
export const PushNotification = createAction(ECommonActions.PushNotification, (notification: Notification) => ({
  notification,
}));
export const SetRemindersReadStatus = createAction(ECommonActions.SetRemindersReadStatus, (read: boolean) => ({
  read,
}));
export const SetUnreadReminderCount = createAction(ECommonActions.SetUnreadReminderCount, (count: number) => ({
  count,
}));
export const SetReminders = createAction(ECommonActions.SetReminders, (reminders: IReminder[]) => ({ reminders }));
export const ShowLayout = createAction(ECommonActions.ShowLayout, (show: boolean) => ({ show }));
export const ToggleProgressNav = createAction(ECommonActions.ToggleProgressNav, (collapse: boolean) => ({ collapse }));
export const ToggleMobileProgressNav = createAction(ECommonActions.ToggleMobileProgressNav);
export const ToggleCurrencyTrendPanel = createAction(ECommonActions.ToggleCurrencyTrendPanel);
export const ToggleCompanyProfileState = createAction(ECommonActions.ToggleCompanyProfileState, (state: boolean) => ({
  state,
}));
