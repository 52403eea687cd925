/** Ends a sentence with a full stop, which names such as "Harbour Inc." already have. */
export const withFullStop = (text: string): string => (text.endsWith('.') ? text : `${text}.`);
