/** The screens of the page. */
export enum EBiometricVerificationScreens {
  GET_LINK_OR_CONTINUE = 'GET_LINK_OR_CONTINUE',
  GET_LINK_ON_MOBILE = 'GET_LINK_ON_MOBILE',
  CONTINUE_VERIFICATION = 'CONTINUE_VERIFICATION',
  INVALID_LINK = 'INVALID_LINK',
}

/** The ways to transfer the link to a phone. */
export enum EGetLinkOnMobileScreens {
  SHARE_QR_CODE = 'SHARE_QR_CODE',
  GET_LINK_VIA_SMS = 'GET_LINK_VIA_SMS',
  COPY_LINK = 'COPY_LINK',
}

/** The steps of the verification, in order. */
export enum EContinueVerificationScreens {
  CONFIRM_INFORMATION = 'CONFIRM_INFORMATION',
  PROOF_OF_ADDRESS = 'PROOF_OF_ADDRESS',
  START_BIOMETRIC_KYC = 'START_BIOMETRIC_KYC',
  FINAL_PAGE = 'FINAL_PAGE',
}
