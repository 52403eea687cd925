/** Fits text into lines of a fixed width, by whole words. What doesn't fit moves to the next line. */
export class StringOverflowBuilder {
  private carryover = '';

  constructor(private readonly limit: number) {}

  appendAndPop(input: string, overflowWithSlash = false): string {
    let line: string;
    if (!this.carryover) {
      line = this.firstLineOf(input);
      this.carryover = input.slice(line.length);
    } else if (this.carryover.length < this.limit) {
      line = this.carryover;
      const fittingWords = this.trimUpto(input, this.limit - line.length);
      const fits = fittingWords.length > 1;
      if (fits) line += ` ${fittingWords}`;
      this.carryover = fits ? input.slice(fittingWords.length) : input;
    } else {
      line = this.firstLineOf(this.carryover);
      this.carryover = `${this.carryover.slice(line.length)} ${input}`;
    }
    if (this.carryover && overflowWithSlash) this.carryover += ' /';
    return line.replace(/[^a-zA-Z0-9]/g, ' ');
  }

  /** A full line of the text. A word longer than the line is cut. */
  private firstLineOf(text: string): string {
    return this.trimUpto(text, this.limit) || text.slice(0, this.limit);
  }

  /** The leading words that stay below the capacity, each followed by a space. A shorter text is returned whole. */
  trimUpto(text: string, capacity: number): string {
    if (text.length < capacity) return text;
    let fittingText = '';
    for (const word of text.split(' ')) {
      if (fittingText.length + word.length + 1 >= capacity) break;
      fittingText += `${word} `;
    }
    return fittingText;
  }
}
