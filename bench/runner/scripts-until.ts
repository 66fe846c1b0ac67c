import { gzipSync } from 'node:zlib';
import type { Page } from '@playwright/test';

/**
 * Opens an address, and returns the gzipped kilobytes of the scripts that are asked for until something matches `selector`,
 * and how many of the `marks` are in them. What comes later is fetched behind the screen, and does not hold it up.
 */
export async function scriptsUntil(
  page: Page,
  address: string,
  selector: string,
  marks: readonly RegExp[],
): Promise<{ kilobytes: number; markCount: number }> {
  await page.addInitScript((usable) => {
    const observer = new MutationObserver(() => {
      if (!document.querySelector(usable)) return;
      performance.mark('usable');
      observer.disconnect();
    });
    observer.observe(document, { childList: true, subtree: true });
  }, selector);
  await page.goto(address);
  await page.waitForFunction(() => performance.getEntriesByName('usable').length > 0);

  const addresses = await page.evaluate(() => {
    const usableAt = performance.getEntriesByName('usable')[0]?.startTime ?? Infinity;

    return performance
      .getEntriesByType('resource')
      .filter(({ name, startTime }) => name.endsWith('.js') && startTime <= usableAt)
      .map(({ name }) => name);
  });
  const scripts = await Promise.all(addresses.map(async (script) => (await fetch(script)).text()));

  return {
    kilobytes: scripts.reduce((total, script) => total + gzipSync(script).length, 0) / 1024,
    markCount: marks.filter((mark) => scripts.some((script) => mark.test(script))).length,
  };
}
