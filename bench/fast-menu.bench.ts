/*
 * Compares a keystroke in the fast menu with 5,000 loaded records and with 50, and counts the rows
 * drawn when the highlight moves. Two pages share one demo server, and loadSuppliers fills each
 * with its own set before any timing. The highlight is measured last, because it clears the search
 * field on the larger page.
 */
import type { Page } from '@playwright/test';
import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { withBrowser } from './runner/with-browser';

/**
 * Each key is also a word in the suppliers' names, so a search for it finds one set and not the
 * other.
 */
const SIZES = { few: 50, many: 5000 };
const ROUNDS = 21;
const ROW = '[role=grid] tbody tr[id]';

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, openPage, url, demo }) => {
      for (const [word, count] of Object.entries(SIZES))
        for (let index = 0; index < count; index++)
          demo.db.add('material-suppliers', {
            name: `Viaduct ${index} ${word}`,
            broker: 1,
            'is-active': true,
          });

      const pages = { few: page, many: await openPage() };
      const times: Record<keyof typeof SIZES, number[]> = { few: [], many: [] };
      for (const [word, count] of Object.entries(SIZES))
        await loadSuppliers(pages[word as keyof typeof SIZES], url, word, count);

      // The two pages take turns, so a slow spell of the machine hits both. The numbers run from
      // 20 to 40, which exist in both sets, and each round types a new text.
      for (let round = 0; round < ROUNDS; round++)
        for (const size of ['few', 'many'] as const)
          times[size].push(await pages[size].evaluate(timeKeystroke, `Viaduct ${round + 20} ${size}`));

      return [
        {
          name: 'A keystroke in the fast menu with 5,000 held records, against 50',
          value: median(times.many) / median(times.few),
          budget: 2,
          unit: 'times',
        },
        {
          name: 'Rendered by moving its highlight',
          value: await rowsRenderedByMoving(pages.many),
          budget: 2,
          unit: 'rows',
        },
      ];
    },
    { as: 'admin' },
  );
}

async function loadSuppliers(page: Page, url: string, word: string, count: number): Promise<void> {
  await page.goto(`${url}/#/browse`);
  await page.getByRole('button', { name: 'Quick menu' }).waitFor();
  await page.keyboard.press('Escape');
  const field = page.getByRole('combobox', { name: 'Search pages and records' });

  await field.fill(word);
  // Waiting for the notice to appear first keeps the next wait from passing before the search has
  // begun.
  await page.getByText('Searching...').waitFor({ state: 'attached' });
  await page.getByText('Searching...').waitFor({ state: 'detached', timeout: 120_000 });
  // Numbering starts at 0, so the last supplier is 49 or 4999. Once its row shows, the far end of
  // the set can be found.
  await field.fill(`Viaduct ${count - 1} ${word}`);
  await page
    .getByRole('row', { name: `Viaduct ${count - 1} ${word}` })
    .first()
    .waitFor();
}

/** Runs in the page: the milliseconds until the rows for the text are laid out. */
async function timeKeystroke(text: string): Promise<number> {
  // The function is sent to the page as text, so it can use its argument and the page's globals
  // but nothing from this module. The timeout inside a frame callback lets that frame finish
  // first, which keeps leftover drawing out of the time.
  await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
  const field = document.querySelector('[role=combobox]');

  const startedAt = performance.now();
  // React watches the value property on the input itself. Setting it through the prototype goes
  // round that, so React sees a changed value when the event arrives.
  Reflect.set(HTMLInputElement.prototype, 'value', text, field);
  field?.dispatchEvent(new Event('input', { bubbles: true }));
  // React flushes the update for such an event in a microtask at the latest, and this lets it run.
  await Promise.resolve();
  const rows = document.querySelector('[role=grid]');
  // Asking for the rectangle forces the layout, so its cost falls within the measured time.
  rows?.getBoundingClientRect();
  const time = performance.now() - startedAt;

  // Rows that come later than the measured moment would make the time meaningless, so their
  // absence is an error rather than a fast result.
  if (!rows?.textContent?.includes(text)) throw new Error(`${text} did not appear`);
  return time;
}

async function rowsRenderedByMoving(page: Page): Promise<number> {
  await page.getByRole('combobox', { name: 'Search pages and records' }).fill('');
  await page.waitForTimeout(1000);

  const rows = await page.evaluateHandle((all) => [...document.querySelectorAll(all)], ROW);
  const before = await rows.evaluateHandle(propsOf);
  await page.keyboard.press('ArrowDown');
  await page.waitForTimeout(500);
  const after = await rows.evaluateHandle(propsOf);

  // Moving the highlight concerns the row that loses it and the row that gains it, hence the
  // budget of 2.
  return page.evaluate(([first, second]) => first.filter((props, index) => props !== second[index]).length, [
    before,
    after,
  ] as const);
}

/**
 * For 21 values the index is 10, the middle one. An empty list gives NaN, not a flattering 0.
 */
const median = (values: readonly number[]) =>
  values.toSorted((one, other) => one - other)[values.length >> 1] ?? Number.NaN;
