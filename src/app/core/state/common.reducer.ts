import { createReducer, on } from '@ngrx/store';

import * as actions from './common.action';
import {
  SetReminders,
  SetUnreadReminderCount,
  SetRemindersReadStatus,
  PushNotification,
  SetNotifications,
  SetUnreadNotificationCount,
  SetNotificationsReadStatus,
  ToggleNotifications,
} from '@app/domain/messages/notifications.action';
import { CommonState, initialCommonState } from './common.state';

export const commonReducers = createReducer(
  initialCommonState,
  on(actions.SetBusy, (state): CommonState => ({ ...state, isBusy: true })),
  on(actions.UnsetBusy, (state): CommonState => ({ ...state, isBusy: false })),
  on(ToggleNotifications, (state): CommonState => ({
    ...state,
    isNotificationsOpen: !state.isNotificationsOpen,
    isNotificationRead: state.isNotificationRead || !state.isNotificationsOpen,
  })),
  on(SetNotificationsReadStatus, (state, { read }): CommonState => ({ ...state, isNotificationRead: read })),
  on(SetUnreadNotificationCount, (state, { count }): CommonState => ({
    ...state,
    unreadNotificationCount: count,
  })),
  on(SetNotifications, (state, { notifications }): CommonState => ({ ...state, notifications })),
  on(PushNotification, (state, { notification }): CommonState => ({
    ...state,
    // An answer without a list may have left none.
    notifications: [notification, ...(state.notifications ?? [])],
    unreadNotificationCount: state.unreadNotificationCount + 1,
  })),
  on(SetRemindersReadStatus, (state, { read }): CommonState => ({ ...state, isReminderRead: read })),
  on(SetUnreadReminderCount, (state, { count }): CommonState => ({ ...state, unreadReminderCount: count })),
  on(SetReminders, (state, { reminders }): CommonState => ({ ...state, reminders })),
  on(actions.ShowLayout, (state, { show }): CommonState => ({ ...state, showLayout: show })),
  on(actions.ToggleProgressNav, (state, { collapse }): CommonState => ({ ...state, collapseProgressNav: collapse })),
  on(actions.ToggleMobileProgressNav, (state): CommonState => ({
    ...state,
    isMobileProgressNavOpen: !state.isMobileProgressNavOpen,
  })),
  on(actions.ToggleCurrencyTrendPanel, (state): CommonState => ({
    ...state,
    showCurrencyTrends: !state.showCurrencyTrends,
  })),
  on(actions.ToggleCompanyProfileState, (state, { state: isCompanyProfileOpen }): CommonState => ({
    ...state,
    isCompanyProfileOpen,
  })),
);
