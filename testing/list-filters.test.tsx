import { expect, test } from 'vitest';
import { startApp } from './start-app';

const B = '/browse/branches/1';

const LISTS = [
  `${B}/time-cards?businessUnit=1&customer=1&trucker=1`,
  `${B}/customers/1/tenders?status=accepted&with-flexible-shifts=true`,
  `${B}/truckers/1/tenders?job-name-or-number=1&job-site=1&material-site=1&material-type=1&trailer-classification=1&with-flexible-shifts=true`,
  `${B}/customers/1/shifts?with-job-production-plan=true`,
  `${B}/material-suppliers/1/material-transactions?has-shift=true&has-mix-design=true`,
  '/about/shift-feedback-reasons?kind=driver&default-rating=1',
];

test('the server takes every filter that these lists offer', async () => {
  const { demo, visit, networkIdle } = await startApp({ at: '/browse' });

  for (const address of LISTS) {
    await visit(address);
    await networkIdle();
  }
  expect(demo.requests.filter(({ status }) => status === 400).map(({ address }) => address)).toEqual([]);
});
