/*
 * Defines the session's part of the store, its values before anybody signs in, and the selector
 * that reads it.
 */
import { createFeatureSelector } from '@ngrx/store';

import type { EPlatformAccessType, UserRecord } from './user.record';
import type { FormattedPermission } from './session';

export interface AuthState {
  isAuthenticated: boolean;
  profile: UserRecord | null;
  token: string | null;
  role: EPlatformAccessType | null;
  permissions: FormattedPermission[];
  roleName: string | null;
  alarm: unknown;
  userRoles: unknown;
  correlationId: string | null;
}

export const initialAuthState: AuthState = {
  isAuthenticated: false,
  profile: null,
  token: null,
  role: null,
  permissions: [],
  roleName: null,
  alarm: null,
  userRoles: null,
  correlationId: null,
};

/**
 * The name has to match the key under which the reducer is registered, or the selector returns
 * undefined.
 */
export const getAuthData = createFeatureSelector<AuthState>('auth');
