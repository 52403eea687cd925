import { lazy } from '@brio/lazy';

/** Returns the browser and operating system, such as "Firefox : Linux", or "NA" if they're unknown. */
export async function describeDevice(): Promise<string> {
  try {
    const { default: bowser } = await lazy(import('bowser'));
    const { browser, os } = bowser.parse(navigator.userAgent);
    return browser.name && os.name ? `${browser.name} : ${os.name}` : 'NA';
  } catch {
    return 'NA';
  }
}

/** Whether the page runs on a phone or tablet. Some tablets identify as a Mac, but have a touch screen. */
export function isMobileDevice(): boolean {
  const { userAgent, maxTouchPoints } = navigator;
  return /Android|iPhone|iPad|Mobi/i.test(userAgent) || (/Macintosh/.test(userAgent) && maxTouchPoints > 1);
}
