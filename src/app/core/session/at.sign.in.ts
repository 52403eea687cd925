import { NavigationEnd, Router } from '@angular/router';
import { first } from 'rxjs';

/** Tells something once the sign-in page stands. Each navigation before it clears all notices. */
export function atSignIn(router: Router, tell: () => void): void {
  router.events
    .pipe(first((event) => event instanceof NavigationEnd && event.urlAfterRedirects.startsWith('/auth/login')))
    .subscribe(() => setTimeout(tell));
}
