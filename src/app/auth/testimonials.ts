/**
 * Supplies the quotes that the testimonial component rotates through, in the order of the array.
 */
interface Testimonial {
  /**
   * The component cuts the text after 200 characters, so the point of a quote belongs at its
   * beginning. In quotes written over two lines, the line break and the indentation count towards
   * the 200, although HTML shows them as a single space.
   */
  review: string;
  /**
   * Printed in bold, and not always a person: it may also be a role or a company.
   */
  author: string;
  /**
   * Follows the author in a softer colour; the template prints it as it is, without a condition.
   */
  title: string;
}

/**
 * The length sets the number of markers under the quotes and the point where the rotation starts
 * over. The component's test expects nine different texts, even after the cut, so adding or
 * removing a quote means changing that test.
 */
export const testimonials: Testimonial[] = [
  {
    review: 'We pay suppliers in six currencies from one place, and the rate we see is the rate we get.',
    author: 'Head of Finance',
    title: 'Brightwater Foods',
  },
  {
    review: `Before Lumra, month end meant three bank portals and a spreadsheet that only one of us understood. Now every balance is on one page, and our accountant gets her statements without asking. We close our books two days earlier.`,
    author: 'Marta Lindqvist',
    title: '',
  },
  {
    review: `Our payroll goes to eleven countries.
      It has arrived on time in every single month since we moved, and when a bank in Warsaw had a question, a person at Lumra had answered it before we heard of it. That is all I want from a payments provider.`,
    author: 'T. Adeyemi',
    title: '',
  },
  {
    review: 'I set the rate I need, go back to work, and get a message when it is done.',
    author: 'Corvane Textiles',
    title: '',
  },
  {
    review: `We import coffee, so the dollar decides whether we have a good year. Being able to fix a rate on the day we sign a contract has taken the guessing out of our prices. Our customers noticed it before we did: no more letters about surcharges.`,
    author: 'Jules Ferrand',
    title: '',
  },
  {
    review: `Opening the account took one afternoon.
      Each step said what was missing and why, and when I had to stop for a delivery I could carry on exactly where I had left off. I have filled in longer forms to hire a van, and those never rang me up to help.`,
    author: 'K. M. Osei',
    title: '',
  },
  {
    review: 'Clear fees, quick answers, and money that arrives when they say it will.',
    author: 'Pellworth Marine',
    title: '',
  },
  {
    review: `I used to keep a list of who may pay what, and hope that everybody had read it. Now our team has the rights it needs and no more, large payments wait for a second pair of eyes, and I can take a holiday without my laptop in the bag.`,
    author: 'Ingrid Solheim',
    title: '',
  },
  {
    review: `Clients in five countries pay our invoices through a link, each in the currency they know. We used to lose a week chasing transfers with half a reference. These days most invoices are settled before we would have sent the first reminder.`,
    author: 'R. Castellan',
    title: '',
  },
];
