import { slugify } from '@spare/text/casing';
import { searchByAttribute, searchWithSpaces } from '@spare/text/search';
import { commonWordPrefix, stripPunctuation, underscoreToSpace } from '@spare/text/words';
import { expect, test } from 'vitest';
import { camelize, classify, dasherize, humanize, titleize, underscore } from './casing';
import { closestName, levenshteinDistance } from './edit-distance';
import { allInitials, initials } from './initials';
import { countOf, pluralize } from './pluralize';
import { containsText, fuzzySearch } from './search';

test.each([
  [dasherize, 'jobSite_id', 'job-site-id'],
  [underscore, 'jobSite-id', 'job_site_id'],
  [camelize, 'job-site_id', 'jobSiteId'],
  [classify, 'material-supplier', 'MaterialSupplier'],
  [humanize, 'JOB_SITE-name', 'Job site name'],
  [titleize, 'on-site/OFF site', 'On-Site/Off Site'],
  [slugify, 'Main  Yard ', 'main-yard-'],
  [underscoreToSpace, 'ready_for_work', 'ready for_work'],
  [stripPunctuation, '#12-4', '12-4'],
  [initials, 'north main yard', 'NY'],
  [initials, 'north', 'N'],
  [initials, '  ', ''],
  [allInitials, 'Ana de  Soto', 'AdS'],
])('%o turns "%s" into "%s"', (transform, text, result) => {
  expect(transform(text)).toBe(result);
});

test.each([
  { texts: ['Main Street North', null, 'Main street South'], prefix: 'Main Street ' },
  { texts: ['Asphalt', 'Aspen'], prefix: '' },
  { texts: ['Job 12'], prefix: 'Job' },
  { texts: [], prefix: '' },
])('$texts begin with $prefix', ({ texts, prefix }) => {
  expect(commonWordPrefix(texts)).toBe(prefix);
});

test('measures edits', () => {
  expect([levenshteinDistance('flaw', 'lawn'), levenshteinDistance('kitten', 'sitting')]).toEqual([2, 3]);
  expect([levenshteinDistance('', 'ab'), levenshteinDistance('ab', '')]).toEqual([2, 2]);
  expect(closestName('truker', ['broker', 'trucker', 'trukers'])).toBe('trucker');
});

test('searches differ in how they treat words and a blank text', () => {
  const quarry = { name: 'North Quarry', city: 'Joliet' };
  const sites = [quarry, { name: 'North Plant', city: null }];

  expect(searchByAttribute(sites, 'th qu', 'name')).toEqual([quarry]);
  expect(searchByAttribute(sites, '', 'name')).toEqual([]);
  expect(searchWithSpaces(sites, 'quarry  NORTH', 'name')).toEqual([quarry]);
  expect(searchWithSpaces(sites, '', 'name')).toEqual(sites);
  expect(fuzzySearch(sites, 'north joliet')).toEqual([quarry]);
  expect(fuzzySearch(sites, 'north joliet', ['name'])).toEqual([]);
});

test('counts things in words', () => {
  const words = ['cost index', 'delivery', 'day', 'cy', 'status', 'Person', 'paid', 'tons'];

  expect(words.map(pluralize)).toEqual([
    'cost indexes',
    'deliveries',
    'days',
    'cys',
    'statuses',
    'People',
    'paid',
    'tons',
  ]);
  expect([1, 0, 1250.5].map((count) => countOf(count, 'ton'))).toEqual(['1 ton', '0 tons', '1,250.5 tons']);
});

test('finds names and sizes whichever quotes they were typed with', () => {
  expect(containsText('O’Hare Trucking', "o'hare")).toBe(true);
  expect(containsText('3/4" Stone', '3/4”')).toBe(true);
});
