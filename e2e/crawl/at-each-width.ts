import type { Page } from '@playwright/test';
import type { Stop } from './crawl';
import { crawlOptions } from './crawl-options';
import { note } from './findings';
import { MONITOR, PHONE } from './tab';

/**
 * Looks at the page on a monitor and then on a phone. Returns the faults that `check` finds at either width, and the elements
 * that make the page scroll sideways. `npm run crawl` also saves a picture of each.
 */
export async function atEachWidth(
  { tab: { page }, pictureName, isOnShow }: Stop,
  check: (isPhone: boolean) => Promise<string[]>,
): Promise<string[]> {
  const problems: string[] = [];

  for (const screen of [MONITOR, PHONE]) {
    await page.setViewportSize(screen);
    problems.push(...(await check(screen === PHONE)), ...(await sidewaysScrolling(page)));
    if (isOnShow || problems.length > 0) await photograph(page, `${pictureName}-${screen.width}`);
  }

  return [...new Set(problems)];
}

export async function photograph(page: Page, name: string): Promise<void> {
  if (!crawlOptions.savesScreenshots) return;

  const path = `.output/screenshots/${name.replaceAll(/[^\w.-]+/g, '_').slice(-180)}.png`;
  await page.screenshot({ path, fullPage: true, animations: 'disabled' });
  note(path);
}

export function sidewaysScrolling(page: Page): Promise<string[]> {
  return page.evaluate(async () => {
    const root = document.documentElement;
    const isTooWide = () => root.scrollWidth > root.clientWidth;

    // Views that measure themselves take a few frames to follow a new width.
    for (let frame = 0; frame < 30 && isTooWide(); frame++) await new Promise(requestAnimationFrame);
    if (!isTooWide()) return [];

    const sticksOut = (element: Element) =>
      getComputedStyle(element).overflowX === 'visible'
        ? element.getBoundingClientRect().left + element.scrollWidth > root.clientWidth + 1
        : element.getBoundingClientRect().right > root.clientWidth + 1;

    const trail: Element[] = [];
    for (let next: Element | undefined = document.body; next; next = [...next.children].find(sticksOut)) {
      trail.push(next);
    }

    const tags = trail
      .slice(-4)
      .map((element) => `${element.localName}.${element.getAttribute('class') ?? ''}`);
    return [`Scrolls sideways at ${root.clientWidth} px: ${tags.join(' > ')}`];
  });
}
