/**
 * String codes for kinds of shareholder and of ownership.
 */
export enum EShareholderType {
  INDIVIDUAL = 'INDIVIDUAL',
  CORPORATE = 'CORPORATE',
}

export enum EOwnershipTopology {
  DIRECT = 'DIRECT',
  INDIRECT = 'INDIRECT',
}
