import { act } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { SheetRejection } from './sheet-rejection';

test.each([
  ['rejected', 'Rejected by Paula OkaforLunch is missing', 1],
  ['editing', 'Unsubmitted by Paula OkaforLunch is missing', 1],
  ['submitted', '', 0],
])('a time sheet with the status %s says "%s", and costs %i requests', async (status, text, requestCount) => {
  const { show, store, demo, networkIdle } = await startPiece();
  const sheet = demo.db.get('time-sheets', 1).set({ status });
  demo.db.add('time-sheet-status-changes', {
    'time-sheet': sheet,
    status,
    comment: 'Lunch is missing',
    'changed-at': demo.db.calendar.now,
    'changed-by': 2,
  });
  const timeSheet = await store.find('time-sheet', sheet.id);
  const countBefore = demo.requests.length;

  const { container } = show(<SheetRejection timeSheet={timeSheet} />);
  await act(networkIdle);

  expect(container.textContent).toBe(text);
  expect(demo.requests.length - countBefore).toBe(requestCount);
});
