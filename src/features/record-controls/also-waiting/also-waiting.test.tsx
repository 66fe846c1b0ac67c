import { PLATFORM_ZONE } from '@lib/dates/zone';
import { range } from '@lib/lists/range';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { AlsoWaiting } from './also-waiting';

test('of a year’s rows that wait, the latest hundred are shown first, and colleagues may have dealt with them', async () => {
  const { app, demo, show, user } = await startPiece();
  const { db } = demo;
  for (const row of db.all('questions')) row.remove();
  for (const days of range(1, 365)) db.add('questions', { 'created-at': db.calendar.at(-days, '12:00') });

  const onShow = vi.fn<(day: string) => void>();
  show(
    <AlsoWaiting
      noun="question"
      of={['questions', 'created-at']}
      filter={{ 'is-triaged': false }}
      firstDay={db.calendar.today}
      zone={PLATFORM_ZONE}
      onShow={onShow}
    />,
  );

  await screen.findByText('At least 100 questions wait, too.');
  await user.click(screen.getByRole('button', { name: 'Show' }));
  expect(onShow).toHaveBeenCalledWith(db.calendar.day(-100));

  for (const row of db.all('questions').slice(2)) row.set({ 'is-triaged': true });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText('2 questions wait, too.');
});
