import { spawn } from '@core/tasks/spawn';
import { segmentsOf } from '@demo/domains/plans/segments';
import { flashTexts } from '@testing/flash-texts';
import { startWithPlan } from '@testing/start-with-plan';
import { FormController } from '@ui/forms/form-controller';
import { Confirm } from '@ui/overlays/confirm';
import { assert, describe, expect, it } from 'vitest';
import { netProductiveCycleTime, percentileOf } from './haul/planned-cycle';
import { SegmentForm } from './segment-form';
import { SegmentList } from './segment-list';

describe('the segment form', () => {
  it('asks for a rate when a pause is made productive', async () => {
    const { app, plan, materials } = await startWithPlan();
    const form = new SegmentForm(app, { plan, isPause: true });
    form.setUp();

    await form.setProductivityTask.perform(true);
    form.setMaterial(materials[0]);
    expect(form.validations.messages).toEqual(['This field is required.']);

    form.quantityPerHour = 120;
    expect(form.validations.isValid).toBe(true);
  });

  it('refuses a pause of no minutes', async () => {
    const { app, plan } = await startWithPlan();
    const form = new SegmentForm(app, { plan, isPause: true });
    form.setUp();

    form.nonProductionMinutes = 0;
    expect(form.validations.messages).toEqual([
      'Segment is neither productive nor has non-production minutes',
    ]);

    form.nonProductionMinutes = 15;
    expect(form.validations.isValid).toBe(true);
  });

  it('sets a material’s cost code on selecting, and clears it only on deselecting', async () => {
    const { app, plan, materials } = await startWithPlan();
    for (const material of materials) material.defaultCostCodeId = '3';
    const form = new SegmentForm(app, { plan });

    form.setMaterial(materials[0]);
    form.setMaterial(materials[1]);
    expect(form.costCodeId).toBe('3');

    for (const material of materials.slice(0, 1)) material.defaultCostCodeId = null;
    form.setMaterial(materials[0]);
    expect(form.costCodeId).toBe('3');

    form.setMaterial(materials[1]);
    form.setMaterial(null);
    expect(form.costCodeId).toBeNull();
  });

  it('leaves nothing behind when the save is refused', async () => {
    const { app, plan, segments, demo } = await startWithPlan();
    const [segment] = segments;
    assert(segment);
    const { quantity } = segment;
    demo.faults.add({ path: '/v1/job-production-plan-segments', status: 422 });

    for (const form of [new SegmentForm(app, { plan }), new SegmentForm(app, { plan, segment })]) {
      form.quantity = 7;
      await expect(spawn(plan, () => form.save())).rejects.toBeDefined();
      expect(form.quantity).toBe(7);
    }

    expect(segment.quantity).toBe(quantity);
    expect(plan.jobProductionPlanSegments).toHaveLength(segments.length);
  });

  it('moves to another location and frees the former one, unless the new one is refused', async () => {
    const { app, plan, segments, demo, row } = await startWithPlan();
    const locations = ['North', 'South'].map((name) =>
      demo.db.add('job-production-plan-locations', { name, 'job-production-plan': row }),
    );
    const form = new SegmentForm(app, { plan, segment: segments[0] });

    for (const { id } of locations) {
      form.selectedGoogleRoute = [{ overview_polyline: 'from the former one' }, null];
      form.setLocationId(id);
      await spawn(plan, () => form.save());
    }

    const held = () => locations.map((location) => location.one('segment')?.id);
    expect(held()).toEqual([undefined, segments[0]?.id]);
    expect(segments[0]?.selectedGoogleRoute).toBeNull();

    const [first] = locations;
    const path = `/v1/job-production-plan-locations/${first?.id ?? ''}`;
    demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'Closed', times: 1 });
    form.setLocationId(first?.id ?? null);
    await expect(spawn(plan, () => form.save())).rejects.toThrow('Closed');
    expect(held()).toEqual([undefined, segments[0]?.id]);

    await spawn(plan, () => form.save());
    expect(held()).toEqual([segments[0]?.id, undefined]);
    expect(segments[0]?.jobProductionPlanLocationId).toBe(first?.id);
  });

  it('stays at the location that a colleague has given the segment meanwhile', async () => {
    const { app, plan, segments, demo, row } = await startWithPlan();
    const form = new SegmentForm(app, { plan, segment: segments[0] });
    const location = demo.db.add('job-production-plan-locations', {
      name: 'North',
      'job-production-plan': row,
      segment: segments[0]?.id,
    });

    form.description = 'Shoulder';
    await spawn(plan, () => form.save());

    expect(location.one('segment')?.id).toBe(segments[0]?.id);
  });
});

