/** What the web firewall reports about a request, in the response header "waf-response-header". */
export enum ATPLabels {
  COMPROMISED_CREDENTIALS = 'CompromisedCredentials',
}
