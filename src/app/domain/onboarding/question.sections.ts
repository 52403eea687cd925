/** Where a question is asked. */
export enum EQuestionSection {
  /** In the onboarding of every company. */
  ONBOARDING = 'ONBOARDING',
  /** Of companies whose business needs a closer look. */
  DUE_DILIGENCE = 'DUE DILIGENCE',
  /** Beside those, while the survey is on. */
  VOLUNTARY = 'VOLUNTARY',
}
