import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';

it("counts a lot's tons up to its last reading, and none without one", async () => {
  const { store } = await startServices();
  const at = (time: string) => new Date(`2026-06-10T${time}Z`);
  const lot = store.create('material-site-mix-lot', {
    startAt: at('06:00'),
    endAt: at('11:00'),
    tonsPerHourAvg: 200,
    acTonsPerHourAvg: 10,
  });
  expect(lot.tons).toBe(0);

  lot.readingAtMax = at('08:30');
  expect(lot.durationHours).toBe(2.5);
  expect(lot.tons).toBe(500);
  expect(lot.acTons).toBe(25);
});
