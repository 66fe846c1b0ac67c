import type { Rows } from '@demo/database/row';
import { FlashMessages } from '@platform/flash/flash-messages';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, onTestFinished, test } from 'vitest';
import { IncidentsFeed } from './incidents-feed';
import type { IncidentsFeedRoute } from './screens/incidents-feed.route';

const DAY = '2031-03-04';

function prepare({ db }: { db: Rows }) {
  const add = (id: number, headline: string, hour: string, values: object = {}) =>
    db.add('safety-incidents', {
      id,
      headline,
      subject: 'Customer|1',
      broker: 1,
      customer: 1,
      'start-at': db.calendar.at(DAY, hour),
      ...values,
    });

  add(903, 'Ladder', '09:00', { 'job-production-plan': 1 });
  add(902, 'Rain', '08:00');
}

const start = () =>
  startApp({ as: 'planner', at: `/browse/incidents-feed?startOnMin=${DAY}&selectedIncident=903`, prepare });

test('close-and-next opens the next incident, and after the last one none', async () => {
  const { user, demo } = await start();

  await user.click(await screen.findByRole('button', { name: 'Close and Next' }));
  await screen.findByRole('heading', { name: 'Rain' });
  await waitFor(() => expect(demo.db.get('incidents', 903).text('status')).toBe('closed'));

  await user.click(screen.getByRole('button', { name: 'Next' }));
  await screen.findByText('Choose an incident');
});

test('whoever returns to the feed finds what was reported meanwhile, and goes on where they were', async () => {
  const { app, user, demo } = await start();
  await screen.findByRole('heading', { name: 'Ladder' });

  const startAt = demo.db.calendar.at(DAY, '10:00');
  demo.db.add('safety-incidents', {
    headline: 'Fire',
    subject: 'Customer|1',
    customer: 1,
    'start-at': startAt,
  });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText('Fire');
  await user.click(screen.getByRole('button', { name: 'Next' }));
  await screen.findByRole('heading', { name: 'Rain' });
});

test('an incident that could not be closed is named, because the next one is open by then', async () => {
  const { app, user, demo } = await start();
  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Add an end first' });

  await user.click(await screen.findByRole('button', { name: 'Close and Next' }));
  await waitFor(() =>
    expect(app.use(FlashMessages).queue[0]?.options).toMatchObject({
      message: 'Add an end first',
      label: 'Ladder',
    }),
  );
});

test('the incident that the address names opens, although it is far down the list', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: '/browse', prepare });
  demo.db.get('incidents', 902).set({ 'start-at': demo.db.calendar.at(-900, '08:00') });
  await visit('/browse/incidents-feed?selectedIncident=902');

  await screen.findByRole('heading', { name: 'Rain' });
  await user.click(screen.getByRole('button', { name: 'Next' }));
  await screen.findByRole('heading', { name: 'Ladder' });
});

test('resetting the filters keeps the tab and the open incident', async () => {
  const { user, router } = await startApp({
    as: 'planner',
    at: `/browse/incidents-feed?startOnMin=${DAY}&selectedTab=mine&selectedIncident=903`,
    prepare(server) {
      prepare(server);
      server.db.get('incidents', 903).set({ assignee: 2 });
    },
  });
  await screen.findByRole('heading', { name: 'Ladder' });

  await user.click(screen.getByRole('button', { name: 'Reset' }));
  await waitFor(() =>
    expect(router.current?.query).toEqual({ selectedTab: 'mine', selectedIncident: '903' }),
  );
});

test('closing open incidents leaves none of the others out of the next page', async () => {
  const { app, router } = await startApp({
    as: 'planner',
    at: `/browse/incidents-feed?startOnMin=${DAY}&status=open`,
    prepare({ db }) {
      for (let minute = 10; minute < 40; minute++)
        db.add('safety-incidents', { broker: 1, 'start-at': db.calendar.at(DAY, `08:${minute}`) });
    },
  });
  const route = router.routeFor('browse.incidents-feed') as IncidentsFeedRoute;
  const feed = new IncidentsFeed(app, { screen: route.screen });
  onTestFinished(() => feed.destroy());
  feed.setUp();
  await waitFor(() => expect(feed.incidents).toHaveLength(25));

  for (const incident of feed.incidents.slice(0, 3)) await feed.changeStatusTask.perform(incident, 'closed');
  feed.pages.loadMore();
  await waitFor(() => expect(feed.incidents).toHaveLength(30));
});

test('work is added to the open incident for the user’s own branch, and its row follows what the server makes of that', async () => {
  const { user, demo } = await start();

  await user.click(await screen.findByRole('button', { name: 'Add Action Item' }));
  await user.type(await screen.findByRole('textbox', { name: 'Title' }), 'Tie the ladder');
  demo.db.get('incidents', 903).set({ status: 'processing' });
  await user.keyboard('{Enter}');

  await screen.findByText('Tie the ladder');
  const [item] = demo.db.where('action-items', { title: 'Tie the ladder' });
  expect(item?.one('responsible-organization')).toBe(demo.db.get('brokers', 1));
  await waitFor(() =>
    expect(screen.getByRole('button', { name: 'Ladder' }).closest('li')?.textContent).toContain('Processing'),
  );
});

test('work is never added to the incident before, while the next one loads', async () => {
  const { user, demo } = await start();
  await screen.findByRole('button', { name: 'Add Action Item' });

  const release = demo.faults.hold({ path: '/v1/incidents/902' });
  await user.click(screen.getByRole('button', { name: 'Next' }));
  await screen.findByRole('heading', { name: 'Rain' });
  expect(screen.queryByRole('button', { name: 'Add Action Item' })).toBeNull();

  release();
  await screen.findByRole('button', { name: 'Add Action Item' });
});

test('the production chart stays open in the address, from one incident to the next', async () => {
  const { user, router } = await start();

  await user.click(await screen.findByRole('button', { name: 'Show Production' }));
  await screen.findByRole('button', { name: 'Mark a Range' });
  await waitFor(() => expect(router.current?.query.isShowingMonitoringChart).toBe('true'));

  await user.click(screen.getByRole('button', { name: 'Next' }));
  await screen.findByRole('heading', { name: 'Rain' });
  await user.click(screen.getByRole('button', { name: 'Previous' }));
  await screen.findByRole('button', { name: 'Hide Production' });
});
