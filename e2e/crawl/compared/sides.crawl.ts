// Nobody reads figures of another side: a screen says the same when these are others.
import type { Row, Rows } from '@demo/database/row';
import { DEMO_USERS, type DemoUser } from '@demo/demo-users';
import { LINES, priceCard, shiftOn } from '@demo/domains/time-cards/pricing';
import { crawlHints, type RouteHint } from '@demo/engine/crawl-hints';
import { freezeTime } from '@testing/platform-app';
import { seededCompany } from '@testing/seeded-company';
import { expect, it } from 'vitest';
import { chosenFrom } from '../crawl-options';
import { listScreens } from '../list-screens';
import { hintFor, planVisit, type Visit } from '../plan-visit';
import { closeAll, openClient } from './clients';
import { without } from './read-screen';
import { isOfWorker } from './screens-of-worker';

const NOW = new Date('2026-06-03T18:00:12.345Z');
const company = seededCompany(NOW);

/** A card of the viewers' own companies, and so with amounts that they may see. */
const cardOf = (db: Rows) =>
  db.all('time-cards').find((card) => card.one('trucker')?.id === '1' && card.one('customer')?.id === '1');

function cardHintFor(side: 'customer' | 'broker'): RouteHint {
  return {
    params(db) {
      const card = cardOf(db);
      return {
        customer_id: card?.one('customer'),
        trucker_id: card?.one('trucker'),
        shift_id: card && shiftOn(card, side),
        time_card_id: card,
      };
    },
  };
}

const daysOfCards: RouteHint = {
  query: (db) => ({ 'start-on': db.calendar.day(-7), 'end-on': db.calendar.today }),
};

const hints = [
  ...company.crawlHints,
  crawlHints({
    routes: {
      'driver-days.show': {
        params: (db) => ({
          trucker_shift_set_id: cardOf(db)?.one('tender-job-schedule-shift.trucker-shift-set'),
        }),
      },
      'customers.show.shifts.show': cardHintFor('customer'),
      'customers.show.shifts.show.time-cards': cardHintFor('customer'),
      'truckers.show.shifts.show': cardHintFor('broker'),
      'truckers.show.shifts.show.time-cards': cardHintFor('broker'),
      'invoices.time-card-report': daysOfCards,
      'truckers.show.time-card-report': daysOfCards,
      'monitor.day': {
        query: (db) => ({ date: db.calendar.dayOf(cardOf(db)?.text('start-at') ?? '') }),
      },
    },
  }),
];

const DRIVERS_NUMBER = '(555) 010-7777';
const FOR_ADMINISTRATORS = 'The margin on this job is thin.';
/** A table's columns may leave out the dollar. */
const AMOUNT = /\$\s?\d|\d\.\d\d\b/;
const MOST_LINES = 12;

const CUSTOMERS = 'browse.branches.show.customers.show';
const TRUCKERS = 'browse.branches.show.truckers.show';
const OF_ALL = /^(now|browse|browse\.(incidents|tenders|users\.show)(\..+)?)$/;
const CHANGES = /\.(new|edit|destroy|delete)$/;

type Side = 'customer' | 'trucker';

const SIDES = [
  { side: 'customer', key: 'customer', shortfall: 'Shortfall Customer Amount' },
  { side: 'trucker', key: 'broker', shortfall: 'Shortfall Broker Amount' },
] as const;

interface Viewer {
  as: DemoUser;
  pages: string;
  membership?: Readonly<Record<string, unknown>>;
  /** The sides whose amounts this viewer must not see. */
  hidden: readonly Side[];
}

const VIEWERS: Readonly<Record<string, Viewer>> = {
  "a customer's manager": { as: 'customer', pages: CUSTOMERS, hidden: ['trucker'] },
  "a customer's operations member": {
    as: 'customer',
    pages: CUSTOMERS,
    membership: { kind: 'operations' },
    hidden: ['trucker'],
  },
  "a trucker's owner": { as: 'trucker', pages: TRUCKERS, hidden: ['customer'] },
  "a trucker's operations member": {
    as: 'trucker',
    pages: TRUCKERS,
    membership: { kind: 'operations' },
    hidden: ['customer'],
  },
  'a driver': { as: 'driver', pages: TRUCKERS, hidden: ['customer', 'trucker'] },
  'a driver who sees rates': {
    as: 'driver',
    pages: TRUCKERS,
    membership: { 'can-see-rates-as-driver': true },
    hidden: ['customer'],
  },
};

