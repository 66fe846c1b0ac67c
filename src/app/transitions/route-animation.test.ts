import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';
import { expect, test } from 'vitest';
import { routeAnimation } from './route-animation';

test.each([
  [CUSTOMER, `${BRANCH}.index`, true, 'toRight', 'fadeToTop'],
  [CUSTOMER, BRANCH, false, 'fade', 'fadeToTop'],
  [`${BRANCH}.invoice-batches.index`, CUSTOMER, true, 'toLeft', 'fadeToDown'],
  ['browse.truckers', 'browse.branches.index', true, 'toLeft', 'fadeToDown'],
  ['browse.branches.index', 'browse.truckers', true, 'fade', 'fadeToDown'],
  [undefined, 'now.index', true, 'fadeToTop', 'fade'],
  [undefined, CUSTOMER, true, undefined, undefined],
])('from %s to %s (narrow: %s) the page plays %s and the header %s', (from, to, isNarrow, page, header) => {
  const animation = routeAnimation(from, to, isNarrow);

  expect([animation?.page.new[0], animation?.header?.new[0]]).toEqual([page, header]);
});
