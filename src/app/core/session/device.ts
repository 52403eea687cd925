import { lazy } from '@brio/lazy';

/** Browser and operating system by name, as in "Firefox : Linux"; "NA" where they cannot be told. */
export async function describeDevice(): Promise<string> {
  try {
    const { default: bowser } = await lazy(import('bowser'));
    const { browser, os } = bowser.parse(navigator.userAgent);
    return browser.name && os.name ? `${browser.name} : ${os.name}` : 'NA';
  } catch {
    return 'NA';
  }
}

/** Whether the page runs on a phone or tablet. A tablet may call itself a computer, but has a screen to touch. */
export function isMobileDevice(): boolean {
  const { userAgent, maxTouchPoints } = navigator;
  return /Android|iPhone|iPad|Mobi/i.test(userAgent) || (/Macintosh/.test(userAgent) && maxTouchPoints > 1);
}
