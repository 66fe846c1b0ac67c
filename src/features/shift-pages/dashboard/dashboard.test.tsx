import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { formatDay } from '@lib/dates/format-in-zone';
import { range } from '@lib/lists/range';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { UpcomingShifts } from './sections';

const MINUTES_PER_DAY = 60 * 24;

test("a trucker's upcoming shifts are the next ten, today's first", async () => {
  const { show, demo } = await startPiece();
  const { calendar } = demo.db;
  // The latest are added first, and there are more of them than the list shows.
  for (const days of range(0, 11).toReversed())
    addWorkingShift(demo.db, calendar.minutesAfter(1 + days * MINUTES_PER_DAY));

  show(<UpcomingShifts truckerId="1" />);

  const rows = await screen.findAllByRole('listitem');
  expect(rows).toHaveLength(10);
  expect(rows[0]).toHaveTextContent(formatDay(calendar.today, 'ddd, MMM D'));
});
