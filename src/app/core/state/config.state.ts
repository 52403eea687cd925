/*
 * Describes the configuration slice, its values at start-up and the selector that reads it.
 */
import { createFeatureSelector } from '@ngrx/store';

/** A country's name and its two-letter code. */
export type CountryPair = [name: string, code: string];

/**
 * Topics of the help panel. The blank one is the initial value, before a topic has been chosen.
 */
export type AdditionalHelp = '' | 'liveRate' | 'feeInfo' | 'estimatedDelivery';

export interface ConfigState {
  isSidebarCollapsed: boolean;
  isMenuCollapsed: boolean;
  isMobileMenuOpen: boolean;
  isInfoSideNavOpen: boolean;
  isAdditionHelpNavOpen: boolean;
  isOrdersLambdaCalled: boolean;
  countries: CountryPair[];
  additionalHelpType: AdditionalHelp;
  showNewUI: boolean;
  theme: string;
}

export const initialConfigState: ConfigState = {
  isSidebarCollapsed: false,
  isMenuCollapsed: false,
  isMobileMenuOpen: false,
  isInfoSideNavOpen: false,
  isAdditionHelpNavOpen: false,
  isOrdersLambdaCalled: false,
  countries: [],
  additionalHelpType: '',
  showNewUI: false,
  theme: 'classic',
};

/**
 * Looks the slice up by the key `config`, which must match its name in `appReducers`.
 */
export const getConfig = createFeatureSelector<ConfigState>('config');
