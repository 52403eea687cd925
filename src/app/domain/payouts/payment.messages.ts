/** Help texts for operators, shown with the fields of a payment. */
export const PaymentMessages = {
  PAYIN_TXN_ID_HELP_TEXT:
    'Currency Cloud - Funding Ref. e.g. IF-20210722-CBNYW1\nClearbank - End to end id e.g. bdf0bfa13a2140c39f77e6ece8bc0291',
  USER_MAIL_ACKNOWLEDGMENT_HELP_TEXT:
    'Send a tentative acknowledgment email to the client that the payment will be processed soon.',
};
