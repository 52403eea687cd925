/** Ends a sentence. Names such as "Harbour Inc." bring their full stop along. */
export const ended = (text: string): string => (text.endsWith('.') ? text : `${text}.`);
