import { expect, test } from 'vitest';
import { LANE, levelBelow } from './lane-levels';

test('each deeper table keeps every choice above it', () => {
  const lanes = { attributes: LANE, filters: { broker: '1' }, contexts: [] };
  const lane = { origin_id: 4, origin_name: 'Plant', destination_id: 9, destination_name: 'Elm Street' };

  const days = levelBelow(lanes, lane, 'date');
  const customers = levelBelow(days, { date: '2030-05-01' }, 'customer');

  expect(customers).toEqual({
    attributes: ['customer'],
    filters: { broker: '1', origin: 4, destination: 9, date: '2030-05-01' },
    contexts: ['Plant to Elm Street', '2030-05-01'],
  });
});
