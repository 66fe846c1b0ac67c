/*
 * Drives the demo server through its `fetch`, without a network, and covers queries, writes,
 * refusals, name checks, paging and faults. Each call of `start` puts a new server with its own
 * copy of the data over one shared company, so writes in one test do not reach another. `send`
 * validates each document it receives, so tests that use it also check the response format. `ids`
 * reduces a list to text such as "1,3", which makes both content and order easy to compare.
 */
import { Validator } from 'jsonapi-validator';
import { describe, expect, it } from 'vitest';
import { KnownNames } from '../schema/known-names';
import { DemoServer } from './demo-server';
import { smallCompany } from './small-company.fixture';

const company = smallCompany();
const validator = new Validator();

/**
 * Leaving out `names` passes undefined over any names in the company, which turns the server's
 * name check off.
 */
function start(names?: KnownNames) {
  // The server asks for the time through a closure, so a test moves its clock by assigning
  // `clock.now`.
  const clock = { now: new Date('2025-03-10T16:00:00Z') };
  const server = new DemoServer({ ...company, names }, { now: () => clock.now });
  const headers = { authorization: `Bearer ${server.accessTokenFor('ann@example.com')}` };

  /** Sends a request, and checks that the response follows the published schema. */
  async function send(method: string, path: string, data?: unknown) {
    // A string is sent as it is, which allows broken JSON. Other data is wrapped in a document,
    // and undefined means no body, as a GET requires.
    const body = data === undefined || typeof data === 'string' ? data : JSON.stringify({ data });
    const response = await server.fetch(`https://server.test/v1/${path}`, { method, headers, body });
    // A 204 has no body, so parsing it as JSON would fail.
    if (response.status === 204) return { status: 204 };

    const document = await response.json();
    validator.validate(document);
    return { status: response.status, ...document };
  }

  // An empty list gives an empty string.
  const ids = async (path: string) =>
    (await send('GET', path)).data.map(({ id }: { id: string }) => id).join();
  return { server, clock, send, ids };
}

const link = (type: string, id: string) => ({ data: { type, id } });

describe('reading', () => {
  // Plans 1 and 3 belong to customer 1, "Zenith, Inc.", and plan 2 to customer 2. Sorting by
  // `customer.company-name,-id` therefore puts plan 2 first and settles the tie by descending id:
  // 2,3,1. A comma separates alternatives in a status but is part of a company name. An empty
  // filter value filters nothing, while a page limit of 0 returns nothing.
  it.each([
    ['plans?filter[status]=editing,complete', '1,3'],
    ['plans?filter[job_name]=oak avenue', '2'],
    ['plans?filter[isNight]=false', '1,3'],
    ['plans?filter[customer]=1&filter[not-id]=1', '3'],
    ['plans?filter[customer-id][]=2&filter[customer-id][]=7', '2'],
    ['plans?filter[tons-min]=1000', '2'],
    ['plans?filter[start-on-min]=2025-03-11&filter[start-on-max]=2025-03-11', '2'],
    ['plans?filter[start-at-max]=2025-03-10', '1'],
    ['plans?filter[start-at-min]=2025-03-11T22:00:00-05:00', '2,3'],
    ['plans?filter[q]=elm cou', '3'],
    ['plans?filter[q]=kept', ''],
    ['plans?filter[broker]=1', '1,3'],
    ['plans?filter[is_big]=true', '2'],
    ['plans?filter[status]=', '1,2,3'],
    ['customers?filter[company-name]=Zenith, Inc.', '1'],
    ['memberships', '1,2'],
    ['memberships?filter[organization]=Customer|1', '2'],
    ['plans?sort=tons', '1,2,3'],
    ['plans?sort=customer.company-name,-id', '2,3,1'],
    ['plans?sort=-length,id', '3,1,2'],
    ['plans?page[offset]=1&page[limit]=1', '2'],
    ['plans?page[limit]=0', ''],
    ['customers/1/plans?sort=-id&page[limit]=1', '3'],
    ['users/1/plans', '1'],
  ])('%s lists [%s]', async (path, expected) => {
    expect(await start().ids(path)).toBe(expected);
  });

  it('cuts to the asked fields, and links only those of what it includes', async () => {
    const fields = 'fields[plans]=label,customer&fields[customers]=plans&fields[brokers]=company-name';
    const { data, included } = await start().send(
      'GET',
      `plans/first?include=customer.broker,customer.plans&${fields}`,
    );

    expect(data.attributes).toEqual({ label: 'Elm Street (editing)' });
    expect(data.relationships).toEqual({ customer: link('customers', '1') });
    // The customer's plans are 1 and 3, but plan 1 is the primary resource and must not appear a
    // second time.
    expect(included.map(({ type, id }: Record<string, string>) => `${type} ${id}`)).toEqual([
      'customers 1',
      'brokers 1',
      'plans 3',
    ]);
    // The broker was reached through this customer, yet its link is left out because the request
    // asked only for the customer's `plans` field.
    expect(Object.keys(included[0].relationships)).toEqual(['plans']);
  });

  it('sends default meta unless declined, other meta when asked, and top meta with lists', async () => {
    const { send } = start();

    expect((await send('GET', 'plans/1')).data.meta).toEqual({ can_delete: true });
    // `-default` removes `can_delete`, `viewer` adds its value, and the unknown name is passed
    // over without an error.
    expect((await send('GET', 'plans/1?meta[plan]=-default,viewer,unknown')).data.meta).toEqual({
      viewer: 'Ann',
    });
    // No plan has the id -1, so the top-level meta comes even with an empty list.
    expect((await send('GET', 'plans?filter[id]=-1')).meta).toMatchObject({ 'new-statuses': ['editing'] });
  });

  it('works out for each user what depends on who asks, whatever a client sends', async () => {
    const { server, send } = start();
    // The client claims the plan as its own, but the value is worked out on reading and stays
    // false.
    await send('PATCH', 'plans/1', { id: '1', type: 'plans', attributes: { 'is-mine': true } });
    expect((await send('GET', 'plans/1')).data.attributes['is-mine']).toBe(false);

    // User 1 is Ann, whose token `start` uses, so the same request now gives true.
    server.db.get('plans', 1).set({ 'created-by': 1 });
    expect((await send('GET', 'plans/1')).data.attributes['is-mine']).toBe(true);
  });

  it('hides what the user may not see', async () => {
    const { server, send, ids } = start();
    server.db.get('memberships', 2).set({ title: 'Hidden' });

    // The hidden row is missing from the list, and asking for it directly gives the 404 of a row
    // that does not exist.
    expect(await ids('memberships')).toBe('1');
    expect((await send('GET', 'memberships/2')).status).toBe(404);
  });
});

