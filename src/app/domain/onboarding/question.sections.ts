/** Where a question is asked. */
export enum EQuestionSection {
  /** In the onboarding of every company. */
  ONBOARDING = 'ONBOARDING',
  /** For companies whose business needs a closer look. */
  DUE_DILIGENCE = 'DUE DILIGENCE',
  /** Together with the due-diligence questions, while the survey is on. */
  VOLUNTARY = 'VOLUNTARY',
}
