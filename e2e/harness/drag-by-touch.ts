import type { Locator } from '@playwright/test';

const STEPS = 8;

async function middleOf(locator: Locator) {
  const box = await locator.boundingBox();
  if (!box) throw new Error(`${locator.toString()} is not drawn`);

  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
}

/** Holds a finger on the item until it lifts, then slides it to the target. Both must be in view. Needs `hasTouch`. */
export async function dragByTouch(item: Locator, target: Locator): Promise<void> {
  const page = item.page();
  const screen = await page.context().newCDPSession(page);
  const [from, to] = [await middleOf(item), await middleOf(target)];

  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [from] });
  await page.locator('[data-drag-cargo]').waitFor();

  for (let step = 1; step <= STEPS; step++) {
    const along = (start: number, end: number) => start + ((end - start) * step) / STEPS;
    const touchPoints = [{ x: along(from.x, to.x), y: along(from.y, to.y) }];

    await screen.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints });
  }
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}
