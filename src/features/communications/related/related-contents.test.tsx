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
