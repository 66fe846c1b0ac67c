import { buildCompany } from '../engine/company';
import { endpoint } from '../engine/endpoint';
import { invalid } from '../engine/refusal';
import { resource } from '../engine/resource';
import { seed } from '../engine/seed';
import { statusActions } from '../engine/status-actions';
import type { Relationship, TypeDeclaration } from '../schema/resource-type';

const one = (key: string, target: string, inverse?: string): Relationship => ({
  key,
  target,
  inverse,
  isMany: false,
});
const many = (key: string, target: string, inverse?: string): Relationship => ({
  key,
  target,
  inverse,
  isMany: true,
});

const TYPES: TypeDeclaration[] = [
  {
    type: 'users',
    attributes: ['name', 'email-address'],
    relationships: [many('plans', 'plans', 'watchers')],
  },
  { type: 'brokers', abstractTypes: ['organizations'], attributes: ['company-name'] },
  {
    type: 'customers',
    abstractTypes: ['organizations'],
    attributes: ['company-name'],
    relationships: [one('broker', 'brokers'), many('plans', 'plans')],
  },
  { type: 'memberships', relationships: [one('organization', 'organizations'), one('user', 'users')] },
  { type: 'broker-memberships', base: 'memberships' },
  { type: 'customer-memberships', base: 'memberships', attributes: ['title'] },
  {
    type: 'plans',
    attributes: [
      'job-name',
      'status',
      'start-on',
      'start-at',
      'tons',
      'label',
      'is-mine',
      { key: 'is-night', blank: false },
    ],
    relationships: [
      one('customer', 'customers'),
      one('created-by', 'users'),
      one('recap', 'recaps', 'plan'),
      many('watchers', 'users'),
      many('status-changes', 'plan-status-changes'),
    ],
  },
  { type: 'recaps', relationships: [one('plan', 'plans')] },
  { type: 'plan-approvals', attributes: ['comment'], relationships: [one('plan', 'plans')] },
  {
    type: 'plan-status-changes',
    attributes: ['status', 'comment'],
    relationships: [one('plan', 'plans'), one('changed-by', 'users')],
  },
];

const organizations = seed('organizations', [], ({ db }) => {
  const user = db.add('users', { name: 'Ann', 'email-address': 'ann@example.com' });
  db.add('brokers', { 'company-name': 'North' });
  db.add('customers', { 'company-name': 'Zenith, Inc.', broker: 1 });
  db.add('customers', { 'company-name': 'Acme' });
  db.add('broker-memberships', { organization: 'Broker|1', user });
  db.add('customer-memberships', { organization: 'Customer|1', user, title: 'Boss' });
});

const plans = seed('plans', [organizations], ({ db, calendar }) => {
  const rows = [
    {
      'job-name': 'Elm Street',
      status: 'editing',
      tons: 900,
      customer: db.get('customers', 1),
      watchers: [1],
    },
    { 'job-name': 'Oak Avenue', status: 'approved', tons: 1200, customer: 2, 'is-night': true },
    { 'job-name': 'Elm Court', status: 'complete', customer: 1, _secret: 'kept' },
  ];
  for (const [day, row] of rows.entries()) {
    db.add('plans', { ...row, 'start-on': calendar.day(day), 'start-at': calendar.at(day, '22:00') });
  }
});

const planRules = resource('plans', {
  filters: {
    broker: 'customer.broker',
    'is-big': (plan, { isTrue }) => plan.number('tons') > 1000 === isTrue,
  },
  sorts: { length: (plan) => -plan.text('job-name').length },
  computed: { label: (plan) => `${plan.text('job-name')} (${plan.text('status')})` },
  personal: { 'is-mine': (plan, { user }) => plan.one('created-by') === user },
  meta: {
    can_delete: (plan) => plan.text('status') === 'editing',
    viewer: (_plan, { user }) => user.text('name'),
  },
  defaultMeta: ['can_delete'],
  topMeta: () => ({ 'new-statuses': ['editing'] }),
  defaults: { status: 'editing' },
  required: ['job-name'],
  dependents: ['recap'],
  onCreate(plan, { db, later }) {
    later(1000, () => db.add('recaps', { plan }));
    if (plan.number('tons') < 0) throw invalid({ tons: 'must not be negative' });
  },
});

/** A few types that use every part of the engine, on the 10th of March 2025. */
export const smallCompany = () =>
  buildCompany(
    TYPES,
    [
      plans,
      planRules,
      resource('customer-memberships', { isVisible: (membership) => membership.text('title') !== 'Hidden' }),
      endpoint('GET', '/v1/plans/first', ({ db, respondWith }) => respondWith(db.get('plans', 1))),
      ...statusActions({
        subject: 'plan',
        history: 'plan-status-changes',
        actions: { 'plan-approvals': { from: ['editing'], to: 'approved' } },
      }),
    ],
    { now: new Date('2025-03-10T15:00:00Z') },
  );
