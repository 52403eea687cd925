/*
 * Merges the signed-in user's details, or nulls when nobody is signed in, into the chat settings
 * on the window, then calls the reset hook. `loadOutsideServices` installs that hook, which shuts
 * the chat down and boots it with these settings, so they must be written first.
 */
import { UserRecord } from '@app/core/session/user.record';

declare global {
  interface Window {
    intercomSettings?: Record<string, unknown>;
    resetIntercom?: () => void;
  }
}

/**
 * Milliseconds since 1970 as text: one second past gives '1000'. A missing or unreadable date
 * gives null.
 */
const millis = (date?: string | Date | null) => {
  const time = date ? new Date(date).getTime() : NaN;
  return Number.isNaN(time) ? null : `${time}`;
};

/** Tells the page's chat widget who is signed in, or that nobody is. A missing widget isn't an error. */
export function identifyChatUser(user?: UserRecord | null, emailHash?: string): void {
  const { profile, company } = user ?? {};
  const identity = user
    ? {
        email: profile?.email,
        user_hash: emailHash ?? null,
        name: `${profile?.firstName ?? ''} ${profile?.lastName ?? ''}`,
        created_at: millis(profile?.createdAt),
        phoneNumber: profile?.telephone,
        metadata: {
          companyName: company?.companyName,
          userId: profile?.reference,
          industry: company?.companyType,
          company_country: company?.country,
          priority: company?.priority,
          lastLogin: millis(profile?.lastLoginAt),
        },
      }
    : { email: null, name: null, created_at: null, phoneNumber: null, metadata: null };
  try {
    // Spreading the old settings first keeps keys that the identity lacks, such as `app_id`.
    window.intercomSettings = { ...window.intercomSettings, ...identity };
    window.resetIntercom?.();
  } catch (failure) {
    console.warn(failure);
  }
}
