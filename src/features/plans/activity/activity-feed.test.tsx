import { useViewState } from '@core/views/use-view-state';
import { trySave } from '@data/persistence/try-save';
import { addPlan } from '@demo/domains/plans/add-plan';
import { SessionUser } from '@session/user/session-user';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, onTestFinished, test, vi } from 'vitest';
import { ActivityFeed } from './activity-feed';
import { ActivityFeedState } from './activity-feed-state';

const PARTS = {
  include: ['job-production-plan-segments', 'job-production-plan-material-types', 'job-schedule-shifts'],
};

async function startFeed() {
  const piece = await startPiece({ as: 'planner' });
  const row = addPlan(piece.demo.db.get('job-sites', 1), { status: 'approved' });
  piece.demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'start-at': row.text('start-at') });
  const plan = await piece.store.find('job-production-plan', row.id, PARTS);

  const states: ActivityFeedState[] = [];
  function Probe() {
    states.push(useViewState(ActivityFeedState, { plan, canViewAll: true }));
    return null;
  }
  piece.show(<Probe />);

  const feed = states.at(-1) as ActivityFeedState;
  await piece.networkIdle();

  const fetchAgain = async () => {
    feed.fetchActivityFeed();
    await piece.networkIdle();
  };
  const shown = () => feed.items.flatMap((item) => (item.kind === 'comment' ? item.comment.body : []));

  return { ...piece, row, plan, feed, fetchAgain, shown };
}

test('a failed fetch loses no comment', async () => {
  const { demo, clock, row, feed, fetchAgain, shown } = await startFeed();

  clock.advance(60_000);
  demo.db.add('comments', { commentable: row, body: 'Gate is locked' });
  clock.advance(60_000);

  demo.faults.add({ method: 'GET', path: '/v1/comments', status: 500, times: 1 });
  await fetchAgain();
  expect(feed.errors).toHaveLength(1);

  await fetchAgain();
  expect(shown()).toEqual(['Gate is locked']);
  expect(feed.errors).toEqual([]);
});

test('a comment that a colleague has deleted leaves the open feed within ten minutes', async () => {
  const { demo, clock, row, fetchAgain, shown } = await startFeed();
  const comment = demo.db.add('comments', { commentable: row, body: 'Gate is locked' });
  await fetchAgain();
  expect(shown()).toEqual(['Gate is locked']);

  comment.remove();
  clock.advance(10 * 60_000);
  await fetchAgain();
  expect(shown()).toEqual([]);
});

test('a comment on another kind of record with the same id is not the plan’s', async () => {
  const { store, row, shown } = await startFeed();

  const commentable = { data: { type: 'time-cards', id: row.id } };
  store.push({
    data: { type: 'comments', id: '9001', attributes: { body: 'Hours' }, relationships: { commentable } },
  });

  expect(shown()).toEqual([]);
});

test('a part’s change is listed once however often it is loaded, and only among all changes', async () => {
  const { plan, feed, fetchAgain } = await startFeed();
  const changes = () => feed.items.flatMap((item) => (item.kind === 'version' ? item.change : []));

  await trySave(plan.jobProductionPlanSegments.slice(0, 1), { description: 'Wedge' });
  await trySave(plan.jobProductionPlanMaterialTypes.slice(0, 1), { quantity: 77 });
  await trySave(plan.jobScheduleShifts, { dispatchInstructions: 'Use Gate 2' });
  await fetchAgain();
  expect(changes()).toEqual([]);

  feed.selectedView = 'all';
  await fetchAgain();
  await fetchAgain();
  const edited = changes().map((change) => `${change.subject}: ${Object.keys(change.changes ?? {}).join()}`);
  expect(edited.toSorted()).toEqual([
    'material: quantity',
    'segment: description',
    'shift: dispatch_instructions',
  ]);
});

test('an incident that was reported by mistake is not among the activity', async () => {
  const { demo, row, feed, fetchAgain } = await startFeed();
  const [, reported] = ['abandoned', 'open'].map((status) =>
    demo.db.add('safety-incidents', { 'job-production-plan': row, status }),
  );

  await fetchAgain();
  expect(feed.items.flatMap((item) => (item.kind === 'incident' ? item.incident.id : []))).toEqual([
    reported?.id,
  ]);
});

test('a failed load of all changes is not held against the messages', async () => {
  const { demo, feed, fetchAgain } = await startFeed();

  demo.faults.add({ method: 'GET', path: '/v1/job-production-plan-segments', status: 403 });
  feed.selectedView = 'all';
  await fetchAgain();
  expect(feed.errors).toHaveLength(1);

  feed.selectedView = 'comments_only';
  await fetchAgain();
  expect(feed.errors).toEqual([]);
});

test('whoever has turned version changes on sees all changes at first, and which shift or segment was changed', async () => {
  const { app, demo, store, show } = await startPiece({ as: 'planner' });
  app.use(SessionUser).isShowingVersionChanges = true;
  const row = addPlan(demo.db.get('job-sites', 1), { status: 'approved' });
  demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'start-at': '2020-06-01T12:00:00Z' });
  const plan = await store.find('job-production-plan', row.id, PARTS);
  await trySave(plan.jobProductionPlanSegments.slice(0, 1), { description: 'Wedge' });
  await trySave(plan.jobScheduleShifts, { dispatchInstructions: 'Use Gate 2' });

  show(<ActivityFeed plan={plan} canViewAll />);

  expect(await screen.findByRole('radio', { name: 'All changes' })).toBeChecked();
  await screen.findByText('Segment changed: Wedge');
  screen.getByText(/^Shift changed: 7:00 AM/);
});

test('one poll runs however often the feed is fetched', async () => {
  const { demo, fetchAgain, networkIdle } = await startFeed();

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  onTestFinished(() => void vi.useRealTimers());
  await fetchAgain();
  await fetchAgain();

  const before = demo.requests.length;
  await vi.advanceTimersByTimeAsync(181_000);
  await networkIdle();

  expect(demo.requests.length - before).toBe(2);
});

test('a feed that is handed another plan starts afresh, and times comments in that plan’s zone', async () => {
  const { demo, store, show, user } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const westernSite = db.add('job-sites', { customer: 1, 'address-time-zone-id': 'America/Los_Angeles' });
  const [first, second] = [addPlan(db.get('job-sites', 1)), addPlan(westernSite)];
  db.add('comments', { commentable: second, body: 'Gate is locked', 'created-at': '2020-06-01T16:05:00Z' });
  const feedOf = async (id: string) => (
    <ActivityFeed plan={await store.find('job-production-plan', id, PARTS)} canViewAll />
  );

  const { rerender } = show(await feedOf(first.id));
  await user.type(await screen.findByRole('textbox', { name: 'Comment' }), 'For the first');
  rerender(await feedOf(second.id));

  expect((await screen.findByText('Gate is locked')).closest('li')).toHaveTextContent('9:05 AM');
  expect(screen.getByRole('textbox', { name: 'Comment' })).toHaveValue('');
});
