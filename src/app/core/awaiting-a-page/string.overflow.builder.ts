/** Fits text into lines of a fixed width, by whole words. What doesn't fit moves to the next line. */
export class StringOverflowBuilder {
  private carryover = '';

  constructor(private readonly limit: number) {}

  appendAndPop(input: string, overflowWithSlash = false): string {
    let line: string;
    if (!this.carryover) {
      line = this.fill(input);
      this.carryover = input.slice(line.length);
    } else if (this.carryover.length < this.limit) {
      line = this.carryover;
      const accepted = this.trimUpto(input, this.limit - line.length);
      const fits = accepted.length > 1;
      if (fits) line += ` ${accepted}`;
      this.carryover = fits ? input.slice(accepted.length) : input;
    } else {
      line = this.fill(this.carryover);
      this.carryover = `${this.carryover.slice(line.length)} ${input}`;
    }
    if (this.carryover && overflowWithSlash) this.carryover += ' /';
    return line.replace(/[^a-zA-Z0-9]/g, ' ');
  }

  /** A full line of the text. A word longer than the line is cut. */
  private fill(text: string): string {
    return this.trimUpto(text, this.limit) || text.slice(0, this.limit);
  }

  /** The leading words that stay below the capacity, each followed by a space. A shorter text is returned whole. */
  trimUpto(text: string, capacity: number): string {
    if (text.length < capacity) return text;
    let taken = '';
    for (const word of text.split(' ')) {
      if (taken.length + word.length + 1 >= capacity) break;
      taken += `${word} `;
    }
    return taken;
  }
}