describe('writing', () => {
  const newPlan = (attributes: object) => ({
    type: 'plans',
    attributes,
    relationships: { customer: link('customers', '2') },
  });

  it('creates with defaults, finishes later work in time, and deletes dependents', async () => {
    const { send, ids, clock } = start();

    const created = await send(
      'POST',
      'plans?include=created-by',
      newPlan({ 'job-name': 'Pine', label: 'stale' }),
    );
    // The label follows from the job name and status, so the "stale" one in the request has no
    // effect. The fixture has three plans, so the new one gets id 4.
    expect(created).toMatchObject({
      status: 201,
      data: { id: '4', attributes: { label: 'Pine (editing)' } },
    });
    expect(created.included).toMatchObject([{ type: 'users', id: '1' }]);
    // The recap is delayed work and not yet due at this moment of the clock.
    expect(await ids('recaps')).toBe('');

    clock.now = new Date('2025-03-10T16:00:01Z');
    // Moving the clock runs nothing by itself. This request does the work that is now due before
    // it reads the recaps.
    expect(await ids('recaps?filter[plan]=4')).toBe('1');

    await send('DELETE', 'plans/4');
    expect(await ids('recaps')).toBe('');
    expect(await ids('customers/2/plans')).toBe('2');
  });

  it('undoes all of a refused write', async () => {
    const { server, send, ids } = start();
    const { status, errors } = await send('POST', 'plans', newPlan({ 'job-name': 'Pine', tons: -1 }));
    // Would create a recap if the refused write had left its delayed work in the queue.
    server.finishWork();

    expect(status).toBe(422);
    expect(errors).toMatchObject([{ status: '422', detail: 'tons - must not be negative' }]);
    expect([await ids('customers/2/plans'), await ids('recaps')]).toEqual(['2', '']);
  });

  it('keeps inverses in step from either side', async () => {
    const { server, send, ids } = start();

    // Replaces the whole list of customer 2. Plan 1 moves over from customer 1, who keeps plan 3,
    // and plan 2 is left without a customer.
    await send('PATCH', 'customers/2/relationships/plans', [{ type: 'plans', id: '1' }]);
    expect([await ids('customers/1/plans'), await ids('customers/2/plans')]).toEqual(['3', '1']);
    expect((await send('GET', 'plans/2/customer')).data).toBeNull();

    // The same from the user's side, where both ends are lists: user 1 stops watching plan 1 and
    // starts watching plan 2.
    await send('PATCH', 'users/1/relationships/plans', [{ type: 'plans', id: '2' }]);
    expect([await ids('plans/1/watchers'), await ids('plans/2/watchers')]).toEqual(['', '1']);

    const recap = server.db.add('recaps', { plan: 1 });
    server.db.get('plans', 2).set({ recap });
    // With a single link on both ends, giving the recap to plan 2 must also clear it from plan 1.
    expect([server.db.get('plans', 1).one('recap'), recap.one('plan')?.id]).toEqual([undefined, '2']);
  });

  it('stamps an update, and keeps it from other copies of the data', async () => {
    const [{ send, ids }, other] = [start(), start()];
    // The filter starts half an hour before the servers' clock, so only a row stamped by a request
    // in this test passes.
    const changed = 'plans?filter[updated-at-min]=2025-03-10T15:30:00Z';
    await send('PATCH', 'plans/2', { type: 'plans', id: '2', attributes: { tons: 5 } });

    expect([await ids(changed), await other.ids(changed)]).toEqual(['2', '']);
  });

  it('changes a status by its table and keeps the history', async () => {
    const { send } = start();
    const approval = {
      type: 'plan-approvals',
      attributes: { comment: 'Go' },
      relationships: { plan: link('plans', '1') },
    };

    // Creating the approval changes the status of the plan as a side effect. The response includes
    // the plan and a history entry with the comment and the user who asked.
    const { included } = await send('POST', 'plan-approvals?include=plan.status-changes', approval);
    expect(included).toMatchObject([
      { attributes: { status: 'approved' } },
      {
        attributes: { status: 'approved', comment: 'Go' },
        relationships: { 'changed-by': link('users', '1') },
      },
    ]);
    // Plan 1 is approved by now, so the same approval no longer applies.
    expect((await send('POST', 'plan-approvals', approval)).status).toBe(422);
  });
});

