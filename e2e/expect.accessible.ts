import AxeBuilder from '@axe-core/playwright';
import { type Page, expect } from '@playwright/test';

/** Expects the page to be accessible in its current state. Frames of outside services are skipped. */
export async function expectAccessible(page: Page): Promise<void> {
  const { violations } = await new AxeBuilder({ page }).setLegacyMode().analyze();
  expect(violations.map(({ help, nodes }) => `${help}: ${nodes.map(({ target }) => target).join(', ')}`)).toEqual([]);
}
