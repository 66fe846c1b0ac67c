import { scriptedStore } from '@testing/scripted-store';
import { expect, test } from 'vitest';
import { OrganizationLogo } from './organization-logo';

test('a logo that is shown twice is asked for once', async () => {
  const { store, requests, nextRequest } = scriptedStore();
  store.push({ data: { type: 'books', id: '1' } });
  const owner = store.peek('book', '1');
  const logo = owner && new OrganizationLogo(owner);

  expect([logo?.svg, logo?.svg]).toEqual([undefined, undefined]);

  const request = await nextRequest();
  expect(request.line).toBe('GET https://server.test/v1/books/1?meta[book]=logo_svg');
  await request.respond({ data: { type: 'books', id: '1', meta: { logo_svg: '<svg/>' } } });

  expect(logo?.svg).toBe('<svg/>');
  expect(requests).toEqual([]);
});
