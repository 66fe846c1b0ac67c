import { PLAN_SHOW_QUERY } from '@features/plans/frame/plan-show-query';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import type { ServicesOptions } from '@testing/start-services';
import { expect, test } from 'vitest';
import { PavingRate } from './paving-rate';
import { ticksOf } from './plan-time-axis';
import { TruckBalance } from './truck-balance';

async function startBalance(options?: ServicesOptions) {
  const piece = await startPiece(options);
  const row = piece.demo.db
    .all('job-production-plans')
    .find(
      (each) => each.many('job-production-plan-segments').length > 0 && each.number('tons-per-cycle') > 0,
    );
  const plan = await piece.store.find('job-production-plan', row?.id ?? '', PLAN_SHOW_QUERY);
  piece.show(<TruckBalance plan={plan} />);

  const count = async () =>
    Number((await screen.findByText('Best Truck Count')).nextElementSibling?.textContent);
  const driving = () => screen.getAllByLabelText<HTMLInputElement>(/^Driving/)[0] as HTMLInputElement;
  const writes = () => piece.demo.requests.filter(({ method }) => method === 'PATCH');

  return { ...piece, row, plan, count, driving, writes };
}

test('longer driving takes more trucks, and the plan keeps its own until it is saved', async () => {
  const { plan, count, driving, writes } = await startBalance();
  const before = await count();
  const minutes = plan.drivingMinutesPerCycle;

  fireEvent.change(driving(), { target: { value: '240' } });
  await waitFor(async () => expect(await count()).toBeGreaterThan(before));
  expect(plan.drivingMinutesPerCycle).toBe(minutes);
  expect(writes()).toEqual([]);

  fireEvent.change(driving(), { target: { value: '-5' } });
  fireEvent.click(screen.getByText('Save to Plan'));
  expect(writes()).toEqual([]);
  expect(document.body.textContent).not.toMatch(/NaN|Infinity/);
});

test('saving does not wait for the typing to pause, and an emptied field stays empty', async () => {
  const { row, driving, writes } = await startBalance();
  await screen.findByText('Best Truck Count');

  fireEvent.change(driving(), { target: { value: '95' } });
  fireEvent.click(screen.getByText('Save to Plan'));
  await waitFor(() => expect(row?.get('driving-minutes-per-cycle')).toBe(95));

  fireEvent.change(driving(), { target: { value: '' } });
  fireEvent.click(screen.getByText('Save to Plan'));
  await waitFor(() => expect(writes()).toHaveLength(2));
  await waitFor(() => expect(row?.get('driving-minutes-per-cycle')).toBeNull());
});

test("an emptied field of a segment shows the plan's value behind it, which is not saved as its own", async () => {
  const { plan, writes } = await startBalance();
  const [cycle] = await screen.findAllByText(/^Cycle of /);
  fireEvent.click(cycle as HTMLElement);
  const load = screen.getAllByLabelText<HTMLInputElement>(/^Load/)[1] as HTMLInputElement;

  fireEvent.change(load, { target: { value: '15' } });
  fireEvent.change(load, { target: { value: '' } });
  expect([load.value, load.placeholder]).toEqual(['', String(plan.tonsPerCycle)]);

  fireEvent.change(load, { target: { value: String(plan.tonsPerCycle) } });
  fireEvent.click(screen.getAllByText('Save to Segment')[0] as HTMLElement);
  await waitFor(() => expect(writes()).toHaveLength(1));
  expect(plan.jobProductionPlanSegmentsSorted[0]?.tonsPerCycle).toBeNull();
});

test('a search through thousands of trucks gives way to the next value', async () => {
  const { count } = await startBalance();
  const before = await count();
  const load = screen.getAllByLabelText<HTMLInputElement>(/^Load/)[0] as HTMLInputElement;
  const usual = load.value;
  const results = () => screen.getByText('Best Truck Count').closest('[aria-busy]');

  fireEvent.change(load, { target: { value: '0.0001' } });
  await screen.findByText(/went past 50 trucks/);
  expect(results()?.getAttribute('aria-busy')).toBe('true');

  fireEvent.change(load, { target: { value: usual } });
  await waitFor(() => expect(results()?.getAttribute('aria-busy')).toBe('false'));
  expect(await count()).toBe(before);
});

test('without costs or minutes no count is the best, and the panel says what to enter', async () => {
  const { plan, row, count } = await startBalance();
  expect(await count()).toBeGreaterThan(2);

  row?.set({ 'cost-per-crew-hour': null, 'driving-minutes-per-cycle': null });
  await act(() => plan.reload());
  await screen.findByText(/enter the driving minutes and the cost of a crew hour/);
  expect(screen.queryByText('Best Truck Count')).toBeNull();
});

test('somebody who sees no costs reads that a manager has to enter them', async () => {
  await startBalance({
    as: 'customer',
    prepare: ({ db }) => {
      for (const plan of db.all('job-production-plans')) plan.set({ 'cost-per-crew-hour': null });
    },
  });

  await screen.findByText(/a manager has to enter the cost of a crew hour/);
  expect(screen.queryByLabelText('Crew hour')).toBeNull();
});

test('if there is no route to estimate the driving from, the user reads so', async () => {
  await startBalance({
    prepare: ({ db }) => {
      for (const site of db.all('job-sites'))
        site.set({ 'address-latitude': null, 'address-longitude': null });
    },
  });
  const [cycle] = await screen.findAllByText(/^Cycle of /);
  fireEvent.click(cycle as HTMLElement);
  fireEvent.click(screen.getAllByText('Estimate Driving')[0] as HTMLElement);

  await screen.findByText('No route was found.');
});

test('each boundary of the day has one tick, up to a segment of unknown length', () => {
  const at = (time: string) => new Date(`2030-05-15T${time}:00Z`);
  const span = (startTime: Date | null, endTime: Date | null) => ({ startTime, endTime, isProductive: true });

  expect(ticksOf([span(at('07:00'), at('08:00')), span(at('08:00'), null), span(null, null)])).toEqual([
    at('07:00'),
    at('08:00'),
  ]);
});

test('the paving rate waits for three sizes above 0, and names the one that is not', async () => {
  const { show } = await startPiece();
  show(<PavingRate density={145} />);
  const enter = (label: string, value: string) =>
    fireEvent.change(screen.getByLabelText(label), { target: { value } });

  enter('Depth', '2');
  enter('Width', '12');
  expect(screen.queryByText(/must be/)).toBeNull();
  enter('Speed', '0');
  screen.getByText('This field must be greater than 0');
  expect(screen.queryByText(/tonnes an hour/)).toBeNull();

  enter('Speed', '30');
  screen.getByText('237 tonnes an hour');
});
