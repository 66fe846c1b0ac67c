import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a request starts now, or at the check-in or the planned start if the driver prefers it', async () => {
  const { user, demo, visit, clock } = await startApp({ as: 'driver', at: '/browse' });
  const { db } = demo;
  const shift = db.get('incident-requests', 1).one('tender-job-schedule-shift');
  const planned = shift?.text('start-at') ?? '';
  const checkedInAt = db.calendar.minutesAfter(25, planned);
  for (const event of shift?.many('service-events') ?? []) event.remove();
  db.add('service-events', {
    'tender-job-schedule-shift': shift,
    kind: 'ready_to_work',
    'occurred-at': checkedInAt,
  });

  async function request(description: string, start?: RegExp) {
    await user.click(await screen.findByRole('button', { name: 'Request Incident' }));
    await user.type(await screen.findByRole('textbox', { name: /What happened/ }), description);
    if (start) await user.click(screen.getByRole('button', { name: start }));
    await user.click(screen.getByRole('button', { name: 'Send' }));
    await expect.poll(() => db.where('incident-requests', { description })).toHaveLength(1);

    return Date.parse(db.where('incident-requests', { description })[0]?.text('start-at') ?? '');
  }

  await visit(
    `/browse/branches/1/truckers/${shift?.one('accepted-trucker')?.id}/shifts/${shift?.id}/incidents`,
  );
  expect(clock.now().getTime() - (await request('Flat tire'))).toBeLessThan(2 * 60_000);
  expect(await request('No loader', /^Check-In/)).toBe(Date.parse(checkedInAt));
  expect(await request('Gate was locked', /^Scheduled Start/)).toBe(Date.parse(planned));

  // The server refuses the description. The driver's text must then become a comment.
  const countBefore = db.all('incident-requests').length;
  demo.faults.add({ method: 'POST', path: '/v1/incident-requests', status: 400, times: 1 });
  await user.click(await screen.findByRole('button', { name: 'Request Incident' }));
  await user.type(await screen.findByRole('textbox', { name: /What happened/ }), 'Scale was down');
  await user.click(screen.getByRole('button', { name: 'Send' }));

  await expect.poll(() => db.where('comments', { body: 'Scale was down' })).toHaveLength(1);
  expect(db.where('comments', { body: 'Scale was down' })[0]?.one('commentable')).toBe(
    db.all('incident-requests').at(-1),
  );
  expect(db.all('incident-requests')).toHaveLength(countBefore + 1);
  expect(db.all('incident-requests').at(-1)?.text('description')).toBe('');
});

test.each([
  ['20:00', '23:30', '1', '01:00', 1],
  ['07:00', '19:00', '1', '13:00', 0],
])(
  'at work from %s, a request from %s that is corrected to "%s" starts at %s',
  async (start, at, typed, meant, daysOn) => {
    const { user, demo, visit } = await startApp({ as: 'driver', at: '/browse' });
    const { calendar } = demo.db;
    const { shift } = addWorkingShift(demo.db, calendar.at(-1, start));
    const request = demo.db.add('incident-requests', {
      'tender-job-schedule-shift': shift,
      'start-at': calendar.at(-1, at),
      description: 'Flat tire',
      status: 'submitted',
      'created-by': 5,
    });

    await visit(`/browse/branches/1/truckers/1/shifts/${shift.id}/incidents`);
    await user.click(await screen.findByText('Flat tire'));
    const time = await screen.findByRole('textbox', { name: 'Start: time' });
    await user.clear(time);
    await user.type(time, `${typed}{Enter}`);
    await expect
      .poll(() => Date.parse(request.text('start-at')))
      .toBe(Date.parse(calendar.at(-1 + daysOn, meant)));
  },
);

test('a request that was sent shows although the others could not be loaded', async () => {
  const { user, demo, visit } = await startApp({ as: 'driver', at: '/browse' });
  const shift = demo.db.get('incident-requests', 1).one('tender-job-schedule-shift');
  demo.faults.add({ method: 'GET', path: '/v1/incident-requests', status: 500 });
  await visit(
    `/browse/branches/1/truckers/${shift?.one('accepted-trucker')?.id}/shifts/${shift?.id}/incidents`,
  );

  await user.click(await screen.findByRole('button', { name: 'Request Incident' }));
  await user.type(await screen.findByRole('textbox', { name: /What happened/ }), 'Flat tire');
  await user.click(screen.getByRole('button', { name: 'Send' }));
  await within(await screen.findByRole('list', { name: 'Your requests' })).findByText('Flat tire');
});