for (const [name, viewer] of Object.entries(VIEWERS)) {
  const isMeant = (route: string) =>
    (route.startsWith(viewer.pages) || OF_ALL.test(route)) &&
    !CHANGES.test(route) &&
    !hintFor(route, hints).skip;
  const screens = chosenFrom(listScreens().filter((screen) => isMeant(screen.name)))
    .filter(({ isRepeat }) => !isRepeat)
    .filter((_, place) => isOfWorker(place));

  for (const screen of screens) {
    it(`sides: ${name} at ${screen.name}`, { timeout: 600_000 }, async () => {
      const visit = planVisit(screen, company.db, hints);
      const lines = await read(visit, viewer, []);

      const found = lines.filter((line) => line.includes(FOR_ADMINISTRATORS));
      if (viewer.as === 'customer') found.push(...lines.filter((line) => line.includes(DRIVERS_NUMBER)));
      if (lines.some((line) => AMOUNT.test(line)))
        found.push(...without(lines, await read(visit, viewer, viewer.hidden)));

      if (found.length > 0) expect.fail([visit.address, ...found.slice(0, MOST_LINES)].join('\n  '));
    });
  }
}

async function read({ address }: Visit, viewer: Viewer, raised: readonly Side[]): Promise<string[]> {
  freezeTime(NOW);
  const client = await openClient({
    as: viewer.as,
    address,
    company,
    prepare({ db }) {
      for (const row of db.where('memberships', { user: DEMO_USERS[viewer.as].id }))
        row.set(viewer.membership ?? {});
      keepApart(db);
      raiseAmounts(db, raised);
      addGapsAndShortfalls(db, viewer.hidden, raised);
    },
  });

  try {
    await client.act(() => openSections(client.container));
    return client.read();
  } finally {
    closeAll([client]);
  }
}

function openSections(root: Element): void {
  const closed = root.querySelectorAll<HTMLElement>(
    'main button[aria-expanded="false"]:not([aria-haspopup])',
  );
  for (const button of closed) button.click();
}

/** No customer has hired a trucker itself, and each side has agreed on a minimum that most days miss. */
function keepApart(db: Rows): void {
  for (const link of db.all('customer-truckers')) link.remove();
  // Nor does one then batch a trucker's invoices.
  for (const entry of db.all('organization-invoices-batch-invoices'))
    if (
      entry.one('organization-invoices-batch.organization')?.is('customers') &&
      entry.one('invoice')?.is('trucker-invoices')
    )
      entry.remove();
  for (const branch of db.all('brokers'))
    branch.set({ 'can-customers-see-driver-contact-information': false });
  for (const comment of db.all('comments'))
    comment.set({ 'is-admin-only': true, body: FOR_ADMINISTRATORS, 'created-by': DEMO_USERS.admin.id });

  for (const membership of db.where('memberships', { title: 'Driver' }))
    membership
      .one('user')
      ?.set({ 'mobile-number': '+15550107777', 'mobile-number-formatted': DRIVERS_NUMBER });

  for (const limit of db.all('shift-set-time-card-constraints')) limit.remove();
  for (const constrained of db.all('rate-agreements'))
    db.add('shift-set-time-card-constraints', {
      name: 'Guarantee',
      constrained,
      status: 'active',
      'constraint-type': 'minimum',
      'shift-set-grouped-by': 'broker',
      'constrained-amount': 2300,
    });
  for (const card of db.all('time-cards')) priceCard(card);
}

function raiseAmounts(db: Rows, sides: readonly Side[]): void {
  const raiseOf = (terms: Row | undefined, row: Row, key: string) => {
    const side = terms?.one('buyer')?.is('customers') ? 'customer' : 'trucker';
    if (sides.includes(side)) row.set({ [key]: row.number(key) * 1.5 });
  };

  for (const rate of db.all('rates')) raiseOf(rate.one('rated'), rate, 'price-per-unit');
  for (const limit of db.all('shift-set-time-card-constraints'))
    raiseOf(limit.one('constrained'), limit, 'constrained-amount');
  for (const card of db.all('time-cards')) priceCard(card);
}

/**
 * Half of the cards have no rates on the user's own side, for which nothing of the other's may stand in. To the others, what
 * their days fell short of was added on both sides: lines whose quantity is money.
 */
function addGapsAndShortfalls(db: Rows, hidden: readonly Side[], raised: readonly Side[]): void {
  for (const { side, key, shortfall: name } of SIDES) {
    const gap = { [`rate-amount-${key}`]: null, [`rate-status-${key}`]: 'missing', [`amount-${key}`]: 0 };
    const [unit] = db.where('service-type-unit-of-measures', { name });
    const quantity = raised.includes(side) ? 60.75 : 40.5;

    for (const [index, card] of db.all('time-cards').entries()) {
      if (index % 2 === 0)
        db.add(LINES, {
          quantifies: card,
          'service-type-unit-of-measure': unit,
          quantity,
          [`quantity-${key}`]: quantity,
          [`rate-amount-${key}`]: 1,
          [`amount-${key}`]: quantity,
        });
      else if (!hidden.includes(side)) for (const line of card.many(LINES)) line.set(gap);
    }
  }
}
