import type { Row, Rows } from '@demo/database/row';
import { Random } from '@demo/engine/random';
import { weekdayOf } from '@lib/dates/day';
import { range } from '@lib/lists/range';
import { addInvoiceHistory } from '../invoices/accounting.seed';
import { driversOf } from '../people/members';
import { addPlan } from '../plans/add-plan';
import type { KindOfWork } from '../plans/kinds-of-work';
import { Lookups } from '../plans/lookups';
import { addTicket } from '../tickets/add-ticket';
import { LINES, shiftOn, SIDES } from '../time-cards/pricing';
import { addLine } from '../time-cards/time-cards.seed';
import { type Crew, crewsOfWeek } from './busy-weeks';
import { plannedCycleMinutesOf } from './plan-summaries';

const WEEKS = 61;
const LOADS_PER_TRUCK = 4;
const HALF_DAY = { tonsPerLoad: 21, hours: [4, 5, 6] };
const FULL_DAY = { tonsPerLoad: 26, hours: [7, 8, 9] };
const CARDS_PER_HELD_HOUR = 7;
const HELD_HOUR_PRICES = { customer: 95, broker: 85 };
const FIRST_TICKET_NUMBER = 310_000;
const MATERIALS = [
  ['Patching', 'Binder', 'Tri-Axle'],
  ['Surface Paving', 'Surface', 'Live Bottom'],
  ['Stone Base', 'CA-6', 'Quad Axle'],
] as const;

/**
 * Adds a small finished plan for each week of the last 14 months, in each branch, so that reports have a past. It must run after all
 * seeds. A test that needs it says so: `prepare: ({ db }) => addHistory(db)`.
 *
 * With `isBusy`, the past weeks have as much work as the seeded one, and less in winter. Charts look real only then, but it takes two
 * seconds.
 */
export function addHistory(db: Rows, { isBusy = false } = {}): void {
  const history = new History(db);
  const seededCardCount = db.all('time-cards').length;
  const monday = db.calendar.day(-((weekdayOf(db.calendar.today) + 6) % 7));

  for (const branch of db.all('brokers')) {
    const sites = branch
      .many('customers.job-sites')
      .filter((site) => !site.one('customer')?.flag('is-only-for-equipment-movement'));

    for (const week of sites.length > 0 ? range(isBusy ? 1 : 2, WEEKS).toReversed() : []) {
      if (isBusy) history.addWeek(branch, sites, db.calendar.day(-7 * week, monday));
      else {
        const day = db.calendar.day(history.random.integer(0, 4) - 7 * week, monday);
        history.addDay(history.random.pick(sites), day);
      }
    }
  }

  addInvoiceHistory(db, db.all('time-cards').slice(seededCardCount));
  addLateStart(db);
}

/** Delays the start of yesterday's first job, because of a broken plant. */
function addLateStart(db: Rows): void {
  const plan = db
    .where('job-production-plans', { 'start-on': db.calendar.day(-1) })
    .find(
      (each) => ['approved', 'complete'].includes(each.text('status')) && each.number('planned-tons') > 0,
    );
  if (!plan) return;

  const startAt = plan.text('start-at');
  db.add('production-incidents', {
    subject: plan,
    'job-production-plan': plan,
    kind: 'plant',
    description: 'The burner would not light',
    status: 'closed',
    'start-at': db.calendar.minutesAfter(-20, startAt),
    'end-at': db.calendar.minutesAfter(35, startAt),
    'created-by': plan.one('planner'),
  });
}

class History {
  readonly random = new Random('history');
  readonly #lookups = new Lookups();
  readonly #drivers = new Map<Row, Map<Row, Row[]>>();
  #ticketNumber = FIRST_TICKET_NUMBER;

  constructor(private readonly db: Rows) {}

