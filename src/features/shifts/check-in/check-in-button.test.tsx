import { ShownFailureReporter } from '@app/start-up/shown-failure-reporter';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { BrowserGeolocation } from '@platform/geolocation/browser-geolocation';
import type { Coordinates } from '@platform/maps/geometry';
import { act, screen, waitFor, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import type { ServicesOptions } from '@testing/start-services';
import { CHICAGO } from '@testing/zones';
import { PageForms } from '@ui/forms/page-forms';
import { expect, onTestFinished, test, vi } from 'vitest';
import { CheckInButton } from './check-in-button';

interface CheckIn extends Pick<ServicesOptions, 'provide'> {
  as: 'driver' | 'planner' | 'admin';
  /** The user as whom an administrator acts. */
  actingAs?: string;
  locate: Promise<Coordinates>;
  hasCheckedIn?: boolean;
  /** Whether the office has given the shift to another driver since the page was loaded. */
  isReplaced?: boolean;
  /** What the server answers when the shift is read. */
  refusal?: number;
}

async function openCheckIn({
  as,
  actingAs = '',
  locate,
  hasCheckedIn,
  isReplaced,
  refusal,
  provide,
}: CheckIn) {
  const piece = await startPiece({
    as,
    provide,
    prepare: ({ db }) => db.get('users', 1).set({ '_acting-as': actingAs }),
  });
  const browser = piece.app.use(BrowserGeolocation);
  vi.spyOn(browser, 'isAvailable', 'get').mockReturnValue(true);
  vi.spyOn(browser, 'isSecure', 'get').mockReturnValue(true);
  vi.spyOn(browser, 'permissionState').mockResolvedValue('granted');
  const getCurrent = vi.spyOn(browser, 'getCurrent').mockReturnValue(locate);

  const { db } = piece.demo;
  const row = db.add('tender-job-schedule-shifts', { 'seller-operations-contact': isReplaced ? 6 : 5 });
  const afterSave = vi.fn<() => void>();
  const shift = {
    id: row.id,
    startAt: new Date(db.calendar.now),
    timeZoneId: CHICAGO,
    sellerOperationsContactId: '5',
    jobProductionPlan: { id: '1', jobName: 'Elm Street', jobNumber: '26-102' },
  };

  if (hasCheckedIn) db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': row });

  const path = `/v1/tender-job-schedule-shifts/${row.id}`;
  if (refusal) piece.demo.faults.add({ method: 'GET', path, status: refusal });

  const { unmount } = piece.show(<CheckInButton shift={shift} afterSave={afterSave} />);
  await piece.user.click(screen.getByRole('button', { name: 'Check In' }));
  const dialog = within(await screen.findByRole('dialog'));
  // The dialog names the job, because a page may show several shifts of one driver.
  expect(dialog.getByText(/ready to work on Elm Street/)).toBeVisible();
  await piece.user.click(dialog.getByRole('button', { name: 'Check In' }));

  return { ...piece, row, afterSave, unmount, getCurrent };
}

const never = new Promise<never>(() => {});

test('a driver who leaves while the phone is being located is checked in all the same', async () => {
  const { row, afterSave, unmount } = await openCheckIn({ as: 'driver', locate: never });
  await screen.findByText('finding current location');
  unmount();

  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());
  expect(row.many('service-events').map((event) => event.text('kind'))).toEqual(['ready_to_work']);
});

test('a driver who is on the way to another page once the phone is located is told by name of a refusal', async () => {
  let find: (position: Coordinates) => void = () => {};
  const { app, demo } = await openCheckIn({
    as: 'driver',
    locate: new Promise((resolve) => (find = resolve)),
    provide: (each) => each.provide(FailureReporter, () => new ShownFailureReporter(each)),
  });
  await screen.findByText('finding current location');
  vi.spyOn(app.use(PageForms), 'isBeingLeft').mockReturnValue(true);
  demo.faults.add({ method: 'POST', path: '/v1/service-events', status: 422 });
  find({ latitude: 41, longitude: -88 });

  expect(await screen.findByText(/^Not saved:/)).toBeVisible();
});

test('a question of the browser that nobody answers holds up the check-in for half a minute, and has no limit before', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { afterSave, getCurrent } = await openCheckIn({ as: 'driver', locate: never });
  await screen.findByText('finding current location');
  expect(getCurrent).toHaveBeenCalledWith(undefined);
  expect(afterSave).not.toHaveBeenCalled();

  await act(() => vi.advanceTimersByTimeAsync(30_000));

  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());
});

test.each([{ as: 'planner' }, { as: 'admin', actingAs: '5' }] as const)(
  'the office that checks a driver in does not record where the office is: %j',
  async (who) => {
    const { row, afterSave, getCurrent } = await openCheckIn({ ...who, locate: never });

    await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());
    expect(getCurrent).not.toHaveBeenCalled();
    expect(row.many('service-events')).toHaveLength(1);
  },
);

test.each([
  ['driver', /You are no longer the driver of this shift/],
  ['planner', /The driver of this shift has changed meanwhile/],
] as const)(
  'a %s does not check in the next driver for one who was replaced meanwhile',
  async (as, reason) => {
    const { row } = await openCheckIn({ as, locate: never, isReplaced: true });

    await screen.findByText(reason);
    expect(row.many('service-events')).toEqual([]);
  },
);

test('the office does not check in a driver who has done so meanwhile', async () => {
  const { row, afterSave } = await openCheckIn({ as: 'planner', locate: never, hasCheckedIn: true });

  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());
  expect(row.many('service-events')).toHaveLength(1);
});

test.each([
  ['planner', 403],
  ['planner', 500],
  ['driver', 500],
] as const)('a %s can check in if the shift cannot be read (%i)', async (as, refusal) => {
  const { row, afterSave } = await openCheckIn({
    as,
    locate: Promise.resolve({ latitude: 41, longitude: -88 }),
    refusal,
  });

  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());
  expect(row.many('service-events')).toHaveLength(1);
});
