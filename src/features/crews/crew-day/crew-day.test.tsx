import { useViewState } from '@core/views/use-view-state';
import type { Row } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { OwnAssignments } from '@features/driver-days/active-day/cards/own-assignments';
import { loadReadOnlyCrew, assignmentOf } from '@features/plans/roster/read-only-crew';
import { UserZone } from '@platform/time/date-time-formatter';
import { SessionUser } from '@session/user/session-user';
import { act, screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { ConfirmAssignment } from './confirm-assignment';
import { CrewRequirementsAlert } from './crew-requirements-alert';
import { EquipmentLocationForm } from './equipment-location-form';
import { EquipmentLocationReport } from './equipment-location-report';
import { TimeSheetSubmit } from './time-sheet-submit';

const DAY = '2031-05-12';

class InLosAngeles extends UserZone {
  override get timeZoneId() {
    return 'America/Los_Angeles';
  }
}

async function startWithCrews(options?: Parameters<typeof startPiece>[0]) {
  const started = await startPiece(options);
  const { db } = started.demo;

  const staff = (nickname: string, status: string) =>
    db.add('labor-requirements', {
      'job-production-plan': addPlan(db.get('job-sites', 1), { 'start-on': DAY, status }),
      'resource-classification': 1,
      resource: db.add('laborers', { user: 1, nickname, 'labor-classification': 1 }),
    });

  return { ...started, working: staff('Ada', 'approved'), calledOff: staff('Bo', 'cancelled') };
}

test("the day's crews leave out a cancelled plan, also one that another screen loaded or that is cancelled later", async () => {
  const { show, user, store, working, calledOff } = await startWithCrews();
  await loadReadOnlyCrew(store, calledOff.one('job-production-plan')?.id ?? '');

  show(
    <>
      <OwnAssignments date={DAY} />
      <CrewRequirementsAlert selectedDate={DAY} isOpen setIsOpen={vi.fn()} />
    </>,
  );
  await screen.findByText('Ada');
  expect(screen.queryByText('Bo')).toBeNull();
  expect(screen.getAllByRole('heading', { name: 'Your Place on the Crew' })).toHaveLength(1);

  const plan = working.one('job-production-plan');
  plan?.set({ status: 'cancelled' });
  await user.click(screen.getByRole('button', { name: 'Refresh the crews' }));
  await screen.findByText('Nobody is assigned on this day');
  expect(screen.queryByText('Your Place on the Crew')).toBeNull();

  const laborer = working.one('resource');
  plan?.set({ status: 'approved' });
  working.set({ resource: null });
  await user.click(screen.getByRole('button', { name: 'Refresh the crews' }));
  await screen.findByText('Nobody is assigned yet.');

  // The crew starts after midnight.
  working.set({ resource: laborer, 'start-at': '2031-05-13T07:00:00Z', 'end-at': '2031-05-13T15:00:00Z' });
  await user.click(screen.getByRole('button', { name: 'Refresh the crews' }));
  await screen.findByText('Ada');
});

test.each([
  [
    'moved to another day',
    (place: Row) => place.one('job-production-plan')?.set({ 'start-on': '2031-05-20' }),
  ],
  ['taken off the plan', (place: Row) => place.remove()],
])('work that was %s after the plan page showed it is no longer on the day', async (_, change) => {
  const { show, store, working, networkIdle } = await startWithCrews();
  await loadReadOnlyCrew(store, working.one('job-production-plan')?.id ?? '');
  change(working);

  show(
    <>
      <OwnAssignments date={DAY} />
      <CrewRequirementsAlert selectedDate={DAY} isOpen setIsOpen={vi.fn()} />
    </>,
  );
  await act(networkIdle);
  await screen.findByText('Nobody is assigned on this day');
  expect(screen.queryByText('Your Place on the Crew')).toBeNull();
});

test('the crews of the day say who has called in sick and which machine is in the workshop', async () => {
  const { show, demo, working } = await startWithCrews();
  const { db } = demo;
  const [user, machine] = [db.get('users', 1), db.get('equipments', 1)];
  db.add('equipment-requirements', {
    'job-production-plan': working.one('job-production-plan'),
    'resource-classification': machine.one('equipment-classification'),
    resource: machine,
  });
  db.add('customer-memberships', { user, organization: 'Customer|1' });
  for (const resource of [user, machine])
    db.add('resource-unavailabilities', {
      resource,
      description: resource === user ? 'Flu' : 'New track',
      'start-at': `${DAY}T05:00:00Z`,
      'end-at': `${DAY}T23:00:00Z`,
    });

  show(<CrewRequirementsAlert selectedDate={DAY} isOpen setIsOpen={vi.fn()} />);
  await screen.findByText('Away: New track');
  expect(screen.getAllByText(/^Away/)).toHaveLength(2);
});

test('a crew member confirms the assignment and submits the time sheet', async () => {
  // The hours stand beside those of the assignment, so they are in the job's zone, too.
  const { app, show, user, store, demo, working } = await startWithCrews({
    provide: (services) => services.provide(UserZone, () => new InLosAngeles(services)),
  });
  const planId = working.one('job-production-plan')?.id ?? '';
  await loadReadOnlyCrew(store, planId);

  const requirement = assignmentOf(store, planId, '1');
  const sheet = demo.db.add('time-sheets', {
    subject: working,
    status: 'rejected',
    'start-at': demo.db.calendar.at(-1, '20:30'),
    'end-at': demo.db.calendar.at(0, '04:00'),
    'break-minutes': 30,
  });
  demo.db.add('time-sheet-status-changes', {
    'time-sheet': sheet,
    status: 'rejected',
    comment: 'Lunch is missing',
    'changed-at': demo.db.calendar.now,
  });
  const afterSubmit = vi.fn();
  show(
    <>
      {requirement && <ConfirmAssignment requirement={requirement} />}
      <TimeSheetSubmit timeSheet={await store.find('time-sheet', sheet.id)} afterSubmit={afterSubmit} />
    </>,
  );

  await user.click(screen.getByRole('button', { name: 'Confirm Assignment' }));
  await screen.findByText('Confirmed');
  expect(working.one('crew-assignment-confirmation')?.flag('is-explicit')).toBe(true);

  await screen.findByText('Lunch is missing');
  screen.getByText('8:30 PM to Wed 4:00 AM CDT · 7h, 0min');
  const submit = await screen.findByRole('button', { name: 'Submit Time Sheet' });

  // The foreman corrects the hours while the crew member is reading them.
  sheet.set({ 'end-at': demo.db.calendar.at(0, '03:30') });
  await user.click(submit);
  await waitFor(() => expect(afterSubmit).toHaveBeenCalledOnce());
  expect(flashTexts(app)).toEqual([
    'Confirmed!',
    'Somebody had changed these hours meanwhile: 8:30 PM to Wed 3:30 AM CDT · 6h, 30min',
  ]);
  expect(sheet.text('status')).toBe('submitted');
});

test('a crew member reads in the next week that their time sheet was rejected, until they have submitted it again', async () => {
  const { show, user, store, demo, working } = await startWithCrews();
  store.use(SessionUser).isLaborer = true;
  const sheet = demo.db.add('time-sheets', {
    subject: working,
    status: 'rejected',
    'start-at': demo.db.calendar.at(DAY, '07:00'),
    'end-at': demo.db.calendar.at(DAY, '15:00'),
  });

  show(<OwnAssignments date="2031-05-22" />);
  await screen.findByRole('heading', { name: 'Rejected Time Sheet' });
  expect(screen.queryByRole('heading', { name: 'Your Place on the Crew' })).toBeNull();
  await user.click(await screen.findByRole('button', { name: 'Submit Time Sheet' }));
  await waitFor(() => expect(screen.queryByRole('heading')).toBeNull());
  expect(sheet.text('status')).toBe('submitted');
});

test('an assignment that was confirmed just before the signal was lost is said to be saved', async () => {
  const { show, user, store, demo, working } = await startWithCrews();
  const planId = working.one('job-production-plan')?.id ?? '';
  await loadReadOnlyCrew(store, planId);
  const requirement = assignmentOf(store, planId, '1');
  show(requirement && <ConfirmAssignment requirement={requirement} />);

  demo.faults.add({ method: 'GET', drop: true });
  await user.click(screen.getByRole('button', { name: 'Confirm Assignment' }));
  await screen.findByText('Saved, but this page may be out of date');
});

test('a time sheet is not offered to somebody who may not submit it', async () => {
  const { show, store, demo, working, networkIdle } = await startWithCrews();
  const sheet = demo.db.add('time-sheets', { subject: working, status: 'editing' });
  const timeSheet = await store.find('time-sheet', sheet.id);

  // The server no longer lets the user submit it. The loaded record does not know that yet.
  sheet.set({ status: 'approved' });
  show(<TimeSheetSubmit timeSheet={timeSheet} />);
  await waitFor(() => expect(demo.requests.at(-1)?.address).toContain('current_user_can_submit'));
  await act(networkIdle);

  expect(screen.queryByRole('button', { name: 'Submit Time Sheet' })).toBeNull();
});

test('a device without a position warns, and offers nothing to save', async () => {
  const { show, user } = await startPiece();
  show(<EquipmentLocationForm equipmentId="1" />);

  await user.click(screen.getByRole('button', { name: 'Use Current Location' }));
  await screen.findByText('Not able to obtain your current location.');
  expect(screen.getByRole('button', { name: 'Save Location' })).toBeDisabled();
});

test('a refused position stays chosen and is not reported as stored', async () => {
  const { show, demo } = await startPiece();
  const afterSave = vi.fn();
  const reports: EquipmentLocationReport[] = [];
  const Host = () => {
    reports.push(useViewState(EquipmentLocationReport, { equipmentId: '1', afterSave }));
    return null;
  };
  show(<Host />);

  const report = reports.at(-1);
  if (!report) throw new Error('Nothing was rendered');
  report.coordinates = { latitude: 41.5, longitude: -88.5 };

  demo.faults.add({ method: 'POST', status: 422, times: 1 });
  await Promise.allSettled([report.saveEquipmentLocationTask.perform()]);
  expect(report.latLngValid).toBe(true);
  expect(report.stored).toBeNull();
  expect(afterSave).not.toHaveBeenCalled();

  await report.saveEquipmentLocationTask.perform();
  expect(report.latLngValid).toBe(false);
  expect(afterSave).toHaveBeenCalledTimes(1);
  expect(demo.db.get('equipments', 1).one('last-equipment-location-event')?.text('event-latitude')).toBe(
    '41.5',
  );
});
