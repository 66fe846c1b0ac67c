import { expect, test } from 'vitest';
import { placeAfterMove } from './place-after-move';

test.each<[string, string, number, string, number | undefined]>([
  ['an unchanged list', 'c', -1, 'abcd', 1],
  ['one that has grown', 'c', -1, 'axbcd', 2],
  ['one in which the two have been parted', 'b', 1, 'bxacd', 3],
  ['one in which it stands there already', 'c', -1, 'cabd', undefined],
  ['one that has lost the other', 'c', -1, 'axcd', 1],
  ['one that it has left', 'c', -1, 'abd', undefined],
  ['an end', 'a', -1, 'abcd', undefined],
])('%s', (_, item, steps, now, place) => {
  expect(placeAfterMove(item, steps, { shown: 'abcd'.split(''), now: now.split('') })).toBe(place);
});
