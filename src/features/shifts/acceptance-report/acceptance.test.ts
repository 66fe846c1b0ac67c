import { expect, test } from 'vitest';
import { acceptanceByTrucker } from './acceptance';

const tender = (truckerId: string, status: string, shifts: number) => ({
  truckerId,
  status,
  seller: null,
  tenderJobScheduleShifts: Array.from({ length: shifts }),
});

test('cancelled tenders count as accepted, and truckers come in the order of their numbers', () => {
  const rows = acceptanceByTrucker([
    tender('10', 'cancelled', 0),
    tender('9', 'accepted', 1),
    tender('9', 'cancelled', 2),
    tender('9', 'rejected', 6),
    tender('9', 'offered', 1),
  ]);

  expect(rows).toMatchObject([
    { truckerId: '9', acceptancePercentage: 50, cancelledPercentage: 25, acceptancePercentageByShifts: 30 },
    { truckerId: '10', acceptancePercentage: 100, acceptancePercentageByShifts: 0 },
  ]);
});
