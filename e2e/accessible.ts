import AxeBuilder from '@axe-core/playwright';
import { type Page, expect } from '@playwright/test';

/** Everybody can use what the page shows now. Frames of outside services are not looked into. */
export async function expectAccessible(page: Page): Promise<void> {
  const { violations } = await new AxeBuilder({ page }).setLegacyMode().analyze();
  expect(violations.map(({ help, nodes }) => `${help}: ${nodes.map(({ target }) => target).join(', ')}`)).toEqual([]);
}
