import type { Page } from '@playwright/test';

const SCREENS = [
  { width: 1440, height: 900 },
  { width: 390, height: 844 },
];

/** Saves the page at a monitor's and a phone's width. Answers a line to print for each picture. */
export async function photograph(page: Page, name: string): Promise<string[]> {
  const lines: string[] = [];

  for (const screen of SCREENS) {
    await page.setViewportSize(screen);
    await page.waitForTimeout(250);

    const path = `.output/screenshots/${name.replaceAll(/[^\w.-]+/g, '_').slice(-180)}-${screen.width}.png`;
    await page.screenshot({ path, fullPage: true, animations: 'disabled' });

    const width = await page.evaluate(() => document.documentElement.scrollWidth);
    lines.push(width > screen.width ? `${path} (scrolls sideways: ${width} px wide)` : path);
  }
  return lines;
}