// Unknown names and malformed input give 400, unknown paths and methods 404, a type or id that
// contradicts the address 409, and values or links that cannot be accepted 422. `constructor`
// makes sure that a name found on every JavaScript object does not pass for a filter. The include
// of a list without rows must still be checked, and a broken percent escape must not end in a 500.
it.each([
  [400, 'GET', 'plans?filter[colour]=red'],
  [400, 'GET', 'plans?filter[constructor]=x'],
  [400, 'GET', 'plans?filter[id]=-1&include=customer.nothing'],
  [400, 'GET', 'plans/1?include=tons'],
  [400, 'GET', 'plans?sort=colour'],
  [400, 'GET', 'plans?page[limit]=-1'],
  [404, 'GET', 'nothings'],
  [404, 'GET', 'plans/%E0%A4%A'],
  [404, 'GET', 'plans/1/nothing'],
  [404, 'PUT', 'plans/1'],
  [400, 'POST', 'plans', '{"data":'],
  [400, 'POST', 'plans', []],
  [400, 'POST', 'plans', { type: 'plans', attributes: { _secret: 1 } }],
  [400, 'POST', 'plans', { type: 'plans', relationships: { customer: { data: [] } } }],
  [400, 'POST', 'plans', { type: 'plans', relationships: { watchers: { data: [null] } } }],
  [409, 'POST', 'plans', { type: 'users' }],
  [422, 'POST', 'plans', { type: 'plans' }],
  [409, 'PATCH', 'plans/1', { type: 'plans', id: '2' }],
  [422, 'PATCH', 'plans/1', { type: 'plans', id: '1', relationships: { customer: link('customers', '9') } }],
  [422, 'PATCH', 'plans/1', { type: 'plans', id: '1', relationships: { customer: link('brokers', '1') } }],
  [422, 'PATCH', 'users/1/relationships/plans', [{ type: 'customers', id: '1' }]],
])('responds with %i to %s %s', async (status, method, path, data?: unknown) => {
  const response = await start().send(method, path, data);
  expect(response).toMatchObject({
    status,
    errors: [{ status: String(status), detail: expect.any(String) }],
  });
});

