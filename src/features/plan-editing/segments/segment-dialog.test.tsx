import { screen } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, it, vi } from 'vitest';
import { SegmentDialog } from './segment-dialog';
import { SegmentsCard } from './segments-card';

it('stays open and unsaved when the cost code that Save was waiting for is refused', async () => {
  const { plan, segments, demo, show, user } = await startWithPlan();
  const onClose = vi.fn<() => void>();
  const link = { method: 'POST', path: '/v1/job-production-plan-cost-codes' };
  const release = demo.faults.hold(link);
  demo.faults.add({ ...link, status: 422, detail: 'Closed' });
  show(<SegmentDialog plan={plan} segment={segments[0]} onClose={onClose} />);

  await pickOption(user, /Cost code/i, '900: Trucking');
  await user.click(screen.getByRole('button', { name: 'Update' }));
  release();

  expect((await screen.findAllByText(/Closed/)).length).toBeGreaterThan(0);
  await screen.findByRole('button', { name: 'Update' });
  expect(onClose).not.toHaveBeenCalled();
  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toEqual([]);
});

it("does not ask for a material while the plan's materials cannot be loaded", async () => {
  const { store, demo, show, user } = await startPiece();
  const plan = await store.find('job-production-plan', '1');
  demo.faults.add({ path: '/v1/job-production-plan-material-types', status: 422, detail: 'Busy', times: 1 });
  show(<SegmentDialog plan={plan} onClose={vi.fn()} />);

  await screen.findByText(/Could not load the choices: Busy/);
  await user.click(screen.getByRole('combobox', { name: 'Material' }));
  expect(await screen.findByRole('option', { name: /Binder/ })).toBeTruthy();
});

it('says that the driving minutes are the same as for the former plant', async () => {
  const { plan, materials, segments, row, demo, show, user } = await startWithPlan();
  const [segment] = segments;
  demo.db.get('job-production-plan-segments', segment?.id ?? '').set({ 'driving-minutes-per-cycle': 47 });
  await segment?.reload();
  demo.db.add('job-production-plan-material-types', {
    'job-production-plan': row,
    'material-type': materials[0]?.materialTypeId,
    'material-site': '2',
  });
  show(<SegmentDialog plan={plan} segment={segment} onClose={vi.fn()} />);
  const warning = () => screen.queryByText('The same as for the former site.');
  const minutes = await screen.findByRole('textbox', { name: /^Driving, both ways/ });
  expect(warning()).toBeNull();

  await pickOption(user, 'Material', /Elgin Asphalt Plant/);
  expect(minutes).toHaveValue('47');
  expect(warning()).not.toBeNull();

  await user.clear(minutes);
  await user.type(minutes, '62');
  expect(warning()).toBeNull();
});

it('shows the times of segments only once the plan has a start time', async () => {
  const { plan, row, show, user } = await startWithPlan();
  show(<SegmentsCard plan={plan} />);
  await screen.findByText('6:30 AM to 10:30 AM CDT');

  row.set({ 'start-time': null });
  await plan.reload();

  await screen.findAllByText(/4h, 0min/);
  await user.click(screen.getByRole('button', { name: 'Add Pause' }));
  await screen.findByRole('dialog');
  expect(screen.queryByText(/ [AP]M /)).toBeNull();
});
