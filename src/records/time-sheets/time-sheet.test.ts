import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test("a driver day's sheet counts its minutes without the break, and has the driver's name", async () => {
  const { store } = await startServices();
  const day = await store.find('trucker-shift-set', '1', { include: 'driver' });
  const times = {
    startAt: new Date('2026-06-10T07:00Z'),
    endAt: new Date('2026-06-10T15:30Z'),
    breakMinutes: 30,
  };
  const sheet = await store.create('time-sheet', { subject: day, ...times }).save();
  sheet.productivePct = 0.5;

  expect(sheet.durationMinutes).toBe(480);
  expect(sheet.productiveMinutes).toBe(240);
  expect(day.timeSheet).toBe(sheet);
  expect(sheet.subjectName).toBe(day.driver?.name);
});
