/** Hides all but the dial code and the last three digits. */
export function maskPhone(telephone?: string | null): string {
  const [, code = '', number] = /^(\+\d+-)?(.*)$/.exec(telephone ?? '')!;
  return code.replace('-', ' ') + number.replace(/\d(?=(\D*\d){3})/g, '•');
}
