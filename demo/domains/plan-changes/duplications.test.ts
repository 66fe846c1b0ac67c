import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test("a copy's machines are run by its own crew, and are not brought there by the original's lowboy", async () => {
  const { store, demo } = await startServices();
  const machine = demo.db
    .all('equipment-requirements')
    .find((row) => row.one('inbound-movement-requirement') && row.one('labor-requirement'));
  const move = machine?.one('inbound-movement-requirement');

  const copy = await store
    .create('job-production-plan-duplication', {
      jobProductionPlanTemplateId: machine?.one('job-production-plan')?.id,
      startOn: demo.db.calendar.day(40),
    })
    .save({ include: 'derived-job-production-plan' });
  const plan = demo.db.get('job-production-plans', copy.derivedJobProductionPlanId ?? '');

  expect(machine?.one('inbound-movement-requirement')).toBe(move);
  expect(plan.many('equipment-requirements.labor-requirement.job-production-plan')).toContain(plan);
  expect(plan.many('equipment-requirements.inbound-movement-requirement')).toEqual([]);
});
