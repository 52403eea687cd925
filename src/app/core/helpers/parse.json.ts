/** Returns the parsed JSON, or `undefined` if the text isn't JSON. */
export function parseJson(text: string): any {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
