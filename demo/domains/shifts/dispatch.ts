import type { Row, Values } from '@demo/database/row';
import type { SeedTools } from '@demo/engine/seed';
import { chunk } from '@lib/lists/chunk';
import { driversOf } from '../people/members';

const TRUCKS_PER_TENDER = 3;

const TRUCKER_WITHOUT_ACKNOWLEDGEMENTS = 'Ironwood Cartage';

/** Plays the dispatchers of the demo week: offers shifts to truckers and puts no driver on two shifts of one day. */
export class Dispatch {
  readonly #drivers: ReadonlyMap<Row, Row[]>;
  readonly #busyCountByDayAndTrucker = new Map<string, number>();

  constructor(private readonly tools: SeedTools) {
    this.#drivers = new Map(tools.db.all('truckers').map((trucker) => [trucker, driversOf(trucker)]));
  }

  /** `isLean` leaves out the history and the drivers' answers. */
  tender(job: Row, shifts: readonly Row[], { isLean }: { isLean: boolean }): void {
    const { db, calendar, random } = this.tools;
    const customer = job.one('customer');
    const branch = customer?.one('broker');
    if (!branch || !shifts[0]) return;

    const day = calendar.dayOf(shifts[0].text('start-at'));
    const offeredAt =
      [calendar.at(calendar.day(-1, day), '13:00'), calendar.at(-1, '13:00')].toSorted()[0] ?? '';
    const addTender = (type: string, values: Values, offered: readonly Row[]) => {
      const tender = db.add(type, { job, 'created-at': offeredAt, ...values });
      if (!isLean) this.#addHistory(tender);

      return offered.map((shift) =>
        db.add('tender-job-schedule-shifts', {
          tender,
          'job-schedule-shift': shift,
          'lineup-trailer-classification': shift.one('trailer-classification'),
          'is-expecting-time-card': true,
          'is-expecting-material-transactions': true,
          'trucker-can-create-material-transactions': true,
        }),
      );
    };

    addTender('customer-tenders', { buyer: customer, seller: branch, status: 'accepted' }, shifts);

    for (const group of chunk(shifts, TRUCKS_PER_TENDER)) {
      const isAhead = day > calendar.today;
      const status = isAhead
        ? random.pick(['accepted', 'accepted', 'accepted', 'offered', 'offered', 'rejected'])
        : 'accepted';
      const trucker = this.#leastBusyTrucker(branch, day);
      const offers = addTender('broker-tenders', { buyer: branch, seller: trucker, status }, group);
      if (!trucker || status !== 'accepted') continue;

      for (const offer of offers) {
        const driver = isAhead && random.chance(0.3) ? undefined : this.#nextDriver(trucker, day);
        if (!driver) continue;

        offer.set({
          'seller-operations-contact': driver,
          'seller-operations-contact-assigned-at': calendar.minutesAfter(90, offeredAt),
        });
        if (!isLean) this.#addDriverAnswers(offer, driver);
      }
    }
  }

  #leastBusyTrucker(branch: Row, day: string): Row | undefined {
    const freeDrivers = (trucker: Row) =>
      (this.#drivers.get(trucker)?.length ?? 0) -
      (this.#busyCountByDayAndTrucker.get(`${day}/${trucker.id}`) ?? 0);

    return branch.many('truckers').toSorted((a, b) => freeDrivers(b) - freeDrivers(a))[0];
  }

  #nextDriver(trucker: Row, day: string): Row | undefined {
    const key = `${day}/${trucker.id}`;
    const busyCount = this.#busyCountByDayAndTrucker.get(key) ?? 0;
    this.#busyCountByDayAndTrucker.set(key, busyCount + 1);

    return this.#drivers.get(trucker)?.[busyCount];
  }

  #addHistory(tender: Row): void {
    const { db, calendar } = this.tools;
    const steps = [
      ['offered', 'buyer', 0],
      [tender.text('status'), 'seller', 25],
    ] as const;

    for (const [status, side, minutes] of tender.text('status') === 'offered' ? steps.slice(0, 1) : steps) {
      db.add('tender-status-changes', {
        tender,
        status,
        comment: status === 'rejected' ? 'All our trucks are booked that day.' : null,
        'changed-by': tender.one(`${side}.default-operations-contact`),
        'changed-at': calendar.minutesAfter(minutes, tender.text('created-at')),
      });
    }
  }

  #addDriverAnswers(offer: Row, driver: Row): void {
    const { db, calendar, random } = this.tools;
    const byDriver = { 'tender-job-schedule-shift': offer, 'created-by': driver };

    if (
      random.chance(0.85) &&
      offer.one('tender.seller')?.text('company-name') !== TRUCKER_WITHOUT_ACKNOWLEDGEMENTS
    ) {
      const createdAt = calendar.minutesAfter(
        random.integer(5, 180),
        offer.text('seller-operations-contact-assigned-at'),
      );
      db.add('driver-assignment-acknowledgements', { ...byDriver, driver, 'created-at': createdAt });
    }

    const occurredAt = calendar.minutesAfter(random.integer(-20, 5), offer.text('start-at'));
    const site = offer.one('job-schedule-shift.start-site');
    if (occurredAt > calendar.now) return;

    db.add('service-events', {
      ...byDriver,
      kind: 'ready_to_work',
      'occurred-at': occurredAt,
      'created-at': occurredAt,
      'occurred-latitude': site?.get('address-latitude'),
      'occurred-longitude': site?.get('address-longitude'),
      'miles-to-start-site': random.chance(0.9) ? random.decimal(0.02, 0.3) : random.decimal(1.5, 4),
      'via-gps': random.chance(0.6),
    });
  }
}
