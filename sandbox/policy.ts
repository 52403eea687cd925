/**
 * The content security policy of the shipped application, as the README names it. The hashes are those of the scripts
 * inside `index.html`: the theme's, and the one with which the build brings in the style sheet.
 * `blob:` is for code that was lost with the connection and is loaded anew.
 */
export const POLICY = [
  "script-src 'self' blob: 'sha256-IM0nEWGMvNJOaFYF7lmnYZyneTl8619vt+MYYgOk5IU=' 'sha256-LMY6wYoFV9I4wWzxaq1N/dTpl4iurQktw706UCHK3vM='",
  "style-src 'self' 'unsafe-inline'",
  "object-src 'none'",
  "base-uri 'self'",
  "form-action 'self'",
  "frame-ancestors 'none'",
].join('; ');
