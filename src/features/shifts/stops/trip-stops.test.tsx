import { PageRefresh } from '@data/polling/page-refresh';
import { NavigationApps } from '@platform/maps/navigation-apps';
import { SessionUser } from '@session/user/session-user';
import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { TripStopsCard } from './trip-stops';

test('a completed stop leaves the route, until its completion is deleted', async () => {
  const { app, demo, show, user } = await startPiece({ as: 'planner' });
  const openRoute = vi.spyOn(app.use(NavigationApps), 'openMultipleInMap').mockReturnValue();

  const trip = demo.db.add('equipment-movement-trips', { broker: 1 });
  const addStop = (index: number) =>
    demo.db.add('equipment-movement-stops', {
      trip,
      'sequence-index': index,
      location: demo.db.add('equipment-movement-requirement-locations', {
        name: `Yard ${index}`,
        latitude: `4${index}`,
        longitude: '-88',
        broker: 1,
      }),
    });
  const [, first] = [addStop(2), addStop(0), addStop(1)];

  const press = async (name: string, scope = document.body) =>
    user.click((await within(scope).findAllByRole('button', { name }))[0] as HTMLElement);
  async function route() {
    await press('Open Remaining Stops in Map');
    return openRoute.mock.lastCall?.[0];
  }

  show(<TripStopsCard tripId={trip.id} canComplete canReopen />);
  await screen.findAllByRole('button', { name: 'Complete Stop' });
  const byOffice = demo.db.add('equipment-movement-stop-completions', {
    stop: first,
    'completed-at': demo.db.calendar.now,
  });
  app.use(PageRefresh).trigger();
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Complete Stop' })).toHaveLength(2));
  byOffice.remove();
  app.use(PageRefresh).trigger();
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Complete Stop' })).toHaveLength(3));

  await press('Complete Stop');
  await press('Complete', await screen.findByRole('dialog'));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  expect(first?.one('stop-completion')?.text('completed-at')).toBeTruthy();
  expect(await route()).toEqual(['41,-88', '42,-88']);

  await press('Edit Note: No note');
  await user.type(screen.getByRole('textbox', { name: 'Note' }), 'Gate was locked');
  await press('Save');
  await screen.findByRole('button', { name: 'Edit Note: Gate was locked' });
  expect(first?.one('stop-completion')?.text('note')).toBe('Gate was locked');

  await press('More actions');
  await user.click(await screen.findByRole('menuitem', { name: 'Delete Completion' }));
  await press('Delete Completion', await screen.findByRole('alertdialog'));

  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Complete Stop' })).toHaveLength(3));
  expect(await route()).toEqual(['40,-88', '41,-88', '42,-88']);
});

test('a stop that the office and the driver complete at once has one completion, with both notes and the later time', async () => {
  const { demo, show, user } = await startPiece({ as: 'planner' });
  const trip = demo.db.add('equipment-movement-trips', { broker: 1 });
  const stop = demo.db.add('equipment-movement-stops', { trip });
  const press = async (name: string) => user.click(await screen.findByRole('button', { name }));
  const driversTime = new Date(Date.parse(demo.db.calendar.now) + 5 * 60_000).toISOString();

  show(<TripStopsCard tripId={trip.id} canComplete />);
  await press('Complete Stop');
  await user.type(await screen.findByRole('textbox', { name: 'Note' }), 'Left at the gate');
  demo.db.add('equipment-movement-stop-completions', {
    stop,
    'completed-at': driversTime,
    note: 'Driver called',
  });

  // The response is lost, but the completion is saved.
  demo.faults.add({ method: 'PATCH', drop: 'response', times: 1 });
  await press('Complete');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  const completions = demo.db
    .all('equipment-movement-stop-completions')
    .filter((row) => row.one('stop') === stop);
  expect(completions.map((row) => row.text('note'))).toEqual(['Driver called\nLeft at the gate']);
  expect(completions[0]?.text('completed-at')).toBe(driversTime);
});

test('a driver who is on the way is told when the office adds a stop, and not when it completes one', async () => {
  const { app, demo, show, networkIdle } = await startPiece({ as: 'driver' });
  const trip = demo.db.add('equipment-movement-trips', { broker: 1 });
  const addStop = (index: number) =>
    demo.db.add('equipment-movement-stops', { trip, 'sequence-index': index });
  const refresh = async () => {
    app.use(PageRefresh).trigger();
    await networkIdle();
  };
  const first = addStop(0);
  show(<TripStopsCard tripId={trip.id} canComplete driverId={app.use(SessionUser).userId} />);
  await screen.findByRole('button', { name: 'Complete Stop' });

  demo.db.add('equipment-movement-stop-completions', { stop: first, 'completed-at': demo.db.calendar.now });
  await refresh();
  expect(flashTexts(app)).toEqual([]);

  addStop(1);
  await refresh();
  expect(flashTexts(app)).toEqual([expect.stringContaining('The stops of your trip have changed.')]);
});