describe('a server that knows fewer names than are declared', () => {
  // Each block names a type, and each line a kind of name with the names known for it. The
  // question mark sets the customer filter apart: it is the one dropped below when the server
  // ignores "assumed" filters.
  const names = new KnownNames(`
plans
  field customer job-name
  filter customer? status
  meta can_delete
  parameter expand
  sort job-name

memberships
  field organization
`);

  // Some names pass without being listed, such as `id` and `page[offset]`. A nested list is
  // checked against the type it returns, and customer memberships may use a field listed for
  // memberships.
  it.each([
    'plans?filter[status]=approved&filter[id]=2&include=customer&fields[plans]=job-name&sort=-job-name,id&page[offset]=0',
    'plans?meta[plan]=-default,can_delete&expand=all',
    'customers/1/plans?filter[status]=approved',
    'customer-memberships?include=organization',
  ])('takes %s', async (path) => {
    expect(await start(names).send('GET', path)).toMatchObject({ status: 200 });
  });

  // Names are compared by exact spelling, so "Status" is refused with a hint at "status". Several
  // unknown names are reported together in one detail. The detail stands before the data so that
  // rows without a body can leave the data out.
  it.each([
    ['GET', 'plans?filter[broker]=1', 'plans have no filter "broker"'],
    ['GET', 'plans?filter[Status]=approved', 'plans have no filter "Status", but "status". What'],
    ['GET', 'plans?filter[tons]=1&sort=tons', 'plans have no filter "tons"; plans have no sort "tons"'],
    ['GET', 'customers/1/plans?filter[tons]=1', 'plans have no filter "tons"'],
    ['GET', 'plans?sort=-tons', 'plans have no sort "tons"'],
    ['GET', 'plans/1?include=customer.broker', 'customers have no field "broker"'],
    ['GET', 'customers?fields[plans]=tons', 'plans have no field "tons"'],
    ['GET', 'plans?meta[plan]=viewer', 'plans have no meta "viewer"'],
    ['GET', 'plans?page[size]=5', 'plans have no parameter "page[size]"'],
    [
      'POST',
      'plans',
      'plans have no field "tons"',
      { type: 'plans', attributes: { 'job-name': 'Pine', tons: 5 } },
    ],
  ])('refuses %s %s', async (method, path, detail, data?: unknown) => {
    const { status, errors } = await start(names).send(method, path, data);
    expect(status).toBe(400);
    // The rows give only part of the message, since the server may add advice after it.
    expect(errors[0].detail).toEqual(expect.stringContaining(detail));
  });

  it('passes over the filters that it is told to ignore', async () => {
    const { server, ids } = start(names);
    const path = 'plans?filter[customer]=2&filter[status]=approved,editing';
    expect(await ids(path)).toBe('2');

    server.ignoredFilters = 'assumed';
    // Plan 1 is being edited, plan 2 is approved and plan 3 is complete. Without the customer
    // filter, the status filter still leaves out plan 3. Once all filters are ignored, it appears
    // too.
    expect(await ids(path)).toBe('1,2');
    server.ignoredFilters = 'all';
    expect(await ids(path)).toBe('1,2,3');
  });
});

it('puts equal rows in another order for each page, unless their ids settle it', async () => {
  const { server, ids } = start();
  // Forty rows that are equal in the sort key fill exactly four pages of ten.
  for (let count = 0; count < 40; count++) server.db.add('plans', { 'job-name': 'Same', customer: 2 });

  const pagesBy = async (sort: string) => {
    const pages = [0, 10, 20, 30].map((offset) =>
      ids(`plans?filter[job-name]=Same&sort=${sort}&page[offset]=${offset}&page[limit]=10`),
    );
    return new Set((await Promise.all(pages)).flatMap((page) => page.split(',')));
  };

  // Fewer than 40 different ids means that some rows came up on two pages and others on none, as
  // can happen to a client that pages by an ambiguous sort.
  expect((await pagesBy('job-name')).size).toBeLessThan(40);
  // With the id as the last key no two rows are equal, so the pages fit together.
  expect((await pagesBy('job-name,id')).size).toBe(40);
});

it('injects faults into the matching requests only', async () => {
  const { server, send, ids } = start();
  // Counts for one request only, so the first list of plans fails and the second succeeds.
  server.faults.add({ path: '/v1/plans', status: 503, times: 1 });
  server.faults.add({ method: 'DELETE', drop: true });
  const release = server.faults.hold({ path: /users/ });

  // Not awaited, because it cannot finish before `release` is called. The requests below must get
  // through in the meantime.
  const held = ids('users');
  expect(await ids('brokers')).toBe('1');
  expect([(await send('GET', 'plans')).status, (await send('GET', 'plans')).status]).toEqual([503, 200]);
  // A dropped connection rejects with a TypeError, as the global `fetch` does when the network
  // fails.
  await expect(send('DELETE', 'plans/1')).rejects.toThrow(TypeError);
  // The held request is logged on arrival. It has no status yet, and `toEqual` overlooks its
  // undefined body.
  expect(server.requests[0]).toEqual({ method: 'GET', address: '/v1/users' });

  release();
  expect(await held).toBe('1');
});

it('a request that its client gives up is no longer under way', async () => {
  const { server } = start();
  // Without a path or method, this holds any request.
  server.faults.hold();
  const abort = new AbortController();
  const request = server.fetch('https://server.test/v1/plans', { signal: abort.signal });
  // The server reads the body asynchronously before it counts the request, so the count does not
  // rise at once.
  await expect.poll(() => server.openRequestCount).toBe(1);

  abort.abort();
  await expect(request).rejects.toThrow('aborted');
  expect(server.openRequestCount).toBe(0);
});
