import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { UserFeedbackList } from './user-feedback-list';

test('a driver does not see feedback that was taken back, although another page had loaded it', async () => {
  const { demo, store, show } = await startPiece();
  const [takenBack, standing] = demo.db
    .all('shift-feedbacks')
    .filter((feedback) => feedback.one('tender-job-schedule-shift.seller-operations-contact')?.id === '5');
  takenBack?.set({ note: 'The wrong driver' });
  standing?.set({ note: 'Well done' });
  await store.find('shift-feedback', takenBack?.id ?? '', { include: 'tender-job-schedule-shift' });
  takenBack?.remove();

  show(<UserFeedbackList userId="5" />);
  await screen.findByText('Well done');
  expect(screen.queryByText('The wrong driver')).toBeNull();
});
