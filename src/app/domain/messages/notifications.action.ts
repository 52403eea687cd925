/*
 * Defines the store actions for notifications and reminders, whose payloads `notificationsReducer`
 * merges into the state. Their type names come from the shared `ECommonActions`.
 */
import { createAction } from '@ngrx/store';
import { ECommonActions } from '@app/core/state/common.action';
import type { Notification } from './notification';
import type { IReminder } from './reminder';

export const ToggleNotifications = createAction(ECommonActions.ToggleNotifications);
export const SetNotificationsReadStatus = createAction(ECommonActions.SetNotificationsReadStatus, (read: boolean) => ({
  read,
}));
/**
 * Replaces the count instead of adding to it.
 */
export const SetUnreadNotificationCount = createAction(ECommonActions.SetUnreadNotificationCount, (count: number) => ({
  count,
}));
/**
 * Replaces the whole list and leaves the unread count alone, so the feed dispatches a count
 * separately after loading.
 */
export const SetNotifications = createAction(ECommonActions.SetNotifications, (notifications: Notification[]) => ({
  notifications,
}));
/**
 * Puts one notification in front of the list and raises the unread count by one.
 */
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
