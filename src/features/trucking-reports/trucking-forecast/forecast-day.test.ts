import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { forecastDay } from './forecast-day';

const shift = (time: string, trailerClassificationId: string | null = '1', startDate = '2024-05-14') => ({
  startDate,
  startAt: `${startDate}T${time}:00-05:00`,
  timeZoneId: CHICAGO,
  trailerClassificationId,
});

test('shifts count by their local start hour, whose bounds are included, and by trailer', () => {
  const shifts = [shift('14:30'), shift('00:10', null), shift('15:00'), shift('07:00', '1', '2024-05-15')];
  const day = forecastDay('2024-05-14', shifts, [
    { id: '1', name: 'Tri-Axle' },
    { id: null, name: 'Any' },
  ]);

  expect(day).toMatchObject({
    day: 1,
    night: 2,
    total: 3,
    counts: [
      { day: 1, night: 1, total: 2 },
      { day: 0, night: 1, total: 1 },
    ],
  });
});
