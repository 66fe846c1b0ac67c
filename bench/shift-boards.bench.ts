/*
 * Counts the shifts that are drawn again without need, first on three boards during a poll without
 * news, then while a driver is dragged over the cards. Each count waits for requests to fall
 * quiet, reads the props objects of the elements, acts, and reads them again. An element whose
 * object has changed counts as rendered.
 */
import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { withBrowser } from './runner/with-browser';

const QUIET_MS = 3000;
const LONGEST_POLL_MS = 300_000;

/** The day's work is over, and the boards turn to the next one only in two hours. */
const EVENING = new Date('2026-06-10T02:50:00Z');

const SHIFT_CARD = 'main ul li > div > [data-draggable]';

/**
 * The management board has to stay last, because the drag after the loop works on the board that
 * is still open.
 */
const BOARDS = [
  ['the active board', 'active-shifts', 'main li > button[aria-pressed]'],
  ['the scoreboard', 'shift-scoreboard', 'main tbody tr'],
  ['the management board', 'truckers/1/shifts/management', SHIFT_CARD],
] as const;

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url }) => {
      const figures: Figure[] = [];
      // Puts the page's timers under this clock before a board is opened, so that fastForward can
      // bring on a poll without five minutes of waiting.
      await page.clock.install({ time: EVENING });

      // The tickets of a large day take many requests, and each of them rightly draws its rows.
      let requestCount = 0;
      page.on('request', () => requestCount++);

      // Repeats its pause until one passes in which no request was sent.
      async function untilQuiet(): Promise<void> {
        const before = requestCount;
        await page.waitForTimeout(QUIET_MS);
        if (requestCount > before) await untilQuiet();
      }

      async function countRenders(name: string, selector: string, act: () => Promise<void>): Promise<void> {
        await page.locator(selector).first().waitFor({ timeout: 120_000 });
        await untilQuiet();

        // Looked up once, so that both readings cover the same elements in the same order and can
        // be paired by index.
        const elements = await page.evaluateHandle((all) => [...document.querySelectorAll(all)], selector);
        // A handle leaves the props in the page. Copies sent out of it would lose the identity
        // that is compared.
        const before = await elements.evaluateHandle(propsOf);
        await act();
        const after = await elements.evaluateHandle(propsOf);

        // Missing props count as a render too. Otherwise two readings of undefined would be equal
        // and look like a perfect 0.
        const value = await page.evaluate(
          ([first, second]) => first.filter((props, index) => !props || props !== second[index]).length,
          [before, after] as const,
        );
        figures.push({ name, value, budget: 0, unit: 'renders' });
      }

      for (const [board, address, selector] of BOARDS) {
        await page.goto(`${url}/#/browse/branches/1/${address}`);

        await countRenders(
          `Shifts of ${board} rendered by a poll that brings nothing new`,
          selector,
          async () => {
            await page.keyboard.press('Shift');
            // Listens before the clock moves, since the response could otherwise arrive unnoticed.
            const polled = page.waitForResponse(/job-schedule-shifts\?/);
            await page.clock.fastForward(LONGEST_POLL_MS);
            await polled;
            // Leaves time for renders that follow the response.
            await page.waitForTimeout(QUIET_MS);
          },
        );
      }

      // High enough for all shifts of the day to be drawn at once.
      await page.setViewportSize({ width: 1440, height: 12_000 });
      await untilQuiet();
      const cards = await page.locator(SHIFT_CARD).all();
      const boxes = await Promise.all(cards.map((card) => card.boundingBox()));

      await countRenders(
        'Shift cards rendered while a driver is dragged across them',
        SHIFT_CARD,
        async () => {
          await page.getByRole('list', { name: 'Drivers' }).getByRole('listitem').first().hover();
          await page.mouse.down();
          for (const box of boxes) if (box) await page.mouse.move(box.x + 100, box.y + 20);
          // The hint shows that a drag was really under way; without one, no renders would prove
          // nothing.
          await page.locator('[data-drag-hint]').first().waitFor({ state: 'attached' });
        },
      );
      // Guards the count above, which would be low if there were hardly any cards. No number
      // exceeds this budget, but `verdictOf` makes 99 cards VOID.
      figures.push({
        name: 'Shift cards that it crossed',
        value: boxes.length,
        budget: Infinity,
        atLeast: 100,
        unit: 'cards',
      });

      return figures;
    },
    { as: 'admin', now: EVENING },
  );
}
