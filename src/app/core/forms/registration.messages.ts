const USER_RESET_PASSWORD = 'Password reset link has been sent';

/** Notices for the account and password flows. */
export const RegistrationMessages = {
  USER_REGISTERED: 'Please check your email to verify your account.',
  USER_RESET_PASSWORD,
  USER_FORGOT_PASSWORD: `${USER_RESET_PASSWORD} to your email.`,
} as const;
