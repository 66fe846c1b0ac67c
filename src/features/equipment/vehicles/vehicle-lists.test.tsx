import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const EQUIPMENT = '/browse/branches/1/truckers/1/equipment';

test('a vehicle that a colleague has deleted leaves the lists, also if the page of another one had loaded it', async () => {
  const { demo, visit } = await startApp({ as: 'trucker', at: '/browse' });
  const { db } = demo;
  const [tractor, trailer] = [db.get('tractors', 1), db.get('trailers', 1)];
  const sold = [
    db.add('tractors', { number: 'Sold 1', trucker: 1, 'in-service': true, trailers: [trailer] }),
    db.add('trailers', { number: 'Sold 2', trucker: 1, 'in-service': true, tractor }),
  ];

  await visit(`${EQUIPMENT}/trailers/1`);
  await screen.findByRole('link', { name: 'Sold 1' });
  await visit(`${EQUIPMENT}/tractors/1`);
  await screen.findByRole('link', { name: /Sold 2/ });

  for (const row of sold) row.remove();
  for (const list of ['Tractors', 'Trailers']) {
    await visit(`${EQUIPMENT}/${list.toLowerCase()}`);
    expect(await screen.findByRole('list', { name: list })).not.toHaveTextContent('Sold');
  }
});
