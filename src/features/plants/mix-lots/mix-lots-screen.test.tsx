import { Store } from '@data/store/store';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { assert, expect, test } from 'vitest';

const PLANT = '/browse/branches/1/material-suppliers/1/material-sites/1';

test("the address's period is asked for, a chosen mix that did not run can be let go, no summary is kept, and today is not named", async () => {
  const { app, demo, visit, user, router } = await startApp({ at: PLANT });
  const { db } = demo;
  const idle = db.add('material-site-reading-material-types', {
    'external-id': 'MIX-IDLE',
    'material-site': 1,
  });
  const [startOn, endOn] = [db.calendar.at(-1, '05:00'), db.calendar.at(-1, '08:30')];

  await visit(`${PLANT}/mix-lot-monitoring?startOn=${startOn}&endOn=${endOn}`);
  await waitFor(() => expect(screen.getByRole('table', { name: 'Runs' })).toHaveTextContent(/Binder/));
  expect(screen.getByRole('table', { name: 'Runs' })).not.toHaveTextContent(/Surface/);
  expect(db.all('material-site-reading-summaries')[0]?.get('filters')).toMatchObject({
    reading_at_min: new Date(startOn).toISOString(),
    reading_at_max: new Date(endOn).toISOString(),
  });
  expect(app.use(Store).peekAll('material-site-reading-summary')).toEqual([]);

  await visit(
    `${PLANT}/mix-lot-monitoring?startOn=${startOn}&endOn=${endOn}&materialSiteReadingMaterialTypes=${idle.id}`,
  );
  await screen.findByRole('button', { name: 'MIX-IDLE', pressed: true });

  // The next day is today. So the address loses its day, and the page will change to the new day at midnight.
  await user.click(screen.getByRole('button', { name: 'Next day' }));
  await waitFor(() => expect(router.current?.query).not.toHaveProperty('startOn'));
});

test('a measure that is picked in the legend stands out in the chart, until it is hidden', async () => {
  const { user } = await startApp({ at: `${PLANT}/mix-lot-monitoring` });
  const entry = await screen.findByRole('button', { name: 'Unsold tons', pressed: true });
  const thickLines = () => document.querySelectorAll('figure path[stroke-width="5"]');

  await user.click(entry);
  expect(thickLines()).toHaveLength(1);
  await user.click(entry);
  expect(thickLines()).toHaveLength(0);

  const measure = screen.getByRole('button', { name: 'Mixing Temperature' });
  await user.click(measure);
  const [legend] = screen.getAllByRole('list', { name: 'Legend' });
  assert(legend);
  await user.click(await within(legend).findByRole('button', { name: 'Mixing Temperature' }));
  expect(entry).toHaveAttribute('aria-pressed', 'false');
  await user.click(measure);
  await waitFor(() => expect(entry).toHaveAttribute('aria-pressed', 'true'));
});

test('the readings show, even if the tickets of the sold mix fail', async () => {
  const { user, demo, visit } = await startApp({ at: PLANT });
  demo.faults.add({ path: '/v1/material-transactions', status: 422, times: 1 });
  await visit(`${PLANT}/mix-lot-monitoring`);

  const alert = await screen.findByRole('alert');
  const readings = screen.getByRole('table', { name: 'Readings by Time' });
  expect(alert).toHaveTextContent('The sold mix could not be loaded');
  expect(readings).not.toHaveTextContent('Unsold tons');

  await user.click(within(alert).getByRole('button', { name: 'Try again' }));
  await waitFor(() => expect(readings).toHaveTextContent('Unsold tons'));
});
