import { addPlan } from '@demo/domains/plans/add-plan';
import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { assert, expect, test } from 'vitest';

const MOVES = '/browse/branches/1/equipment-movement-requirements';

test('a place that a colleague has deleted leaves the list, also if the page of a trip had loaded it', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: '/browse' });
  const [stop] = demo.db.all('equipment-movement-stops');
  const present = stop?.one('location');
  const former = demo.db.add('equipment-movement-requirement-locations', { name: 'Old Yard', broker: 1 });
  stop?.set({ location: former });
  await visit(`${MOVES}/trips/${stop?.one('trip')?.id}`);
  await screen.findAllByText(/Old Yard/);

  stop?.set({ location: present });
  former.remove();
  demo.db.add('equipment-movement-requirement-locations', { name: 'New Yard', broker: 1 });
  // Such a server does not say to which branch the places belong.
  demo.namesOnlyIncluded = true;
  await visit(`${MOVES}/locations`);

  const list = await screen.findByRole('list', { name: 'Locations' });
  expect(list).toHaveTextContent('New Yard');
  expect(list).not.toHaveTextContent('Old Yard');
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
