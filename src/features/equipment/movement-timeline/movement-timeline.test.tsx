import { addMove, addTrip, stopsOf } from '@demo/domains/equipment-moves/add-trip';
import { addPlan } from '@demo/domains/plans/add-plan';
import { instantAt } from '@lib/dates/time-of-day';
import { screen, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { MovementTimeline } from './movement-timeline';

const LAST_DAY = 40;

test('a move that leaves on the last day counts although it arrives on the next', async () => {
  const { demo, show, user } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const { calendar } = db;
  const at = (day: number, time: string) => instantAt(calendar.day(day), time, calendar.zone).toISOString();
  const moveBefore = (day: number, departure: string) => {
    const need = db.add('equipment-requirements', {
      'job-production-plan': addPlan(db.get('job-sites', 1), {
        'start-on': calendar.day(day),
        status: 'approved',
      }),
      'resource-classification': 4,
      resource: 'Equipment|5',
    });
    return addMove(need, departure);
  };
  const overnight = addTrip([moveBefore(LAST_DAY + 1, at(LAST_DAY, '23:00'))]);
  addTrip([moveBefore(LAST_DAY + 2, at(LAST_DAY + 1, '01:00'))]);
  for (const [index, stop] of stopsOf(overnight).entries())
    db.add('equipment-movement-stop-completions', {
      stop,
      'completed-at': index === 0 ? at(LAST_DAY, '23:15') : at(LAST_DAY + 1, '01:45'),
    });

  show(
    <MovementTimeline
      of={{ equipment: '5' }}
      startDate={calendar.day(LAST_DAY - 2)}
      endDate={calendar.day(LAST_DAY)}
    />,
  );
  const figure = (label: string) => within(screen.getByText(label).parentElement as HTMLElement);

  const stops = await screen.findByRole('list', { name: 'Stops' });
  expect(within(stops).getAllByRole('listitem')).toHaveLength(2);
  expect(figure('Moves').getByText('1')).toBeInTheDocument();
  expect(figure('Travel time').getByText('2.5h')).toBeInTheDocument();

  await user.click(screen.getByRole('switch', { name: 'Hide Financials' }));
  expect(screen.queryByText('Cost')).toBeNull();
});

test('costs that cannot be loaded are not shown as nothing', async () => {
  const { demo, show, user } = await startPiece({ as: 'planner' });
  const { calendar } = demo.db;
  demo.faults.add({ path: '/v1/job-production-plans', status: 500, times: 1 });
  show(<MovementTimeline of={{ broker: '1' }} startDate={calendar.day(-3)} endDate={calendar.day(0)} />);

  expect(await screen.findByText('The costs could not be loaded')).toBeInTheDocument();
  expect(screen.queryByText(/\$/)).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Try again' }));
  expect((await screen.findAllByText(/\$[1-9]/)).length).toBeGreaterThan(0);
});

test('days that cannot be loaded do not pass for days without moves', async () => {
  const { demo, show, user } = await startPiece({ as: 'planner' });
  const { calendar } = demo.db;
  const timelineOf = (first: number, last: number) => (
    <MovementTimeline of={{ broker: '1' }} startDate={calendar.day(first)} endDate={calendar.day(last)} />
  );
  const { rerender } = show(timelineOf(-3, 0));
  await screen.findByText('Moves');

  demo.faults.add({ path: '/v1/equipment-movement-requirements', status: 500, times: 1 });
  rerender(timelineOf(-63, -60));
  const retry = await screen.findByRole('button', { name: 'Try again' });
  expect(screen.queryByText('Nothing was moved on these days')).toBeNull();

  await user.click(retry);
  await screen.findByText('Nothing was moved on these days');
});

test('certain moves are shown by their ids, whenever they are', async () => {
  const { demo, show } = await startPiece({ as: 'planner' });
  const [first, second] = demo.db.all('equipment-movement-requirements');
  show(<MovementTimeline of={{ ids: [first?.id ?? '', second?.id ?? ''] }} />);

  const moves = await screen.findByText('Moves');
  expect(within(moves.parentElement as HTMLElement).getByText('2')).toBeInTheDocument();
});

test('a move that a colleague has deleted is not counted, also if its trip had been loaded', async () => {
  const { demo, show, store } = await startPiece({ as: 'planner' });
  const { calendar } = demo.db;
  const [move] = demo.db
    .all('equipment-movement-stop-requirements')
    .flatMap((row) => row.many('requirement'));
  const trip = move?.one('stop-requirements.stop.trip');
  await store.find('equipment-movement-trip', trip?.id ?? '', {
    include: 'stops.stop-requirements.requirement',
  });
  for (const row of demo.db.all('equipment-movement-requirements')) row.remove();

  show(<MovementTimeline of={{ broker: '1' }} startDate={calendar.day(-60)} endDate={calendar.day(60)} />);
  await screen.findByText('Nothing was moved on these days');
});
