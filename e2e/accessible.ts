import AxeBuilder from '@axe-core/playwright';
import { type Page, expect } from '@playwright/test';

/** Everybody can use what the page shows now. Frames of outside services are not looked into. */
export async function expectAccessible(page: Page): Promise<void> {
  // What is still fading in has no colour of its own yet.
  await page.evaluate(() => {
    const ends = document.getAnimations().filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity);
    const isStill = Promise.allSettled(ends.map(({ finished }) => finished));
    return Promise.race([isStill, new Promise((resolve) => setTimeout(resolve, 2000))]).then(() => undefined);
  });
  const { violations } = await new AxeBuilder({ page }).setLegacyMode().analyze();
  expect(violations.map(({ help, nodes }) => `${help}: ${nodes.map(({ target }) => target).join(', ')}`)).toEqual([]);
}
