import { expect, test } from 'vitest';
import { type PageOption, searchPages } from './page-option';

test('the page of exactly that name comes first', () => {
  const pages = ['Driver Days Report', 'Driver Days', 'Plants'].map((title): PageOption => ({
    id: title,
    title,
    group: 'Reports',
    isHidden: false,
    icon: 'table',
    link: {},
  }));

  expect(searchPages(pages, 'driver days ').map(({ title }) => title)).toEqual([
    'Driver Days',
    'Driver Days Report',
  ]);
});
