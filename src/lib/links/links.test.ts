import { expect, test } from 'vitest';
import { idFromUrl } from './id-from-url';
import { completeHref, isExternalHref, safeHref } from './safe-href';

test.each([
  'javascript:alert(1)',
  ' JaVa\tScript:alert(1)',
  '\u0001javascript:alert(1)',
  'javascript://%0Aalert(1)',
  'data:text/html,x',
  'vbscript:x',
])('refuses %j', (address) => {
  expect(safeHref(address)).toBeUndefined();
  expect(completeHref(address)).toBeUndefined();
});

test.each([
  ['example.com/a?b=c:d', '//example.com/a?b=c:d'],
  ['example.com:8080/a', '//example.com:8080/a'],
  ['//example.com', '//example.com'],
  ['HTTPS://example.com', 'HTTPS://example.com'],
  ['mailto:ann@example.com', 'mailto:ann@example.com'],
  ['tel:5550100', 'tel:5550100'],
  ['#/browse', '#/browse'],
])('completes %s to %s', (typed, href) => {
  expect(completeHref(typed)).toBe(href);
});

test.each([
  ['#/hey-brivo?content=Who+am+I%3F', '#/hey-brivo?content=Who+am+I%3F&isDraft=true'],
  [
    'https://app.test/#//hey-\tbrivo/?content=Hi&isDraft=false',
    'https://app.test/#/hey-brivo?content=Hi&isDraft=true',
  ],
  ['#/to/u/abc', '#/to/u/abc?isDraft=true'],
  ['#/%23%2Fhey-brivo%3Fcontent%3DHi', undefined],
  ['/%23/hey-brivo?content=Hi', undefined],
  ['https://app.test/%23/hey-brivo?content=Hi', undefined],
  ['https://app.test/%23hey-brivo?content=Hi', undefined],
  ['https://app.test/%23to/u/abc', undefined],
  ['https://app.test/%23%2Fhey-brivo%3Fcontent%3DHi', undefined],
  ['#/browse?q=/hey-brivo', '#/browse?q=/hey-brivo'],
  ['https://files.test/a/%234711%20ticket.pdf', 'https://files.test/a/%234711%20ticket.pdf'],
  ['https://files.test/%234711%20ticket.pdf', 'https://files.test/%234711%20ticket.pdf'],
  ['https://files.test/%23%20to%20do.pdf', 'https://files.test/%23%20to%20do.pdf'],
])('the link %j asks the assistant nothing by itself', (address, href) => {
  expect(safeHref(address)).toBe(href);
});

test('an address is outside when the browser would leave for it, however it is spelt', () => {
  const outside = ['/\t/h.test/', '/\n\\h.test', '\u0001//h.test', 'ht\ttps://h.test', 'https:h.test'];
  const others = ['#/plans', '/files/1', 'plans//1', 'mailto:ann@example.com'];

  expect([...outside, ...others].filter(isExternalHref)).toEqual(outside);
});

test.each([
  ['42', 42],
  ['https://app.test/#/plans/7', 7],
  ['https://app.test/#/board?planId=9', 9],
  ['https://app.test/#/nowhere', null],
  ['https://app.test/plans/7', null],
  ['seven', null],
])('reads the id in %s', (text, id) => {
  const routes = new Map([
    ['/plans/7', { params: { plan_id: '7' }, query: {} }],
    ['/board?planId=9', { params: {}, query: { planId: '9' } }],
  ]);

  expect(idFromUrl(text, 'plan', (path) => routes.get(path))).toBe(id);
});
