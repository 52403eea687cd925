/** The identity vendor's codes for image types. */
export enum ESmileIdImageType {
  SELFIE = 0,
  SELFIE_BASE_64 = 2,
  LIVENESS = 4,
  LIVENESS_BASE_64 = 6,
}
