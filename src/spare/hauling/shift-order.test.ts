import { DistanceCalculator } from '@data/directions/distance-calculator';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { generateSortingPermutations, minimizeDistanceAndSortShifts } from './shift-order';

const siteAt = (latitude: number) => ({ addressLatitude: String(latitude), addressLongitude: '-87.8' });

test('orders shifts so that each starts near the end of the one before', async () => {
  const calculator = (await startServices()).app.use(DistanceCalculator);
  const haul = (start: number, end: number) => ({
    startSite: { ...siteAt(start), modelName: 'job-site' },
    jobSite: siteAt(start),
    materialSites: [siteAt(end)],
  });
  const [first, second, third] = [haul(41.1, 41.2), haul(41.21, 41.5), haul(41.51, 41.9)];

  expect(await minimizeDistanceAndSortShifts(calculator, [third, first, second])).toEqual([
    first,
    second,
    third,
  ]);
  expect(generateSortingPermutations(['a', 'b', 'c']).map((order) => order.join(''))).toEqual(
    'abc acb bac bca cab cba'.split(' '),
  );
});
