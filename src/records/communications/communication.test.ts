import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test.each([
  ['Email', { mail_html: JSON.stringify('<a href="x">Hi</a>') }, '<a href="x">Hi</a>', false],
  ['Email', { mail_html: '<p>Plain</p>', error_code: ' ' }, '<p>Plain</p>', false],
  ['Email', null, '', false],
  ['TextMessage', { mail_html: '"Hi"', error_code: 30003 }, '', true],
] as const)('%s with %j', async (messageType, details, mailHtml, hasErrors) => {
  const { store } = await startServices();

  expect(store.create('communication', { messageType, details })).toMatchObject({ mailHtml, hasErrors });
});
