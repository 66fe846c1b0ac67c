/*
 * Counts the distinct DOM nodes that change inside a map when one of its 1,000 markers moves. The
 * observer starts once the last truck is on the page, so drawing the markers does not count. Its
 * set lives in the page, and later steps wait for it and read its size through a handle.
 */
import { serveGallery } from '@testing/serve-gallery';
import type { Figure } from './runner/figure';
import { withBrowser } from './runner/with-browser';

export async function measure(): Promise<Figure[]> {
  const gallery = await serveGallery();

  try {
    return await withBrowser(async ({ page }) => {
      await page.goto(gallery.urlFor('maps'));
      await page.getByRole('button', { name: 'Show 1,000 Trucks' }).click();
      await page.getByTitle('Truck 1000').waitFor();

      const touched = await page.getByRole('region', { name: 'Fleet' }).evaluateHandle((map) => {
        const elements = new Set<Node>();
        new MutationObserver((changes) => {
          for (const { target, addedNodes } of changes) {
            // The set holds a node once, however often it changes: ten style changes on one marker
            // count as 1.
            for (const node of [target, ...addedNodes]) elements.add(node);
          }
        }).observe(map, { attributes: true, characterData: true, childList: true, subtree: true });
        return elements;
      });

      await page.getByRole('button', { name: 'Move One' }).click();
      // The move may reach the DOM after the click returns, and a size read too early would be 0.
      await page.waitForFunction((elements) => elements.size > 0, touched);
      const value = await touched.evaluate((elements) => elements.size);

      return [
        { name: 'Elements touched when one of 1,000 markers moves', value, budget: 1, unit: 'elements' },
      ];
    });
  } finally {
    await gallery.close();
  }
}
