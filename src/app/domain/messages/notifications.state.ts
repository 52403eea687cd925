/*
 * Holds the notifications and reminders in the store and defines how each action changes them. The
 * reducer returns a new object for every action that it handles, so signals and selectors on the
 * state notice the change. Lists and their unread counts are set by separate actions, except that
 * a pushed notification changes both.
 */
import { createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import type { Notification } from './notification';
import * as actions from './notifications.action';
import type { IReminder } from './reminder';

/** The part of the `common` slice with notifications and reminders. */
export interface NotificationsState {
  /**
   * While this is `true`, the feed sets the unread count to 0 after loading.
   */
  isNotificationsOpen: boolean;
  isNotificationRead: boolean;
  unreadNotificationCount: number;
  /** In the back end's order, after pushed ones. */
  notifications: Notification[];
  reminders: IReminder[];
  /**
   * Kept apart from the count of notifications; the feed adds the two up for operators only.
   */
  unreadReminderCount: number;
  isReminderRead: boolean;
  isRemindersOpen: boolean;
}

/**
 * Both read flags start as `true`, since there's nothing to read yet.
 */
export const initialNotificationsState: NotificationsState = {
  isNotificationsOpen: false,
  isNotificationRead: true,
  unreadNotificationCount: 0,
  notifications: [],
  reminders: [],
  unreadReminderCount: 0,
  isReminderRead: true,
  isRemindersOpen: false,
};

/**
 * Toggling reads the old state. From closed and unread, `!isNotificationsOpen` is `true`, so the
 * list opens and becomes read. From open, it's `false`, so closing keeps the read flag as it was.
 */
export const notificationsReducer = createReducer(
  initialNotificationsState,
  on(actions.ToggleNotifications, (state): NotificationsState => ({
    ...state,
    isNotificationsOpen: !state.isNotificationsOpen,
    isNotificationRead: state.isNotificationRead || !state.isNotificationsOpen,
  })),
  on(actions.SetNotificationsReadStatus, (state, { read }): NotificationsState => ({
    ...state,
    isNotificationRead: read,
  })),
  on(actions.SetUnreadNotificationCount, (state, { count }): NotificationsState => ({
    ...state,
    unreadNotificationCount: count,
  })),
  on(actions.SetNotifications, (state, { notifications }): NotificationsState => ({ ...state, notifications })),
  on(actions.PushNotification, (state, { notification }): NotificationsState => ({
    ...state,
    // In case the list was set to `undefined`.
    notifications: [notification, ...(state.notifications ?? [])],
    unreadNotificationCount: state.unreadNotificationCount + 1,
  })),
  on(actions.SetRemindersReadStatus, (state, { read }): NotificationsState => ({ ...state, isReminderRead: read })),
  on(actions.SetUnreadReminderCount, (state, { count }): NotificationsState => ({
    ...state,
    unreadReminderCount: count,
  })),
  on(actions.SetReminders, (state, { reminders }): NotificationsState => ({ ...state, reminders })),
);

/**
 * The slice has to be registered as `common`. The type covers only the part of it that's declared
 * here.
 */
export const getNotificationsState = createFeatureSelector<NotificationsState>('common');
/**
 * Built on the slice selector, so it's recalculated only when the slice changes.
 */
export const getUnreadReminderCount = createSelector(getNotificationsState, (state) => state.unreadReminderCount);
export const getReminders = createSelector(getNotificationsState, (state) => state.reminders);
export const isNotificationsOpen = createSelector(getNotificationsState, (state) => state.isNotificationsOpen);
