/*
 * Holds the wording of the custom plan offer and opens the meeting page in a new tab, without an
 * opener.
 */
import { environment } from '@env';

export const customPlan = {
  heading: 'A plan made for you',
  text: 'Tell us how many transfers you make and where they go. We’ll work out a plan with you in a short call.',
  confirmLabel: 'Book a call',
  cancelLabel: 'Not now',
};

export function openMeeting(): void {
  window.open(environment.MEETING_URL, '_blank', 'noopener');
}
