/** Returns the parsed JSON, or `undefined` if the text isn't JSON. */
export function parseJson(text: string): any {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** Returns the parsed list, or `undefined` if the value isn't the text of a JSON list. */
export function parseList(text: unknown): string[] | undefined {
  const list = parseJson(`${text}`);
  return Array.isArray(list) ? list : undefined;
}
