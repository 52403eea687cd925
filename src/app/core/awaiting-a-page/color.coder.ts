/** Gives each key a random colour, which it keeps until the page is reloaded. */
export class ColorCoder {
  private static readonly codes = new Map<string, string>();

  static generate(key: string): string {
    if (!this.codes.has(key)) this.codes.set(key, this.random());
    return this.codes.get(key)!;
  }

  /** A random colour, half transparent. */
  static random(): string {
    const digits = Array.from({ length: 6 }, () =>
      Math.floor(Math.random() * 16)
        .toString(16)
        .toUpperCase(),
    );
    return `#${digits.join('')}80`;
  }
}

export const Colors = { LIGHT: '#eee', MID: '#657989', DARK: '#0e2e45' } as const;
