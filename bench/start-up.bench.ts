import { gzipSync } from 'node:zlib';
import type { Figure } from './runner/figure';
import { withBrowser } from './runner/with-browser';

/** Text that each library, and the menu that leads everywhere, leaves in a minified bundle. */
const ON_DEMAND_LIBRARIES = [
  /Search pages and records/,
  /chartjs/,
  /leaflet-pane/,
  /jsPDF/,
  /spreadsheetml\/2006/,
  /fakerjs\.dev/,
];

export function measure(): Promise<Figure[]> {
  return withBrowser(async ({ page, url }) => {
    // Scripts that are asked for once something shows are fetched behind the screen, and do not hold it up.
    await page.addInitScript(() => {
      const observer = new MutationObserver(() => {
        if (!document.querySelector('#root :is(input, h1)')) return;
        performance.mark('usable');
        observer.disconnect();
      });
      observer.observe(document, { childList: true, subtree: true });
    });

    await page.goto(`${url}/#/login`);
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
    const libraries = ON_DEMAND_LIBRARIES.filter((mark) => scripts.some((script) => mark.test(script)));

    return [
      { name: 'Gzipped JavaScript before sign-in is usable', value: bytes / 1024, budget: 350, unit: 'KB' },
      { name: 'On-demand libraries among it', value: libraries.length, budget: 0, unit: 'libraries' },
    ];
  });
}
