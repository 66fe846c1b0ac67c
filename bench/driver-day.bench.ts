import { gzipSync } from 'node:zlib';
import type { Figure } from './runner/figure';
import { withBrowser } from './runner/with-browser';

/** Text that maps, Chart.js and d3 leave in a minified bundle. */
const HEAVY_LIBRARIES = [/leaflet-pane/, /chartjs/, /invalid format: /];

/** What a driver's phone fetches before the first shift shows. */
export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url }) => {
      await page.addInitScript(() => {
        const observer = new MutationObserver(() => {
          if (!document.querySelector('article')) return;
          performance.mark('usable');
          observer.disconnect();
        });
        observer.observe(document, { childList: true, subtree: true });
      });
      await page.goto(`${url}/#/now`);
      await page.waitForFunction(() => performance.getEntriesByName('usable').length > 0);

      const addresses = await page.evaluate(() => {
        const usableAt = performance.getEntriesByName('usable')[0]?.startTime ?? Infinity;

        return performance
          .getEntriesByType('resource')
          .filter(({ name, startTime }) => name.endsWith('.js') && startTime <= usableAt)
          .map(({ name }) => name);
      });
      const scripts = await Promise.all(addresses.map(async (address) => (await fetch(address)).text()));
      const bytes = scripts.reduce((total, script) => total + gzipSync(script).length, 0);
      const heavy = HEAVY_LIBRARIES.filter((mark) => scripts.some((script) => mark.test(script)));

      return [
        {
          name: "Gzipped JavaScript from a cold start to the driver's day",
          value: bytes / 1024,
          budget: 650,
          unit: 'KB',
        },
        { name: 'Maps and charts among it', value: heavy.length, budget: 0, unit: 'libraries' },
      ];
    },
    { as: 'driver' },
  );
}
