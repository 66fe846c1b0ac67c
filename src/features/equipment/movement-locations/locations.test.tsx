import { addPlan } from '@demo/domains/plans/add-plan';
import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { assert, expect, test } from 'vitest';

const MOVES = '/browse/branches/1/equipment-movement-requirements';

test('a place is listed although the server does not say to which branch it belongs', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: '/browse' });
  demo.db.add('equipment-movement-requirement-locations', { name: 'New Yard', broker: 1 });
  demo.namesOnlyIncluded = true;
  await visit(`${MOVES}/locations`);

  expect(await screen.findByRole('list', { name: 'Locations' })).toHaveTextContent('New Yard');
});

test('whoever deletes a place reads how many open trips would lose it', async () => {
  const { demo, user, visit } = await startApp({ as: 'planner', at: '/browse' });
  const { db } = demo;
  const site = db.get('job-sites', 1);
  for (const [name, day] of [
    ['Old Yard', -1],
    ['New Yard', 1],
  ] as const) {
    const plan = addPlan(site, { 'start-on': db.calendar.day(day), status: 'approved' });
    db.add('equipment-movement-stops', {
      location: db.add('equipment-movement-requirement-locations', { name, broker: 1 }),
      trip: db.add('equipment-movement-trips', { broker: 1, 'job-production-plan': plan }),
    });
  }
  await visit(`${MOVES}/locations`);

  for (const [name, question] of [
    ['Old Yard', 'Confirm Delete'],
    ['New Yard', 'Delete from 1 open trip'],
  ] as const) {
    const row = (await screen.findByText(name)).closest('li');
    assert(row);
    await user.click(within(row).getByRole('button', { name: /^Delete/ }));
    within(row).getByRole('button', { name: question });
  }
});
