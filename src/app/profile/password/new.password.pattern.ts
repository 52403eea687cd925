/** Eight or more printable ASCII characters, with a letter, a digit, and a space or punctuation mark. */
export const newPasswordPattern = /^(?=.*[A-Za-z])(?=.*\d)(?=.*[ -/:-@[-`{-~])[ -~]{8,}$/;
