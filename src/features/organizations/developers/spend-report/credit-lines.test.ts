import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { creditLines } from './credit-lines';

const FOLDER = 'developer-trucker-certification-classifications.spend-report';

test('a time card is credited once, by a certification of its trucker that covers its day', async () => {
  const { store } = await startServices();

  const certifications = [
    { startOn: '2026-03-01', endOn: '2026-03-31', defaultMultiplier: 0.5 },
    { startOn: '2026-03-31', endOn: null, defaultMultiplier: 1 },
  ].map((values) => store.create('developer-trucker-certification', { truckerId: '1', ...values }));

  const timeCards = [
    ['1', '2026-02-28'],
    ['1', '2026-03-01'],
    ['1', '2026-03-31'],
    ['1', '2026-04-01'],
    ['2', '2026-03-15'],
  ].map(([truckerId, startDate]) =>
    store.create(`${FOLDER}.time-card`, {
      truckerId,
      costAmount: 800,
      jobScheduleShift: store.create(`${FOLDER}.job-schedule-shift`, { startDate }),
    }),
  );

  expect(
    creditLines(timeCards, certifications).map(({ date, creditAmount }) => [date, creditAmount]),
  ).toEqual([
    ['2026-03-01', 400],
    ['2026-03-31', 400],
    ['2026-04-01', 800],
  ]);
});
