import type { Run } from '@core/tasks/run';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test } from 'vitest';
import { RawChanges } from './raw-changes';

const site = { type: 'job-sites', id: '7', attributes: { name: 'North' } };
const errors = [{ status: '403', detail: 'Not yours' }];

test.each<{ change: (raw: RawChanges) => Run<unknown>; sent?: object; result: unknown; refused: unknown }>([
  {
    change: (raw) => raw.setAttributes('list.job-site', '7', { name: 'North' }),
    sent: { attributes: { name: 'North' } },
    result: { ok: true, data: site },
    refused: { ok: false, errors },
  },
  {
    change: (raw) => raw.setRelationship('job-site', '7', 'businessUnit', null, 'business-unit'),
    sent: { relationships: { 'business-unit': { data: null } } },
    result: { ok: true, data: site },
    refused: { ok: false, errors },
  },
  { change: (raw) => raw.destroyRecord('job-site', '7'), result: true, refused: false },
])('a record that is not loaded is changed: $sent', async ({ change, sent, result, refused }) => {
  const { app, nextRequest } = scriptedStore();

  const accepted = change(app.use(RawChanges));
  const request = await nextRequest();
  await request.respond(sent && { data: site });
  expect(request.line).toBe(`${sent ? 'PATCH' : 'DELETE'} https://server.test/v1/job-sites/7`);
  expect(request.body).toEqual(sent && { data: { type: 'job-sites', id: '7', ...sent } });

  const denied = change(app.use(RawChanges));
  await (await nextRequest()).respond({ errors }, 403);
  expect([await accepted, await denied]).toMatchObject([result, refused]);
});
