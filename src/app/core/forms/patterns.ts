/** Patterns for inputs. Without "^" and "$", they may match any part of the value. */
export const REGEX_PATTERN = {
  OTP: /^\d{6}$/,
  /** Printable ASCII only, with an upper-case and a lower-case letter, a digit, and a space or punctuation mark. */
  PASSWORD: /^(?=.*[A-Z])(?=.*[a-z])(?=.*\d)(?=.*[ -/:-@[-`{-~])[ -~]{8,}$/,
  /** There may be text before the address. */
  EMAIL: /[\w.%+-]@[A-Za-z0-9.-]+\.[A-Za-z]{2,}$/,
} as const;

/** Runs of letters, digits and underscores with single separators between them. */
export const EMAIL_REGEX = /^\w+([+.-]\w+)*@\w+([.-]\w+)*\.\w{2,}$/;

/** The requirements for a password, by their wording in the checklist. */
export const PASSWORD_CONDITIONS: Record<string, { regex: RegExp; valid: boolean }> = {
  'a minimum of 8 characters including': { regex: /.{8,}/, valid: false },
  '1 lower case letter [a-z] and': { regex: /[a-z]+/, valid: false },
  '1 upper case letter [A-Z] and': { regex: /[A-Z]+/, valid: false },
  '1 numeric character [0-9] and': { regex: /\d+/, valid: false },
  '1 special character': { regex: /[^\w]+/, valid: false },
};
