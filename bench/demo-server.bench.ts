/*
 * Times three jobs of the demo server without a browser: seeding a company with its history,
 * building a server from a large company, and answering a filtered, sorted query. The large
 * company and the server with 2,000 extra plans are made before any clock starts, so their cost
 * stays out of the medians.
 */
import { seedDemoCompany } from '@demo/demo-company';
import { addHistory } from '@demo/domains/reports/add-history';
import { DemoServer } from '@demo/server/demo-server';
import { smallCompany } from '@demo/server/small-company.fixture';
import type { Figure } from './runner/figure';
import { medianMs } from './runner/measuring';

/** Every test pays these, and the client's own figures are only as good as the server behind them. */
export async function measure(): Promise<Figure[]> {
  const company = seedDemoCompany({ scale: 'large' });

  const server = new DemoServer(smallCompany());
  for (let count = 0; count < 2000; count++) {
    // The start days cycle through days 0 to 3, so a limit of today keeps a quarter of the added
    // plans, 500 of 2,000. The 97 job names repeat, which gives the sort equal names to deal with.
    const startOn = server.db.calendar.day(count % 4);
    server.db.add('plans', {
      'job-name': `Job ${count % 97}`,
      'start-on': startOn,
      customer: 1 + (count % 2),
      watchers: [1],
    });
  }

  const headers = { authorization: `Bearer ${server.accessTokenFor('ann@example.com')}` };
  const query = `filter[start-on-max]=${server.db.calendar.today}&sort=customer.company-name,job-name&include=customer,watchers`;

  const seeding = await medianMs(() => addHistory(seedDemoCompany().db), 3);
  const copying = await medianMs(() => new DemoServer(company));
  const querying = await medianMs(() => server.fetch(`https://server.test/v1/plans?${query}`, { headers }));

  return [
    { name: 'Seeding the demo company and its history', value: seeding, budget: 1000, unit: 'ms' },
    { name: "A test's own copy of the large company", value: copying, budget: 2, unit: 'ms' },
    {
      name: 'The demo server picks, sorts and writes 500 of 2,000 plans',
      value: querying,
      budget: 60,
      unit: 'ms',
    },
  ];
}
