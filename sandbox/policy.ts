/**
 * The content security policy of the shipped application, as in the README. The hashes are those of the inline scripts
 * in `index.html`: the theme's, and the one that the build adds to load the style sheet. `blob:` is for code that is
 * loaded again after the connection was lost.
 */
export const POLICY = [
  "script-src 'self' blob: 'sha256-IM0nEWGMvNJOaFYF7lmnYZyneTl8619vt+MYYgOk5IU=' 'sha256-LMY6wYoFV9I4wWzxaq1N/dTpl4iurQktw706UCHK3vM='",
  "style-src 'self' 'unsafe-inline'",
  "object-src 'none'",
  "base-uri 'self'",
  "form-action 'self'",
  "frame-ancestors 'none'",
].join('; ');
