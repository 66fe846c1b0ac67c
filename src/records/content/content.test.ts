import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

const configuration = { marketingUrl: 'https://site.test', pressReleaseLocation: 'Aurora, IL' };

test('a press release has a dateline in its own zone, with the place escaped', async () => {
  const { store, demo } = await startServices({ configuration });
  const release = store.create('press-release', {
    slug: 'news',
    body: '<b>Hi</b>',
    releasedAt: new Date('2024-12-13T02:00:00Z'),
  });
  expect(release.bodyWithPrefix).toBe('AURORA, IL, December 12, 2024 &mdash; <b>Hi</b>');
  expect(release.url).toBeUndefined();

  release.published = true;
  await release.save();
  expect(demo.db.get('press-releases', release.id).text('location-name')).toBe('Aurora, IL');
  expect(release.url).toBe('https://site.test/news/news');

  release.locationName = '<img src=x> & co';
  expect(release.bodyWithPrefix).toMatch(/^&#60;IMG SRC=X&#62; &#38; CO, December/);
});

test('a release note needs its day only once it is published', async () => {
  const { store } = await startServices();
  const note = store.create('release-note', { headline: 'Faster maps' });
  expect(note.validations.isValid).toBe(true);

  note.isPublished = true;
  expect(note.validations.messages).toEqual(['Released on must be present if published']);
});
