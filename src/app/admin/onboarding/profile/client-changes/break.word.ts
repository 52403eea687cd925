/** Turns "firstName" into "first Name". */
export const breakWord = (name: string) => name.replace(/([a-z])(?=[A-Z])/g, '$1 ');