  addWeek(branch: Row, sites: readonly Row[], monday: string): void {
    const { random } = this;
    const crews = crewsOfWeek(monday, this.#driversIn(branch), { calendar: this.db.calendar, random });

    for (const { day, ...crew } of crews) this.addDay(random.pick(sites), day, crew);
  }

  /** Adds a plan with its shifts. The crew works a full day. Without a crew, a few trucks work half a day. */
  addDay(jobSite: Row, day: string, crew?: Crew): void {
    const { db, random } = this;
    const [name, material, trailer] = random.pick(MATERIALS);
    const truckCount = crew?.truckCount ?? random.integer(1, 3);
    const { tonsPerLoad, hours } = crew ? FULL_DAY : HALF_DAY;
    const tons = truckCount * LOADS_PER_TRUCK * tonsPerLoad;
    const work: KindOfWork = {
      name,
      trailer,
      startTime: random.pick(['06:30', '07:00', '08:00']),
      steps: [{ description: name, material, tons, perHour: tons / random.pick(hours) }],
    };

    const customer = jobSite.one('customer');
    const contractors = db.where('contractors', { broker: customer?.one('broker') });
    const createdAt = db.calendar.minutesAfter(-3 * 24 * 60, `${day}T15:00:00.000Z`);
    const values = {
      status: 'complete',
      'start-on': day,
      'created-at': createdAt,
      'updated-at': createdAt,
      'business-unit': db.where('business-unit-customers', { customer })[0]?.one('business-unit'),
      contractor: contractors.length > 0 && random.chance(0.4) ? random.pick(contractors) : undefined,
    };

    const plan = addPlan(jobSite, values, work, this.#lookups);
    for (const shift of this.#addShifts(plan, truckCount, crew?.trucker))
      this.#work(plan, shift, tonsPerLoad);
  }

  /** Returns the drivers of each trucker. The branch's last trucker is new, and so has no past work. */
  #driversIn(branch: Row): Map<Row, Row[]> {
    let drivers = this.#drivers.get(branch);
    if (!drivers) {
      const truckers = branch.many('truckers');
      const known = truckers.length > 1 ? truckers.slice(0, -1) : truckers;
      drivers = new Map(known.map((trucker) => [trucker, driversOf(trucker)]));
      this.#drivers.set(branch, drivers);
    }
    return drivers;
  }

  #addShifts(plan: Row, count: number, givenTrucker: Row | undefined): Row[] {
    const { db, random } = this;
    const [job, branch] = [plan.one('zombie-job'), plan.one('broker')];
    const drivers = branch ? this.#driversIn(branch) : new Map<Row, Row[]>();
    const trucker = givenTrucker ?? random.pick([...drivers.keys()]);
    const accepted = { job, status: 'accepted', 'created-at': plan.get('created-at') };

    const order = db.add('customer-tenders', { ...accepted, buyer: plan.one('customer'), seller: branch });
    const tender = db.add('broker-tenders', { ...accepted, buyer: branch, seller: trucker });
    const planned = {
      job,
      'start-at': plan.get('start-at'),
      'end-at': plan.get('end-at'),
      'start-site': plan.one('start-site'),
      'trailer-classification': plan.one('trailer-classifications'),
      'is-managed': true,
    };

    return random.sample(drivers.get(trucker) ?? [], count).map((driver) => {
      const shared = {
        'job-schedule-shift': db.add('job-schedule-shifts', planned),
        'is-expecting-time-card': true,
      };
      db.add('tender-job-schedule-shifts', { ...shared, tender: order });

      return db.add('tender-job-schedule-shifts', {
        ...shared,
        tender,
        'seller-operations-contact': driver,
        'trucker-shift-set': db.add('trucker-shift-sets', { 'odometer-unit-of-measure': 'mile' }),
      });
    });
  }

  /** Some drivers check in late and some not at all; all of them haul and are paid. */
  #work(plan: Row, shift: Row, tonsPerLoad: number): void {
    const { db, random } = this;
    const driver = shift.one('seller-operations-contact');

    if (random.chance(0.9)) {
      const at = db.calendar.minutesAfter(random.integer(-25, 6), shift.text('start-at'));
      const checkIn = { kind: 'ready_to_work', 'occurred-at': at, 'created-at': at, 'created-by': driver };
      db.add('service-events', { ...checkIn, 'tender-job-schedule-shift': shift });
    }

    this.#haul(plan, shift, tonsPerLoad);
    this.#addCard(shift);
  }

