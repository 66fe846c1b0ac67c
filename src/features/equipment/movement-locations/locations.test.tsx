import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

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
