import { AxeBuilder } from '@axe-core/playwright';
import type { Page } from '@playwright/test';
import { crawlOptions } from './crawl-options';

/** What axe finds serious or critical. Contrast is most of its work, and the same at any width. */
export async function accessibilityProblems(page: Page, { checksContrast = true } = {}): Promise<string[]> {
  const { violations } = await new AxeBuilder({ page })
    // Otherwise each run opens a second page, for the sake of frames from other origins.
    .setLegacyMode()
    .options({ resultTypes: ['violations'], rules: { 'color-contrast': { enabled: checksContrast } } })
    .analyze();

  return violations
    .filter(
      ({ impact }) =>
        crawlOptions.isStrictAboutAccessibility || impact === 'serious' || impact === 'critical',
    )
    .map(({ help, nodes }) => `${help}: ${nodes[0]?.html.slice(0, 300)}`);
}
