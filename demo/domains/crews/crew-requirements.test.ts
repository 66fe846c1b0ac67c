import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { addPlan } from '../plans/add-plan';
import { contactsOf } from '../plans/jobs';

async function planInMay() {
  const { store, demo } = await startServices();
  const plan = addPlan(demo.db.get('job-sites', 1), {
    'start-on': '2031-05-14',
    'explicit-job-site-start-time': '07:30',
    'default-crew-requirement-start-at-offset-minutes': -30,
  });
  const values = { jobProductionPlanId: plan.id, resourceClassificationId: '1', resourceId: '1' };

  return { store, plan, values };
}

test('a requirement follows its plan until it has times of its own', async () => {
  const { store, plan, values } = await planInMay();

  // The work starts at 6:30 at the plant and takes seven and a half hours.
  const requirement = await store
    .create('labor-requirement', values)
    .save({ include: 'resource-classification' });
  expect(requirement.timingEffective).toBe('7:00 AM - 2:00 PM CDT (05/14)');
  expect(requirement.isForeman).toBe(true);
  expect(requirement.isAssigned).toBe(true);

  requirement.startAt = new Date('2031-05-15T03:00Z');
  requirement.endAt = new Date('2031-05-15T11:00Z');
  await requirement.save();
  expect(requirement.timingEffective).toBe('10:00 PM 05/14 - 6:00 AM CDT 05/15');

  const filter = { start_on_effective_min: '2031-05-14', start_on_effective_max: '2031-05-14', customer: 1 };
  expect([...(await store.query('crew-requirement', { filter, include: 'resource' }))]).toEqual([
    requirement,
  ]);
  expect(plan.many('assigned-laborers').map(({ id }) => id)).toEqual(['1']);
});

test("the foreman who joins a crew is among the plan's contacts until they leave it, and among those of its copy", async () => {
  const { store, plan, values } = await planInMay();
  const laborer = plan.db.all('laborers').find((each) => each.one('user') !== plan.one('zombie-job.foreman'));

  const requirement = store.create('labor-requirement', { ...values, resourceId: laborer?.id });
  await requirement.save();
  expect(contactsOf(plan).at(-1)?.name).toBe(laborer?.one('user')?.text('name'));

  const copy = store.create('job-production-plan-duplication', {
    jobProductionPlanTemplateId: plan.id,
    startOn: '2031-05-20',
    skipLaborRequirementsResource: false,
  });
  await copy.save({ include: 'derived-job-production-plan' });
  const copiedPlan = plan.db.get('job-production-plans', copy.derivedJobProductionPlanId ?? '');
  expect(contactsOf(copiedPlan).at(-1)?.name).toBe(laborer?.one('user')?.text('name'));

  requirement.resourceId = null;
  await requirement.save();
  expect(contactsOf(plan).map((contact) => contact.contact_type)).not.toContain('Foreman');
});

test('a laborer is booked twice at one time only on request', async () => {
  const { store, values } = await planInMay();
  await store.create('labor-requirement', values).save();

  const second = store.create('labor-requirement', values);
  await expect(second.save()).rejects.toThrow();
  expect(second.isNew).toBe(true);

  second.isValidatingOverlapping = false;
  await second.save();
  expect(second.isNew).toBe(false);
});
