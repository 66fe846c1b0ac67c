import { Flash } from '@platform/flash/flash';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, onTestFinished, test, vi } from 'vitest';
import { InspectionResultFlash } from './inspection-result-flash';

test('waits for the verdict through a bad connection, and then asks once more for a rejection that is on its way', async () => {
  const { demo, show, networkIdle } = await startPiece();
  const path = '/v1/material-transaction-inspections';
  const requests = () => demo.requests.filter(({ address }) => address.includes(path)).length;
  const inspection = demo.db.get('material-transaction-inspections', 1);
  const ticket = inspection.one('material-transaction');
  const data = { materialTransactionId: ticket?.id ?? '' };

  vi.useFakeTimers({ shouldAdvanceTime: true });
  onTestFinished(() => void vi.useRealTimers());
  demo.faults.add({ path, status: 500, times: 1 });

  show(<InspectionResultFlash flash={new Flash(1, { data, sticky: true }, () => {})} />);
  await networkIdle();
  expect(screen.getByText('Waiting for the result…')).toBeVisible();

  await vi.advanceTimersByTimeAsync(5000);
  await screen.findByText('All tons accepted.');

  demo.db.add('material-transaction-inspection-rejections', {
    'material-transaction-inspection': inspection,
    'unit-of-measure': 2,
    quantity: 4,
  });
  await vi.advanceTimersByTimeAsync(5000);
  await screen.findByText(/4\.00 rejected/);

  await vi.advanceTimersByTimeAsync(10_000);
  expect(requests()).toBe(3);
});
