import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { RelatedContents } from './related-contents';

test('nothing counts as found while a text that has only now arrived is looked up', async () => {
  const { demo, show } = await startPiece();
  const { rerender } = show(<RelatedContents kind="release-note" query="" />);
  await screen.findByText('No release notes found.');

  const release = demo.faults.hold({ path: '/v1/release-notes' });
  rerender(<RelatedContents kind="release-note" query="pyramid of cheese" />);
  expect(screen.queryByText('No release notes found.')).toBeNull();

  release();
  await screen.findByText('No release notes found.');
});

test('a newsletter that is scheduled for tomorrow is not among the related ones yet', async () => {
  const { show } = await startPiece({
    prepare({ db }) {
      const text = { body: 'Pyramid of cheese', 'is-published': true, organization: 'Broker|1' };
      db.add('newsletters', { ...text, summary: 'Out today', 'published-on': db.calendar.today });
      db.add('newsletters', { ...text, summary: 'Out tomorrow', 'published-on': db.calendar.day(1) });
    },
  });
  show(<RelatedContents kind="newsletter" query="pyramid of cheese" minimumSimilarity={0.1} />);

  await screen.findByText('Out today');
  expect(screen.queryByText('Out tomorrow')).toBeNull();
});
