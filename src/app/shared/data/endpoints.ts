/**
 * Paths of the back end, each under the base address that its group names; the sandbox answers the same ones.
 * A `:name` stands for one value, which `endpoint` fills in.
 */
export const endpoints = {
  /** Under `apiUrl`. */
  session: {
    login: '/users/login',
    logout: '/users/logout',
    profile: '/profile',
    verifyEmail: '/users/verify-email/:token',
    forgotPassword: '/users/forgot-password',
    setPassword: '/users/set-password/:token',
    resetPassword: '/users/reset-password/:token',
    resendOtp: '/users/resend-otp',
    accountResendOtp: '/profile/resend-otp',
    sendOtp: '/profile/send-otp',
  },
  /** Under `apiUrl`. */
  registration: {
    create: '/users/register',
    one: '/users/register/:id',
    complete: '/users/register/:id/complete',
    invite: '/users/invitations',
    emailCode: '/users/ghost-otp/email',
    phoneCode: '/users/ghost-otp/phone',
    verifyCode: '/users/ghost-otp/verify',
  },
  /** Under `apiUrl`. */
  users: {
    one: '/users/:id',
    details: '/admin/users/:id/details',
    status: '/users/:id/status',
    authenticator: '/users/:id/authenticator',
    password: '/profile/password',
  },
  /** Under `apiUrl`. */
  authenticator: {
    secret: '/profile/authenticator/secret',
    save: '/profile/authenticator',
    verify: '/profile/authenticator/verify',
  },
  /** Under `apiUrl`. */
  companies: {
    permissions: '/companies/:companyId/permissions',
  },
  /** Under `subscriptionsApiUrl`. */
  subscriptions: {
    own: '/subscriptions/own',
  },
  /** Under `apiUrl`. */
  developerApi: {
    whitelist: '/profile/api/whitelist',
    keys: '/profile/api/keys',
    userKeys: '/profile/api/keys/users/:userRecordId',
    key: '/profile/api/keys/:id',
    keyStatus: '/profile/api/keys/:id/status',
    certification: '/profile/api/certification',
    testCases: '/profile/api/test-cases',
  },
} as const;

type Values<Path extends string> = Path extends `${string}:${infer Name}/${infer Rest}`
  ? Record<Name, string | number> & Values<`/${Rest}`>
  : Path extends `${string}:${infer Name}`
    ? Record<Name, string | number>
    : unknown;

/** Fills in the values of a path, each as one segment whatever characters it holds. */
export function endpoint<Path extends string>(path: Path, values: Values<Path>): string {
  return path.replace(/:(\w+)/g, (_, name) => encodeURIComponent((values as Record<string, string | number>)[name]));
}
