import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { ticketsSeed } from './tickets.seed';

const TON = 2;
const INSPECTOR = DEMO_USERS.developer;

/** Adds an inspection of the first plan that has loads. Its first loads pass, except for a part of one. */
export const inspectionsSeed = seed('inspections', [ticketsSeed], ({ db }) => {
  const tickets = db.all('material-transactions')[0]?.many('job-production-plan.material-transactions') ?? [];

  const inspections = tickets.slice(0, 5).map((ticket) =>
    db.add('material-transaction-inspections', {
      'material-transaction': ticket,
      'delivery-site': ticket.one('trip.destination'),
      'created-by': INSPECTOR.id,
      'changed-by': INSPECTOR.id,
    }),
  );

  if (inspections.length === 0) return;

  db.add('material-transaction-inspection-rejections', {
    'material-transaction-inspection': inspections.at(-1),
    'unit-of-measure': TON,
    quantity: 3.5,
    note: 'Cold and lumpy at the tailgate',
    'rejected-by-name': INSPECTOR.name,
  });
});
