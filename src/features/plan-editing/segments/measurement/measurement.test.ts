import { spawn } from '@core/tasks/spawn';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, it } from 'vitest';
import { SegmentForm } from '../segment-form';
import { measuredProduction } from './measured-production';
import { MeasurementForm } from './measurement-form';

const MAT = {
  widthInches: 144,
  depthInches: 2,
  lengthFeet: 3000,
  passCount: 2,
  densityLbsPerCubicFoot: 140,
  speedFeetPerMinute: 15,
  speedFeetPerMinutePossible: 20,
};

it.each([
  [{}, { massTons: 840, volumeCubicYards: 444.44, durationMinutes: 420, rateTonsPerHour: 120 }],
  [{ passCount: 1 }, { massTons: 420, durationMinutes: 200, rateTonsPerHour: 126 }],
  [{ speedFeetPerMinute: 0 }, { massTons: 840, durationMinutes: null, rateTonsPerHour: null }],
  [{ depthInches: -2 }, { massTons: null, durationMinutes: 420, rateTonsPerHour: null }],
])('a mat with %j and 20 minutes between passes gives %j', (change, expected) => {
  expect(measuredProduction({ ...MAT, ...change }, 20)).toMatchObject(expected);
});

it('is saved after its segment, once, and can be read back and removed', async () => {
  const {
    app,
    plan,
    segments: [segment],
    demo,
  } = await startWithPlan();
  const form = new SegmentForm(app, { plan, segment });
  const open = () =>
    new MeasurementForm(app, { measurement: form.productionMeasurement, defaultLbsPerCubicFoot: 145 });
  const save = () => spawn(plan, () => form.save());
  const row = demo.db.get('job-production-plan-segments', segment?.id ?? '');

  form.setProductionMeasurement(Object.assign(open(), MAT, { resetBetweenPassesMinutes: 20 }).measurement);
  demo.faults.add({ path: '/v1/production-measurements', status: 422, times: 1 });
  await expect(save()).rejects.toBeDefined();
  await save();
  await save();

  expect(
    ['quantity', 'quantity-per-hour', 'planned-unproductive-minutes-per-hour'].map((key) => row.number(key)),
  ).toEqual([840, 120, 17]);
  expect(demo.db.where('production-measurements', { 'job-production-plan-segment': row })).toHaveLength(1);
  expect(open()).toMatchObject({ width: 12, resetBetweenPassesMinutes: 20 });

  form.setProductionMeasurement(null);
  await save();
  expect(row.one('production-measurement')).toBeUndefined();
});

it('is dropped when its new segment is made a pause after all', async () => {
  const { app, plan, demo } = await startWithPlan();
  const form = new SegmentForm(app, { plan });
  const measuring = new MeasurementForm(app, { measurement: null, defaultLbsPerCubicFoot: 145 });

  form.setProductionMeasurement(Object.assign(measuring, MAT).measurement);
  await form.setProductivityTask.perform(false);
  form.nonProductionMinutes = 15;
  await spawn(plan, () => form.save());

  expect(demo.requests.filter(({ address }) => address.startsWith('/v1/production-measurements'))).toEqual(
    [],
  );
});
