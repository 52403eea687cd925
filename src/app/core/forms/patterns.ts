/** Patterns for inputs. Each may match any part of the value, unless it has "^" and "$". */
export const REGEX_PATTERN = {
  OTP: /^\d{6}$/,
  /** Printable ASCII alone, with a capital and a small letter, a digit, and a blank or punctuation mark. */
  PASSWORD: /^(?=.*[A-Z])(?=.*[a-z])(?=.*\d)(?=.*[ -/:-@[-`{-~])[ -~]{8,}$/,
  /** Text may stand before the address. */
  EMAIL: /[\w.%+-]@[A-Za-z0-9.-]+\.[A-Za-z]{2,}$/,
} as const;

/** Runs of letters, digits and underscores with single separators between them. */
export const EMAIL_REGEX = /^\w+([+.-]\w+)*@\w+([.-]\w+)*\.\w{2,}$/;

/** The conditions of a password by the words of its checklist. Screens set `valid` while the user types. */
export const PASSWORD_CONDITIONS: Record<string, { regex: RegExp; valid: boolean }> = {
  'a minimum of 8 characters including': { regex: /.{8,}/, valid: false },
  '1 lower case letter [a-z] and': { regex: /[a-z]+/, valid: false },
  '1 upper case letter [A-Z] and': { regex: /[A-Z]+/, valid: false },
  '1 numeric character [0-9] and': { regex: /\d+/, valid: false },
  '1 special character': { regex: /[^\w]+/, valid: false },
};
