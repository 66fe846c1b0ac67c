import { settled } from '@testing/platform-app';
import { scriptedStore } from '@testing/scripted-store';
import { autorun } from 'mobx';
import { expect, onTestFinished, test } from 'vitest';
import { fetchMetaAttribute } from './fetch-meta-attribute';

test('a missing value is requested once, and shows when it arrives', async () => {
  const { store, requests, nextRequest } = scriptedStore();
  const note = { type: 'margin-notes', id: '1' };
  const notes = store.push({ data: { ...note, meta: { can_delete: null } } }, 'margin-note');
  const keys = ['can_delete', 'word_count', 'never_sent'];

  let shown: unknown[] = [];
  onTestFinished(
    autorun(
      () =>
        (shown = notes.flatMap((each) =>
          keys.map((key) => fetchMetaAttribute(each, key, { include: 'author' })),
        )),
    ),
  );

  const request = await nextRequest();
  expect(request.line).toBe(
    'GET https://server.test/v1/margin-notes/1?meta[margin_note]=can_delete,word_count,never_sent&include=author',
  );

  await request.respond({ data: { ...note, meta: { word_count: 7 } } });
  await settled();
  expect([shown, requests]).toEqual([[null, 7, undefined], []]);
});
