import type { Page } from '@playwright/test';
import axeCore from 'axe-core';
import { crawlOptions } from './crawl-options';

/** In the page. */
declare const axe: typeof axeCore;

/** Returns the faults that axe calls serious or critical. Contrast takes most of its time, and is the same at any width. */
export async function accessibilityProblems(
  page: Page,
  { checksContrast = true, within = 'html' } = {},
): Promise<string[]> {
  // Once for each page: `AxeBuilder` would compile it anew for each run, which costs more than the run.
  if (await page.evaluate(() => typeof axe === 'undefined')) await page.evaluate(`${axeCore.source}; 0`);

  const findings = await page.evaluate(
    async ({ enabled, context }) => {
      // A notice may have gone again.
      if (!document.querySelector(context)) return [];

      // React Aria's announcer keeps, for a few seconds, pointers to buttons that may have gone.
      const { violations } = await axe.run(
        { include: context, exclude: '[data-live-announcer]' },
        {
          resultTypes: ['violations'],
          selectors: false,
          elementRef: true,
          rules: { 'color-contrast': { enabled } },
        },
      );

      // A panel takes the focus as it opens, so the keys scroll the surface around it.
      const isScrolledByItsPanel = (id: string, element?: HTMLElement) =>
        id === 'scrollable-region-focusable' && element?.querySelector('[role="dialog"][tabindex="-1"]');

      return violations.flatMap(({ id, impact, help, nodes }) => {
        const faulty = nodes.filter(({ element }) => !isScrolledByItsPanel(id, element));
        return faulty.slice(0, 1).map(({ html }) => ({ impact, help, html }));
      });
    },
    { enabled: checksContrast, context: within },
  );

  return findings
    .filter(
      ({ impact }) =>
        crawlOptions.isStrictAboutAccessibility || impact === 'serious' || impact === 'critical',
    )
    .map(({ help, html }) => `${help}: ${html?.slice(0, 300)}`);
}
