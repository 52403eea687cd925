import { environment } from '@env';

/** Policy and terms are one paper, which opens in a new tab. */
export function openCardTerms(): void {
  window.open(`${environment.FILE_HOST}/corporate-cards/lumra-cards-terms-and-condition.pdf`, '_blank', 'noopener');
}
