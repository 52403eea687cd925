import { environment } from '@env';

/** Opens the card policy and terms, which are one document, in a new tab. */
export function openCardTerms(): void {
  window.open(`${environment.FILE_HOST}/corporate-cards/lumra-cards-terms-and-condition.pdf`, '_blank', 'noopener');
}
