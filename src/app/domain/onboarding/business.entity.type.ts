/** Legal forms, displayed and sent as written here, and offered in this order. */
export enum EBusinessEntityType {
  PRIVATE_LIMITED_COMPANY = 'Private Limited Company',
  PUBLIC_LIMITED_COMPANY = 'Public Limited Company',
  LIMITED_LIABILITY_COMPANY = 'Limited Liability Company',
  INDIVIDUAL_BUSINESS = 'Sole Trader / Sole Proprietorship / Freelancers',
  MEMBER_ORGANIZATION = 'Club / Association',
  CHARITABLE_ORGANIZATION = 'Non Profit / Charity',
  FIDUCIARY = 'Estate / Trust',
  PARTNERSHIPS = 'Partnerships',
  UNLIMITED_COMPANY = 'Unlimited Company',
  CLOSED_CORPORATION = 'Closed Corporation',
  PTY_LIMITED = 'PTY Limited',
}
