import { crawlHints } from '@demo/engine/crawl-hints';
import { smallCompany } from '@demo/server/small-company.fixture';
import { expect, it } from 'vitest';
import { planVisit } from './plan-visit';

const { db } = smallCompany();
const route = { name: 'clients.show.plans.show.edit', pattern: '/clients/:client_id/plans/:plan_id/edit' };
const types = crawlHints({ types: { client_id: 'customers' } });

it.each([
  [{}, '/clients/1/plans/1/edit'],
  [{ 'clients.show': { params: () => ({ client_id: db.get('customers', 2) }) } }, '/clients/2/plans/2/edit'],
  [
    {
      'show.edit': { query: { tab: 'crew' } },
      'plans.show': { query: { tab: 'map' } },
      plan: { query: { no: 'no' } },
    },
    '/clients/1/plans/1/edit?tab=crew',
  ],
])('fills an address with rows that belong together, as hinted (%#)', (routes, address) => {
  expect(planVisit(route, db, [types, crawlHints({ routes })]).address).toBe(address);
});

it('says which parameter it cannot fill', () => {
  expect(() => planVisit(route, db, [])).toThrow('nothing for "client_id"');
});
