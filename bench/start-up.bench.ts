import type { Figure } from './runner/figure';
import { scriptsUntil } from './runner/scripts-until';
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
    const { kilobytes, markCount } = await scriptsUntil(
      page,
      `${url}/#/login`,
      '#root :is(input, h1)',
      ON_DEMAND_LIBRARIES,
    );

    return [
      { name: 'Gzipped JavaScript before sign-in is usable', value: kilobytes, budget: 350, unit: 'KB' },
      { name: 'On-demand libraries among it', value: markCount, budget: 0, unit: 'libraries' },
    ];
  });
}
