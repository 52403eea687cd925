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
