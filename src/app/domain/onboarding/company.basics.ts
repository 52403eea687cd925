/**
 * Holds a company's basic details as text, all of them required.
 */
export interface CompanyBasics {
  name: string;
  country: string;
  category: string;
  subCategory: string;
}
