/*
 * Picks the one rule that matters for a recipient's account number or routing code from the rules
 * given, and supplies its label or validation.
 */
import { Service } from '@angular/core';

import type { AccountRules } from '@app/domain/wallets/account.format';

const labels: Record<string, string> = {
  accountNumber: 'A/c Number',
  bicSwift: 'Swift',
  iban: 'IBAN',
  sort_code: 'Sort Code',
  aba: 'Routing Number / ABA Code',
  bsb_code: 'BSB Code',
  clabe: 'CLABE',
  cnaps: 'CNAPS',
  ifsc: 'IFSC Code',
};

/**
 * The order sets the priority: if rules for both accountNumber and iban exist, accountNumber wins.
 */
const accountFields = ['accountNumber', 'iban', 'clabe'];
const routingFields = ['bicSwift', 'sort_code', 'aba', 'bsb_code', 'cnaps', 'ifsc'];

/** Labels and validation rules for the account number and routing code of a recipient. */
@Service()
export class CCValidationService {
  getFriendlyName(field: string): string | undefined {
    return labels[field];
  }

  getAccountNumberLabel(rules: AccountRules | undefined, type: string): string | undefined {
    const rule = this.primaryRule(rules, type);
    return rule && this.getFriendlyName(rule.name);
  }

  getPrimaryValidation(rules: AccountRules | undefined, type: string): unknown {
    return this.primaryRule(rules, type)?.validation;
  }

  /**
   * Splits before each capital, so "sortCode" becomes "Sort Code", but "IBAN" would become "I B A
   * N".
   */
  toSentenceCase(text: string): string {
    const spacedText = text.replace(/[A-Z]/g, ' $&').trim();
    return spacedText.charAt(0).toUpperCase() + spacedText.slice(1);
  }

  /**
   * Any type other than "accountNumber" selects the routing fields. Without rules or a matching
   * name, the result is undefined.
   */
  private primaryRule(rules: AccountRules | undefined, type: string) {
    const allRules = [...(rules?.bankNumbers ?? []), ...(rules?.routingCodes ?? [])];
    const candidates = type === 'accountNumber' ? accountFields : routingFields;
    const first = candidates.find((name) => allRules.some((rule) => rule.name === name));
    return allRules.find((rule) => rule.name === first);
  }
}
