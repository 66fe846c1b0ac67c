import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test("a time card is credited by its trailer's multiplier, even one of 0, else by the default", async () => {
  const { store } = await startServices();
  const certification = store.create('developer-trucker-certification', { defaultMultiplier: 0.6 });
  for (const [trailerId, multiplier] of [
    ['1', 1.5],
    ['2', 0],
  ] as const) {
    store.create('developer-trucker-certification-multiplier', {
      developerTruckerCertification: certification,
      trailerId,
      multiplier,
    });
  }

  expect(
    ['1', '2', '3', null].map((trailerId) => certification.creditFor({ costAmount: 1000, trailerId })),
  ).toEqual([1500, 0, 600, 600]);
});
