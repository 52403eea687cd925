/*
 * Defines the actions for the layout, the help panel, the theme and the list of countries.
 * Creators with an argument wrap it in a named payload field, which the reducer copies into the
 * field of the same name. Creators without one make the reducer invert a flag, so their effect
 * depends on the state before.
 */
import { createAction } from '@ngrx/store';

import type { AdditionalHelp, CountryPair } from './config.state';

/**
 * NgRx matches handlers by these strings, so they must be unique across the whole store. Two equal
 * ones would run each other's handlers.
 */
export enum EConfigActions {
  SetCurrencies = '[Config] Set currencies',
  UpdateCurrency = '[Config] Update currencies',
  SetRecipients = '[Config] Set recipients',
  AddRecipient = '[Config] Add recipient',
  UpdateRecipient = '[Config] Update recipient',
  DeleteRecipient = '[Config] Delete recipient',
  SetDocumentTypes = '[Config] Set document types',
  SetDocumentTypesV4 = '[Config] Set document types V4',
  SetDocuments = '[Config] Set documents',
  AddDocument = '[Config] Add document',
  UpdateDocument = '[Config] Update document',
  SetDocumentsV4 = '[Config] Set documents V4',
  AddDocumentV4 = '[Config] Add document V4',
  UpdateDocumentV4 = '[Config] Update document V4',
  DeleteDocumentV4 = '[Config] Delete Document V4',
  ToggleMenuState = '[Config] Toggle menu state',
  ToggleSidebarState = '[Config] Toggle sidebar state',
  ToggleMobileMenuState = '[Config] Toggle mobile menu state',
  SetCountries = '[Config] Set countries',
  SetFlutterwaveBankList = '[Config] Set Flutterwave Bank List',
  ToggleInfoSideNav = '[Config] Toggle info side nav',
  ToggleAdditionalHelpNav = '[Config] Toggle additional help nav',
  SetAdditionalHelpContent = '[Config] Set additional help content',
  TogglePlatformUI = '[Config] Toggle Platform UI',
  SetPlatformTheme = '[Config] Set Platform UI Theme',
  AddCurrency = '[Config] Add currency',
  DeleteDocument = '[Config] Delete Document',
  SetOrdersLambda = '[Config] Set orders lambda',
  SetFCMBBankList = '[Config] Set FCMB Bank List',
}
/**
 * Flips the flag: dispatched twice, it leaves the menu as it was.
 */
export const ToggleMenuState = createAction(EConfigActions.ToggleMenuState);
/**
 * Carries the target value, so repeating it is harmless: `ToggleSidebarState(true)` yields
 * `isSidebarCollapsed: true` whatever the state was.
 */
export const ToggleSidebarState = createAction(EConfigActions.ToggleSidebarState, (isSidebarCollapsed: boolean) => ({
  isSidebarCollapsed,
}));
export const ToggleMobileMenuState = createAction(EConfigActions.ToggleMobileMenuState);
/**
 * Replaces the whole list, so pass all countries and not just new ones.
 */
export const SetCountries = createAction(EConfigActions.SetCountries, (countries: CountryPair[]) => ({ countries }));
export const ToggleInfoSideNav = createAction(EConfigActions.ToggleInfoSideNav);
export const ToggleAdditionalHelpNav = createAction(
  EConfigActions.ToggleAdditionalHelpNav,
  (isAdditionHelpNavOpen: boolean) => ({ isAdditionHelpNavOpen }),
);
/**
 * Only chooses the topic. Opening the panel takes a separate `ToggleAdditionalHelpNav(true)`.
 */
export const SetAdditionalHelpContent = createAction(
  EConfigActions.SetAdditionalHelpContent,
  (additionalHelpType: AdditionalHelp) => ({ additionalHelpType }),
);
/**
 * Sets the given value, despite being named like the actions that flip.
 */
export const TogglePlatformUI = createAction(EConfigActions.TogglePlatformUI, (showNewUI: boolean) => ({ showNewUI }));
export const SetPlatformTheme = createAction(EConfigActions.SetPlatformTheme, (theme: string) => ({ theme }));
