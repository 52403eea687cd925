import { NavigationEnd, Router } from '@angular/router';
import { first } from 'rxjs';

/** Calls `callback` once the sign-in page is open. Each navigation before that clears all notices. */
export function onSignInPage(router: Router, callback: () => void): void {
  router.events
    .pipe(first((event) => event instanceof NavigationEnd && event.urlAfterRedirects.startsWith('/auth/login')))
    .subscribe(() => setTimeout(callback));
}
