/*
 * Defines the actions that change the state of the common interface, such as the busy flag and
 * open panels. A component dispatches one, and the reducer finds its handler by the type string.
 * Actions with an argument carry the new value, while those without one set a fixed value or flip
 * the current one.
 */
import { createAction } from '@ngrx/store';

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

/**
 * Busy is a flag, not a count: after two `SetBusy`, a single `UnsetBusy` already clears it.
 */
export const SetBusy = createAction(ECommonActions.SetBusy);
export const UnsetBusy = createAction(ECommonActions.UnsetBusy);
export const ShowLayout = createAction(ECommonActions.ShowLayout, (show: boolean) => ({ show }));
/**
 * Sets the given value instead of flipping it, so dispatching `true` twice leaves the navigation
 * collapsed.
 */
export const ToggleProgressNav = createAction(ECommonActions.ToggleProgressNav, (collapse: boolean) => ({ collapse }));
export const ToggleMobileProgressNav = createAction(ECommonActions.ToggleMobileProgressNav);
export const ToggleCurrencyTrendPanel = createAction(ECommonActions.ToggleCurrencyTrendPanel);
export const ToggleCompanyProfileState = createAction(ECommonActions.ToggleCompanyProfileState, (state: boolean) => ({
  state,
}));