it('says that trucks still start at the plant when its material is now loaded at the job site', async () => {
  const { app, plan, segments, demo, row } = await startWithPlan();
  const [plant, jobSite] = [row.one('start-site'), row.one('job-site')];
  const [asphalt, millings] = [
    segments[0]?.materialTypeId,
    demo.db.add('material-types', { name: 'Millings', 'start-site-type': 'JobSite' }).id,
  ];
  const form = new SegmentForm(app, { plan, segment: segments[0] });
  const haul = (materialTypeId?: string | null) => {
    form.materialTypeId = materialTypeId;
    return spawn(plan, () => form.save());
  };

  await haul(millings);
  await haul(asphalt);
  expect(flashTexts(app)).toEqual([]);

  demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'start-site': plant });
  await haul(millings);
  expect(flashTexts(app)).toEqual([
    `The plan starts at ${jobSite?.text('name')} now. Still starting at ${plant?.text('name')}: 1 shift.`,
  ]);
});

it('moves to its location although the form is left while the segment is being saved', async () => {
  const { app, plan, segments, demo, row } = await startWithPlan();
  const location = demo.db.add('job-production-plan-locations', {
    name: 'North',
    'job-production-plan': row,
  });
  const form = new SegmentForm(app, { plan, segment: segments[0] });
  form.setLocationId(location.id);
  const release = demo.faults.hold({ method: 'PATCH', path: '/v1/job-production-plan-segments' });

  const page = new FormController(app, { model: form });
  page.submit();
  await expect.poll(() => demo.requests.at(-1)?.method).toBe('PATCH');
  page.destroy();
  form.destroy();
  release();

  await expect.poll(() => location.one('segment')?.id).toBe(segments[0]?.id);
});

it('moves by two places after two quick clicks', async () => {
  const { app, plan, row } = await startWithPlan();
  const ids = () => segmentsOf(row).map(({ id }) => id);
  const [first, second, third, ...others] = ids();
  const list = new SegmentList(app, { plan });
  await list.source.reload();
  const segment = list.segments[2];
  assert(segment);

  await Promise.all([list.moveTask.perform(segment, -1), list.moveTask.perform(segment, -1)]);
  expect(ids()).toEqual([third, first, second, ...others]);
});

it.each(['moved', 'deleted'])(
  'says that trucks still start at the former plant when the first segment is %s',
  async (how) => {
    const { app, plan, demo, row } = await startWithPlan();
    const plant = row.one('start-site');
    for (const segment of segmentsOf(row).slice(1))
      segment.set({ 'material-site': demo.db.add('material-sites', { name: 'North Plant' }) });
    demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'start-site': plant });
    const list = new SegmentList(app, { plan });
    await list.source.reload();
    const [first] = list.segments;
    assert(first);

    const changing = how === 'moved' ? list.moveTask.perform(first, 1) : list.deleteTask.perform(first);
    app.use(Confirm).current?.answer(true);
    await changing;
    expect(flashTexts(app)).toEqual([
      `The plan starts at North Plant now. Still starting at ${plant?.text('name')}: 1 shift.`,
    ]);
  },
);

it('gives all segments one cost code, and stays open when that is refused', async () => {
  const { app, plan, demo, row } = await startWithPlan();
  const list = new SegmentList(app, { plan });
  list.isBulkChanging = true;
  list.selectedCostCodeId = '2';
  list.selection.tick(list.segments);

  demo.faults.add({ method: 'PATCH', path: '/v1/job-production-plan-segments', status: 422, times: 1 });
  await list.confirmCostCodeChangeTask.perform();
  expect(list.isBulkChanging).toBe(true);

  await list.confirmCostCodeChangeTask.perform();
  expect(list.isBulkChanging).toBe(false);
  expect(new Set(row.many('job-production-plan-segments').map((each) => each.one('cost-code')?.id))).toEqual(
    new Set(['2']),
  );
});

it('places the planned cycle among the observed ones', () => {
  const segment = {
    quantity: 600,
    productionMinutes: 300,
    plannedUnproductiveMinutesPerHour: 12,
    drivingMinutesPerCycle: 45.7,
  };
  const plan = { parallelProductionCount: 2, tonsPerCycle: 20, materialSiteMinutesPerCycle: 10 };

  expect(netProductiveCycleTime(segment, plan)).toBeCloseTo(88.75);
  expect(netProductiveCycleTime(segment, { ...plan, tonsPerCycle: 0 })).toBeNull();
  expect([88.75, 62.5, null].map((minutes) => percentileOf(minutes, [40, 55, 70, 85, 100]))).toEqual([
    40,
    20,
    null,
  ]);
});
