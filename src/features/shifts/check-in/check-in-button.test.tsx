import { BrowserGeolocation } from '@platform/geolocation/browser-geolocation';
import { screen, waitFor, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { CheckInButton } from './check-in-button';

test('a driver who leaves while the phone is being located is checked in all the same', async () => {
  const { app, demo, show, user } = await startPiece({ as: 'driver' });
  const browser = app.use(BrowserGeolocation);
  vi.spyOn(browser, 'isAvailable', 'get').mockReturnValue(true);
  vi.spyOn(browser, 'isSecure', 'get').mockReturnValue(true);
  vi.spyOn(browser, 'permissionState').mockResolvedValue('granted');
  vi.spyOn(browser, 'getCurrent').mockReturnValue(new Promise(() => {}));
  const { db } = demo;
  const shift = db.add('tender-job-schedule-shifts', {});
  const afterSave = vi.fn<() => void>();

  const { unmount } = show(
    <CheckInButton
      shift={{ id: shift.id, startAt: new Date(db.calendar.now), timeZoneId: 'America/Chicago' }}
      afterSave={afterSave}
    />,
  );
  await user.click(screen.getByRole('button', { name: 'Check In' }));
  await user.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Check In' }));
  await screen.findByText('finding current location');
  unmount();

  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());
  expect(shift.many('service-events').map((event) => event.text('kind'))).toEqual(['ready_to_work']);
});
