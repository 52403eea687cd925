/** Capitalises the first letter of each word and leaves the others as they are. */
export function titleCase(text: string): string {
  return text.replace(/(?<!\S)\S/g, (letter) => letter.toUpperCase());
}
