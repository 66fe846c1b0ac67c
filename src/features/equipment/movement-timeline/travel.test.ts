import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { getCostFromPickupRequirements, getTravelHoursFromPickupRequirements } from './travel';

/** A trip that takes one machine out and back. Each way is a move of its own. */
async function tripWithRides(completedAt: readonly (string | null)[]) {
  const { store } = await startServices();
  const plan = store.create('job-production-plan');
  const trip = store.create('equipment-movement-trip', { jobProductionPlan: plan });
  const equipment = store.create('equipment');

  const stops = completedAt.map((time, sequenceIndex) =>
    store.create('equipment-movement-stop', {
      trip,
      sequenceIndex,
      stopCompletion: time
        ? store.create('equipment-movement-stop-completion', { completedAt: new Date(`2031-05-14T${time}Z`) })
        : null,
    }),
  );
  const pickups = stops.slice(0, -1).map((stop, index) => {
    const requirement = store.create('equipment-movement-requirement', { equipment });
    const tie = (kind: 'origin' | 'destination', at = stop) =>
      store.create('equipment-movement-stop-requirement', { kind, requirement, stop: at });

    const pickup = tie('origin');
    tie('destination', stops[index + 1]);
    return pickup;
  });

  return { store, plan, pickups };
}

test.each([
  [['08:00', '10:30'], 2.5],
  [['08:00', null], 0],
  [['08:00', '10:30', '11:00'], 3],
])('a machine at its stops at %j was under way for %f hours', async (times, hours) => {
  expect(getTravelHoursFromPickupRequirements((await tripWithRides(times)).pickups)).toBe(hours);
});

test("each ride bears an even share of the first time card's cost", async () => {
  const { store, plan, pickups } = await tripWithRides(['08:00', '10:30', '11:00']);
  expect(getCostFromPickupRequirements(pickups, [plan])).toBe(0);

  Object.defineProperty(plan, 'timeCards', { value: [{ costAmount: 500 }, { costAmount: 90 }] });
  expect(getCostFromPickupRequirements(pickups.slice(0, 1), [plan])).toBe(250);
  expect(getCostFromPickupRequirements(pickups, [store.create('job-production-plan')])).toBe(0);
});