  #haul(plan: Row, shift: Row, tonsPerLoad: number): void {
    const { db, random } = this;
    const materialSite = plan.one('job-production-plan-segments.material-site');
    const materialType = plan.one('job-production-plan-segments.material-type');
    if (!materialSite || !materialType) return;

    // These few loads stand for a day's work, so a cycle is shorter than the time between them.
    const pace = random.decimal(0.85, 1.1);
    const minutesBetweenLoads = Math.round(((plan.number('span-hours') * 60) / LOADS_PER_TRUCK) * pace);
    const cycleMinutes = Math.round(plannedCycleMinutesOf(plan) * pace);
    const startAt = shift.text('start-at');
    const trip = {
      'tender-job-schedule-shift': shift,
      origin: materialSite,
      destination: plan.one('job-site'),
    };
    const ticket = {
      source: shift.one('seller-operations-contact'),
      'job-production-plan': plan,
      'sales-customer': plan.one('customer'),
    };

    for (const index of range(1, LOADS_PER_TRUCK - random.pick([1, 0, 0, 0]))) {
      const at = db.calendar.minutesAfter(8 + (index - 1) * minutesBetweenLoads, startAt);
      const tons = random.decimal(tonsPerLoad - 1, tonsPerLoad + 1.5);

      addTicket(
        db,
        { at, tons, materialSite, materialType, status: 'accepted', ticketNumber: ++this.#ticketNumber },
        {
          ...ticket,
          'cycle-minutes': index > 1 ? cycleMinutes : null,
          trip: db.add('trips', { ...trip, 'origin-at': at }),
        },
      );
    }
  }

  #addCard(shift: Row): void {
    const { db, random } = this;
    const endAt = db.calendar.minutesAfter(random.integer(-1, 3) * 15, shift.text('end-at'));

    const card = db.add('time-cards', {
      'tender-job-schedule-shift': shift,
      'broker-tender': shift.one('tender'),
      status: 'approved',
      'ticket-number': String(++this.#ticketNumber),
      'start-at': shift.text('start-at'),
      'end-at': endAt,
      'is-processed': true,
      'created-at': endAt,
    });
    for (const unit of card.many('job.service-type-unit-of-measures')) addLine(card, unit);
    if (Number(card.id) % CARDS_PER_HELD_HOUR === 0) this.#addHeldHour(card);

    const minutesAfterEnd = { submitted: random.integer(5, 240), approved: random.integer(300, 1800) };
    for (const [status, minutes] of Object.entries(minutesAfterEnd)) {
      const changedAt = db.calendar.minutesAfter(minutes, endAt);
      db.add('time-card-status-changes', { 'time-card': card, status, 'changed-at': changedAt });
    }
  }

  /** Adds an hour of waiting, which has a rate of its own. */
  #addHeldHour(card: Row): void {
    const [unit] = this.db.where('service-type-unit-of-measures', { name: 'Transportation Held Hour' });
    const values = SIDES.map((side) => {
      const price = HELD_HOUR_PRICES[side];
      addTenderRate(shiftOn(card, side)?.one('tender'), unit, price);

      return { [`quantity-${side}`]: 1, [`rate-amount-${side}`]: price, [`amount-${side}`]: price };
    });

    this.db.add(LINES, {
      quantifies: card,
      'service-type-unit-of-measure': unit,
      quantity: 1,
      'show-on-time-card': true,
      ...Object.assign({}, ...values),
    });
  }
}

function addTenderRate(tender: Row | undefined, unit: Row | undefined, price: number): void {
  if (!tender || tender.one('rates')) return;

  const rate = tender.db.add('rates', {
    rated: tender,
    status: 'active',
    'service-type-unit-of-measure': unit,
    'price-per-unit': price,
  });
  tender.set({ rates: [rate] });
}
