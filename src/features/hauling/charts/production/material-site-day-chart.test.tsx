import { spawn } from '@core/tasks/spawn';
import { PageRefresh } from '@data/polling/page-refresh';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { act, screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { assert, expect, test } from 'vitest';
import { loadSiteProduction } from './load-site-production';
import { MaterialSiteDayChart } from './material-site-day-chart';
import { siteIncidentLines } from './site-series';

async function start() {
  const started = await startPiece();
  const { db } = started.demo;
  const day = db.calendar.day(-1);
  const tickets = db
    .where('material-transactions', { 'material-site': 1 })
    .filter((row) => db.calendar.dayOf(row.text('transaction-at')) === day);

  return { ...started, db, day, tickets, site: await started.store.find('material-site', '1') };
}

test("a site's tons of the day are counted once each, on plan or off it", async () => {
  const { app, show, site, day, tickets } = await start();
  for (const ticket of tickets.slice(-2)) ticket.set({ 'job-production-plan': null });

  show(<MaterialSiteDayChart site={site} day={day} />);

  async function expectTons(label: string, isOnPlan: boolean) {
    const counted = tickets.filter((row) => !!row.one('job-production-plan') === isOnPlan);
    const tons = sumBy(counted, (row) => row.number('net-weight-lbs')) / 2000;
    const figure = await screen.findByText(label);

    await waitFor(() =>
      expect(figure.nextSibling?.textContent).toBe(`${formatNumber(tons, { precision: 0 })} tons`),
    );
  }
  await expectTons('On plan', true);
  await expectTons('Off plan', false);

  // Somebody takes a ticket off its plan while the chart is open.
  tickets[0]?.set({ 'job-production-plan': null });
  act(() => app.use(PageRefresh).trigger());
  await expectTons('On plan', true);
});

test("the incidents of the day's plans come along, with the words of their tooltip", async () => {
  const { db, site, day, tickets } = await start();
  const plan = tickets.flatMap((ticket) => ticket.many('job-production-plan'))[0];
  const row = db.add('production-incidents', {
    'job-production-plan': plan,
    kind: 'plant_down',
    'net-impact-minutes': 25,
  });
  db.add('root-causes', { incident: row, title: 'Torn belt' });

  const { productionIncidents } = await spawn(site, () => loadSiteProduction(site, day));
  const incident = productionIncidents?.find(({ id }) => id === row.id);

  assert(incident);
  expect(siteIncidentLines(incident)).toEqual([
    'Incident Details',
    'Torn belt',
    'Of Type: Plant Down',
    'Duration: 25 Mins',
  ]);
});

test("the tons show although the user may not see the customer's incidents", async () => {
  const { demo, show, site, day } = await start();
  demo.faults.add({ path: /production-incidents/, status: 403 });

  show(<MaterialSiteDayChart site={site} day={day} />);
  expect(await screen.findByText('On plan')).toBeVisible();
});
