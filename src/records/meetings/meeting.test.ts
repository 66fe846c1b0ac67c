import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { startServices } from '@testing/start-services';
import { CHICAGO, DENVER } from '@testing/zones';
import { expect, test } from 'vitest';

test('each user attends once, and is then no longer offered', async () => {
  const { store } = await startServices();
  const options = [
    [1, 'Ana', 'admin'],
    [2, 'Bo', 'manager'],
  ];
  store.push({ data: { type: 'brokers', id: '1', attributes: {}, meta: { team_member_options: options } } });
  const meeting = store.create('meeting', { organization: store.peek('broker', '1') });

  expect(meeting.availableAttendees).toHaveLength(2);

  store.create('meeting-attendee', { meeting, userId: '2', isPresent: true });
  const later = store.create('meeting-attendee', { meeting, userId: '2', locationKind: 'remote' });

  expect(meeting.attendeeUserIds).toEqual(['2']);
  expect(meeting.attendeesByUserId.get('2')).toBe(later);
  expect([meeting.remoteAttendees, meeting.nonPresentAttendees]).toEqual([[later], [later]]);
  expect(meeting.availableAttendees).toEqual([{ id: '1', name: 'Ana', isAdmin: true }]);
});

test('a safety meeting lists its plans by day and time', async () => {
  const { store } = await startServices();
  const safetyMeeting = store.create('meeting');
  expect(safetyMeeting.isSafetyMeeting).toBe(false);

  const plans = [
    ['2026-06-11', '06:00'],
    ['2026-06-10', '09:00'],
    ['2026-06-10', '07:00'],
  ].map(([startOn, startTime]) => store.create('job-production-plan', { startOn, startTime, safetyMeeting }));
  expect(safetyMeeting.sortedSafetyMeetingJobProductionPlans).toEqual(plans.toReversed());
});

test('without a zone of its own a meeting takes that of the organizations in view', async () => {
  const { app, store } = await startServices();
  const meeting = store.create('meeting', { startAt: new Date('2026-06-11T05:30:00Z') });
  expect(meeting).toMatchObject({ relevantTimeZones: [CHICAGO], startOn: '2026-06-11' });

  app.use(NavHierarchy).branch = store.create('broker', { defaultTimeZoneId: DENVER });
  expect(meeting).toMatchObject({
    relevantTimeZones: [DENVER, CHICAGO],
    startOn: '2026-06-10',
  });
});
