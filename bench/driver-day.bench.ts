import type { Figure } from './runner/figure';
import { scriptsUntil } from './runner/scripts-until';
import { withBrowser } from './runner/with-browser';

/** Text that maps, Chart.js and d3 leave in a minified bundle. */
const HEAVY_LIBRARIES = [/leaflet-pane/, /chartjs/, /invalid format: /];

/** Measures the requests that a driver's phone makes before the first shift shows. */
export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url }) => {
      const { kilobytes, markCount } = await scriptsUntil(page, `${url}/#/now`, 'article', HEAVY_LIBRARIES);

      return [
        {
          name: "Gzipped JavaScript from a cold start to the driver's day",
          value: kilobytes,
          budget: 650,
          unit: 'KB',
        },
        { name: 'Maps and charts among it', value: markCount, budget: 0, unit: 'libraries' },
      ];
    },
    { as: 'driver' },
  );
}
