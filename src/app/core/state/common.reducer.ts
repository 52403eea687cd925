import { createReducer, on } from '@ngrx/store';

import * as actions from './common.action';
import { CommonState, initialCommonState } from './common.state';

export const commonReducers = createReducer(
  initialCommonState,
  on(actions.SetBusy, (state): CommonState => ({ ...state, isBusy: true })),
  on(actions.UnsetBusy, (state): CommonState => ({ ...state, isBusy: false })),
  on(actions.ToggleNotifications, (state): CommonState => ({
    ...state,
    isNotificationsOpen: !state.isNotificationsOpen,
    isNotificationRead: state.isNotificationRead || !state.isNotificationsOpen,
  })),
  on(actions.SetNotificationsReadStatus, (state, { read }): CommonState => ({ ...state, isNotificationRead: read })),
  on(actions.SetUnreadNotificationCount, (state, { count }): CommonState => ({
    ...state,
    unreadNotificationCount: count,
  })),
  on(actions.SetNotifications, (state, { notifications }): CommonState => ({ ...state, notifications })),
  on(actions.PushNotification, (state, { notification }): CommonState => ({
    ...state,
    // An answer without a list may have left none.
    notifications: [notification, ...(state.notifications ?? [])],
    unreadNotificationCount: state.unreadNotificationCount + 1,
  })),
  on(actions.SetRemindersReadStatus, (state, { read }): CommonState => ({ ...state, isReminderRead: read })),
  on(actions.SetUnreadReminderCount, (state, { count }): CommonState => ({ ...state, unreadReminderCount: count })),
  on(actions.SetReminders, (state, { reminders }): CommonState => ({ ...state, reminders })),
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
