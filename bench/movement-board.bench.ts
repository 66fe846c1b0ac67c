/*
 * Reloads a board of trip cards and counts the cards whose props object was replaced meanwhile.
 * The same elements are read before and after the reload, with a quiet spell ahead of each reading
 * so that late renders fall on the right side.
 */
import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { withBrowser } from './runner/with-browser';

const QUIET_MS = 3000;
const CARD = '[data-trip-id]';

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url }) => {
      await page.goto(`${url}/#/browse/branches/1/equipment-movement-requirements`);
      await page.locator(CARD).first().waitFor({ timeout: 120_000 });
      await page.waitForTimeout(QUIET_MS);

      const cards = await page.evaluateHandle((all) => [...document.querySelectorAll(all)], CARD);
      const before = await cards.evaluateHandle(propsOf);

      await page.getByRole('button', { name: 'More actions' }).click();
      // The wait starts before the click, because a response that came sooner would go unnoticed.
      const refreshed = page.waitForResponse(/equipment-movement-trips\?/);
      await page.getByRole('menuitem', { name: 'Reload' }).click();
      await refreshed;
      await page.waitForTimeout(QUIET_MS);

      const after = await cards.evaluateHandle(propsOf);
      // Compares by identity and position: [a, b, c] against [a, d, c] gives 1. A card without
      // props in the first reading counts too.
      const value = await page.evaluate(
        ([first, second]) => first.filter((props, index) => !props || props !== second[index]).length,
        [before, after] as const,
      );

      return [
        {
          name: 'Trip cards rendered by a refresh that brings nothing new',
          value,
          budget: 0,
          unit: 'renders',
        },
      ];
    },
    { as: 'admin' },
  );
}
