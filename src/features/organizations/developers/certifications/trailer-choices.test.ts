import { expect, test } from 'vitest';
import { trailerChoices } from './trailer-choices';

test('only free trailers in service are offered, ordered by their numbers as text', () => {
  const trailers = ['9', '10', '2', '3'].map((number) => ({ id: number, number, inService: number !== '2' }));

  expect(trailerChoices(trailers, [{ trailerId: '3' }]).map(({ number }) => number)).toEqual(['10', '9']);
});
