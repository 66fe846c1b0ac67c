import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

const PICK_UP_AT = new Date('2031-05-14T12:00Z');
const DROP_AT = new Date('2031-05-14T14:00Z');

async function tripFor(jobNumbers: readonly (string | null)[]) {
  const { store } = await startServices();
  const trip = store.create('equipment-movement-trip');
  const stopAt = (name: string, sequenceIndex: number) =>
    store.create('equipment-movement-stop', {
      trip,
      sequenceIndex,
      location: store.create('equipment-movement-requirement-location', { name }),
    });
  const [job, yard] = [stopAt('Elm Street', 1), stopAt('Main Yard', 0)];

  for (const [index, jobNumber] of jobNumbers.entries()) {
    const requirement = store.create('equipment-movement-requirement', {
      equipment: store.create('equipment', { externalEquipmentId: `PV-${index + 1}` }),
      originAtMin: PICK_UP_AT,
      destinationAtMax: DROP_AT,
      inboundRequirement: jobNumber
        ? store.create('equipment-requirement', {
            jobProductionPlan: store.create('job-production-plan', { jobNumber }),
          })
        : null,
    });

    store.create('equipment-movement-stop-requirement', { requirement, stop: yard, kind: 'origin' });
    store.create('equipment-movement-stop-requirement', { requirement, stop: job, kind: 'destination' });
  }

  return { trip, yard, job };
}

test('a trip is named and timed by what it picks up and drops', async () => {
  const { trip, yard, job } = await tripFor(['J1', 'J1']);

  expect(trip.computedTitle).toBe('PV-1, PV-2 from Main Yard to Elm Street');
  expect([yard.isPickOnly, yard.isDropOnly, job.isDropOnly]).toEqual([true, false, true]);
  expect([trip.effectiveTripDate, job.latestRequirementAt]).toEqual([PICK_UP_AT, DROP_AT]);
  expect(trip.equipments).toHaveLength(2);
});

test.each([
  [['J1', 'J1'], 'J1'],
  [['J1', 'J2'], undefined],
  [['J1', null], undefined],
  [[], undefined],
])('a trip that delivers to %j has the job number %s', async (jobNumbers, expected) => {
  expect((await tripFor(jobNumbers)).trip.computedJobNumber).toBe(expected);
});

test('confirming a draft gives the trip its driver, unless the server refuses', async () => {
  const { store, demo } = await startServices();
  const shift = demo.db
    .all('tender-job-schedule-shifts')
    .find((row) => row.one('trailer') && !row.get('cancelled-at'));
  const [before, trailerId] = [shift?.one('seller-operations-contact')?.id, shift?.one('trailer')?.id];
  const plan = shift?.one('job-schedule-shift.job-production-plan');
  for (const other of plan?.many('tender-job-schedule-shifts') ?? []) if (other !== shift) other.remove();
  shift?.set({ 'seller-operations-contact-draft': 1 });

  const { id } = demo.db.add('equipment-movement-trips', { broker: 1, 'job-production-plan': plan });
  const trip = await store.find('equipment-movement-trip', id);
  await trip.reloadTripTask.perform();

  demo.faults.add({ method: 'PATCH', status: 422, times: 1 });
  await expect(trip.confirmDraftAssignmentTask.perform()).rejects.toThrow();
  expect(trip.driver?.id).toBe(before);

  await trip.confirmDraftAssignmentTask.perform();
  expect([trip.driver?.id, trip.trailer?.id]).toEqual(['1', trailerId]);
});
