import { Page } from '@platform/page/page';
import type { StandInPage } from '@platform/page/stand-in-page';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test } from 'vitest';
import { describeRequest, RequestTracker } from './request-tracker';

test('reads that wait for their turn are listed until they are sent', async () => {
  const { app, store, nextRequest } = scriptedStore();
  const tracker = app.use(RequestTracker);
  for (let count = 0; count < 9; count++)
    store.query('margin-note', { page: { offset: count } }).markAsHandled();

  const first = await nextRequest();
  expect(tracker.requests).toMatchObject([{ method: 'GET', modelName: 'margin-note' }]);

  await first.respond({ data: [] });
  expect(tracker.hasQueuedRequests).toBe(false);
});

test('the page reloads after more than 20 refusals in a row', () => {
  const { app } = scriptedStore();
  const tracker = app.use(RequestTracker);
  const refuse = (times: number) => {
    for (let count = 0; count < times; count++) tracker.triggerResponseCounter(403);
    return (app.use(Page) as StandInPage).reloadCount;
  };

  expect(refuse(20)).toBe(0);
  tracker.triggerResponseCounter(200);
  expect([refuse(20), refuse(1)]).toEqual([0, 1]);
});

test('a request knows the type of its records', () => {
  const { modelName } = describeRequest(
    'https://server.test/v1/job-production-plans/12?include=broker',
    'GET',
  );
  expect(modelName).toBe('job-production-plan');
});
