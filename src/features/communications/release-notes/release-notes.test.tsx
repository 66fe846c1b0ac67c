import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const NOTES = '/browse/admin/release-notes';

function startAt(path: string, as: 'admin' | 'planner' = 'admin') {
  return startApp({
    as,
    at: path,
    prepare({ db }) {
      db.add('release-notes', {
        id: 901,
        headline: 'Old words',
        description: 'Pavers report.',
        'suggested-headlines': ['Better words'],
        'glossary-term-suggestions': ['2. Load out'],
        'created-by': 2,
      });
    },
  });
}

const field = (name: string) => screen.findByRole('textbox', { name });

test('a taken headline is saved at once, and the open form keeps it with what is typed meanwhile', async () => {
  const { user, demo } = await startAt(`${NOTES}/901/edit`);
  const note = demo.db.get('release-notes', 901);

  await user.type(await field('Description'), ' Daily.');
  const release = demo.faults.hold({ method: 'PATCH', times: 1 });
  await user.click(await screen.findByRole('button', { name: 'Take "Better words"' }));
  await user.type(await field('Headline'), ' yet');
  release();
  await screen.findByText('Headline changed');
  expect([note.text('headline'), note.text('description')]).toEqual(['Better words', 'Pavers report.']);

  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByRole('heading', { name: 'Better words yet' });
  expect([note.text('headline'), note.text('description')]).toEqual([
    'Better words yet',
    'Pavers report. Daily.',
  ]);
});

test('a day that was typed just before saving is saved', async () => {
  const { user, demo } = await startAt(`${NOTES}/901/edit`);

  await user.click(await screen.findByRole('checkbox', { name: 'Published' }));
  await user.click(screen.getByRole('button', { name: 'Update' }));
  expect(await screen.findAllByText(/must be present if published/)).not.toEqual([]);

  await user.type(await field('Released on'), '2026-06-01{Enter}');
  await screen.findByRole('heading', { name: 'Old words' });
  expect(demo.db.get('release-notes', 901).text('released-on')).toBe('2026-06-01');
});

test('a refused publication goes out with no later save', async () => {
  const { user, demo, store } = await startAt(`${NOTES}/901/edit`);
  demo.faults.add({ method: 'PATCH', path: '/v1/release-notes', status: 422, detail: 'Not yet', times: 1 });

  await user.type(await field('Released on'), '2026-06-01');
  await user.click(screen.getByRole('checkbox', { name: 'Published' }));
  await user.click(screen.getByRole('button', { name: 'Update' }));
  expect(await screen.findByText('Not yet')).toBeVisible();
  expect(screen.getByRole('checkbox', { name: 'Published' })).toBeChecked();

  await store.peek('release-note', '901')?.save();
  expect(demo.db.get('release-notes', 901).flag('is-published')).toBe(false);
});

test('a suggested term becomes a glossary term', async () => {
  const { user, demo } = await startAt(`${NOTES}/901`);

  await user.click(await screen.findByRole('button', { name: 'Define Load out' }));
  await user.type(await field('Definition'), 'Filling trucks.{Control>}s{/Control}');

  await screen.findByText('Glossary term added');
  expect(demo.db.where('glossary-terms', { term: 'Load out' })).toHaveLength(1);
});

test('readers see the notes of today and before, the newest first', async () => {
  const { demo, router, visit } = await startAt('/browse/release-notes', 'planner');
  const { today } = demo.db.calendar;

  const list = await screen.findByRole('list', { name: 'Release notes' });
  const expected = demo.db
    .where('release-notes', { 'is-published': true })
    .filter((note) => note.text('released-on') <= today)
    .toSorted((a, b) => b.text('released-on').localeCompare(a.text('released-on')));
  expect(
    within(list)
      .getAllByRole('link')
      .map((link) => link.textContent),
  ).toEqual(expected.map((note) => note.text('headline')));

  await visit(`${NOTES}/901`);
  expect(router.current?.path).toBe('/browse/release-notes/901');
});

test('the writer of the most published notes leads the scoreboard', async () => {
  await startAt(`${NOTES}/scoreboard`);

  const rows = (await screen.findAllByRole('row')).map((row) => row.textContent);
  expect(rows).toEqual(['NameCount', 'Avery Lindqvist 🏆4', 'Paula Okafor2', 'Omar Whitlock1']);
});
