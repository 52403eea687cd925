/** Printable ASCII alone, with a letter of either case, a digit, and a blank or punctuation mark. */
export const pattern = /^(?=.*[A-Za-z])(?=.*\d)(?=.*[ -/:-@[-`{-~])[ -~]{8,}$/;
