/** What the web firewall says of a request, in the header "waf-response-header". */
export enum ATPLabels {
  COMPROMISED_CREDENTIALS = 'CompromisedCredentials',
}
