import type { Run } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { Page } from '@platform/page/page';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test } from 'vitest';
import { Fetch } from './fetch';

const site = { type: 'job-sites', id: '7', attributes: { name: 'North' }, meta: { can_delete: true } };
const errors = [{ status: '403', detail: 'Not yours' }];

interface Case {
  ask: (fetch: Fetch) => Run<unknown>;
  line: string;
  response?: object;
  value: unknown;
  /** The result after a refusal. Without this, the request fails. */
  refused?: unknown;
}

test.each<Case>([
  {
    ask: (fetch) => fetch.meta('list.job-site', '7', 'can_delete,-default'),
    line: 'GET job-sites/7?fields[job-sites]=id&meta[job_site]=can_delete,-default',
    response: { data: site },
    value: true,
    refused: undefined,
  },
  {
    ask: (fetch) => fetch.severalMeta('job-site', '7', 'can_delete,can_edit'),
    line: 'GET job-sites/7?fields[job-sites]=id&meta[job_site]=can_delete,can_edit',
    response: { data: site },
    value: { can_delete: true },
    refused: undefined,
  },
  {
    ask: (fetch) => fetch.metaForCollection('job-site', ['7', '8'], 'can_delete'),
    line: 'GET job-sites?filter[id]=7,8&fields[job-sites]=id&meta[job_site]=can_delete&page[limit]=2',
    response: { data: [site] },
    value: [{ id: '7', meta: { can_delete: true } }],
  },
  {
    ask: (fetch) => fetch.topMeta('job-site'),
    line: 'GET job-sites?filter[id]=-1',
    response: { data: [], meta: { 'new-statuses': ['editing'] } },
    value: { 'new-statuses': ['editing'] },
  },
  {
    ask: (fetch) => fetch.attribute('job-site', '7', 'name'),
    line: 'GET job-sites/7?fields[job-sites]=name',
    response: { data: site },
    value: 'North',
  },
  {
    ask: (fetch) => fetch.idsForFilter('job-site', { customer: '3' }),
    line: 'GET job-sites?filter[customer]=3&fields[job-sites]=id&page[limit]=100&page[offset]=0',
    response: { data: [site] },
    value: ['7'],
  },
])('$line', async ({ ask, line, response, value, ...rest }) => {
  const { app, nextRequest } = scriptedStore();

  const accepted = ask(app.use(Fetch));
  const request = await nextRequest();
  await request.respond(response);
  expect([request.line.replace('https://server.test/v1/', ''), await accepted]).toEqual([line, value]);

  const denied = settled(ask(app.use(Fetch)));
  await (await nextRequest()).respond({ errors }, 403);
  expect(await denied).toMatchObject(
    'refused' in rest ? { state: 'succeeded', value: rest.refused } : { state: 'failed', error: { errors } },
  );
});

test.each([500, 429])('a response with status %i does not pass for missing meta', async (status) => {
  const { app, nextRequest } = scriptedStore();

  const question = settled(app.use(Fetch).meta('job-site', '7', 'can_delete'));
  await (await nextRequest()).respond({ errors: [{ detail: 'Broken' }] }, status);

  expect(await question).toMatchObject({ state: 'failed', error: { message: 'Broken' } });
});

test('the page reloads at the 21st refusal in a row', async () => {
  const { app, nextRequest } = scriptedStore();

  async function reloadsAfter(count: number, status: number) {
    for (let sent = 0; sent < count; sent++) {
      const question = settled(app.use(Fetch).topMeta('job-site'));
      await (await nextRequest()).respond({ data: [] }, status);
      await question;
    }

    return app.use(Page);
  }

  await reloadsAfter(20, 403);
  await reloadsAfter(1, 200);
  expect(await reloadsAfter(20, 403)).toMatchObject({ reloadCount: 0 });
  expect(await reloadsAfter(1, 403)).toMatchObject({ reloadCount: 1 });
});
