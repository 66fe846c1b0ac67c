import { expect, test } from 'vitest';
import { sharesAddUp, withCustomer, withEnteredShare } from './cost-shares';

const sharesOf = (...fractions: string[]) =>
  fractions.map((percentage, index) => ({ customer_id: String(index + 1), percentage }));

test.each([
  [['0.7', '0.2', '0.1'], true],
  [['0.3', '0.3', '0.3'], false],
  [['0.5', '0.50001'], false],
  [['1.5', '-0.5'], false],
  [[], false],
])('shares of %j add up: %s', (fractions, isWhole) => {
  expect(sharesAddUp(sharesOf(...fractions))).toBe(isWhole);
});

test('the second of two customers, or one who joins, gets the exact rest', () => {
  expect(withEnteredShare(sharesOf('0.5', '0.5'), '1', '70.9')).toEqual(sharesOf('0.7', '0.3'));
  expect(withCustomer(sharesOf('0.7', '0.2'), '3')).toEqual(sharesOf('0.7', '0.2', '0.1'));
});

test('other shares stay as they are among three customers, and all do when the entry is no number', () => {
  const thirds = sharesOf('0.3333333', '0.3333333', '0.3333334');

  expect(withEnteredShare(thirds, '1', '20')).toEqual(sharesOf('0.2', '0.3333333', '0.3333334'));
  expect(withEnteredShare(thirds, '1', 'half')).toEqual(thirds);
});
