import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { fewAtOnce } from '@data/loading/few-at-once';
import { QueryAll } from '@data/loading/query-all';
import { poll } from '@data/polling/poll';
import type { IncludeTree } from '@data/records/includes';
import { afterPage } from '@data/server/after-page';
import { addDays, type Day } from '@lib/dates/day';
import { addMinutes, inZone } from '@lib/dates/instant';
import { readersZone } from '@lib/dates/zone';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { SessionUser } from '@session/user/session-user';
import type { DateTime } from 'luxon';
import { AttentionList } from './attention-list';

/** Lets the page's own requests go first. */
const FIRST_COUNT_DELAY = 10_000;
const COUNT_INTERVAL = 300_000;

const CHECK_IN_LEAD_MINUTES = 30;
const CHECK_IN_WINDOW_HOURS = 14;

const SHIFT_INCLUDES: IncludeTree = [
  { 'job-schedule-shift': [{ job: ['job-site'] }, 'broker', 'customer', 'accepted-trucker'] },
  'seller-operations-contact',
  'service-events',
  { trailer: ['trailer-classification'] },
  'tractor',
];

/**
 * Counts and lists the records that wait for the signed-in user, such as invoices to process. The bell shows them on every
 * screen.
 */
export class Attention extends Service {
  /** Whether the panel that lists everything is open. */
  @tracked accessor isOpen = false;

  /**
   * Only the action items due by this day. A number counts the days from today, so that it also holds after midnight. "unknown"
   * stands for those without a day.
   */
  @tracked accessor actionItemsDueBy: Maybe<Day | number> = null;

  readonly actionItems: AttentionList<RecordOf<'action-item'>> = new AttentionList(
    this,
    () => this.loadActionItems(),
    ({ isCompleted, isActionItemDeleted }) => !isCompleted && !isActionItemDeleted,
  );

  /** Accepted shifts that start soon or have started, and whose drivers have not said that they are ready. */
  readonly shiftsWithoutCheckIn: AttentionList<RecordOf<'tender-job-schedule-shift'>> = new AttentionList(
    this,
    () => this.loadShiftsWithoutCheckIn(),
    ({ readyToWorkServiceEvent, cancelledAt }) => !readyToWorkServiceEvent && !cancelledAt,
  );

  readonly unprocessedBatches: AttentionList<RecordOf<'organization-invoices-batch'>> = new AttentionList(
    this,
    () => this.loadUnprocessedBatches(),
    ({ status }) => status !== 'processed',
  );

  /** Leaves out an invoice that was voided before it reached the accounting: no batch can take it. */
  readonly unprocessedInvoices: AttentionList<RecordOf<'broker-invoice'>> = new AttentionList(
    this,
    () => this.loadUnprocessedInvoices(),
    (invoice) => invoice.isBatchableFor('broker'),
  );

  /** Loads all lists again. A list that fails says so in the panel, and keeps its last count. */
  readonly refreshTask = task(this, function* (): Flow {
    // The user's memberships decide which lists there are. Only the action items are for everybody.
    yield* settled(this.use(SessionUser).membershipOptions.wait());
    yield* fewAtOnce(this.lists.map((list) => () => settled(list.load())));
  });

  /** Keeps the counts current for as long as its caller runs. */
  readonly followTask = task(this, { policy: 'drop' }, function* (): Flow {
    yield* afterPage(this, FIRST_COUNT_DELAY);
    yield* poll(this, { every: COUNT_INTERVAL, startsAtOnce: true }, () => this.refreshTask.perform());
  });

  /** Undefined before the first load. */
  get count(): number | undefined {
    const counts = this.lists.flatMap(({ count }) => count ?? []);

    return counts.length > 0 ? counts.reduce((total, count) => total + count) : undefined;
  }

  get watchesShifts(): boolean {
    return this.use(SessionUser).isBrokerOrTruckerManager;
  }

  /** Members of a branch can follow what drivers write. */
  get watchesDrivers(): boolean {
    const { isAdmin, membershipOptions } = this.use(SessionUser);
    return isAdmin || membershipOptions.hasAccessToAnyBroker;
  }

  get managesCustomers(): boolean {
    return this.use(SessionUser).membershipOptions.customerMemberships.some(({ isManager }) => isManager);
  }

  /** The label of a button that opens the panel. */
  get label(): string {
    return this.count ? `Notifications: ${countOf(this.count, 'item')}` : 'Notifications';
  }

  readonly toggle = (): void => {
    this.isOpen = !this.isOpen;
    if (this.isOpen) this.refreshTask.start();
  };

  private get lists(): Pick<AttentionList<unknown>, 'count' | 'load'>[] {
    return [
      this.actionItems,
      ...(this.watchesShifts ? [this.shiftsWithoutCheckIn] : []),
      ...(this.managesCustomers ? [this.unprocessedBatches, this.unprocessedInvoices] : []),
    ];
  }

  private *loadActionItems(): Flow<RecordOf<'action-item'>[]> {
    const chosen = this.actionItemsDueBy;
    const today = this.use(DateTimeFormatter).readersToday();
    const dueBy = typeof chosen === 'number' ? addDays(today, chosen) : chosen;

    return yield* this.use(QueryAll).perform('action-item', {
      filter: {
        'team-member': this.use(SessionUser).userId,
        'is-completed': false,
        ...(dueBy === 'unknown' ? { 'due-on': '' } : dueBy && { 'due-on-max': dueBy }),
      },
      sort: '-updated-at',
      include: [
        'responsible-person',
        'responsible-organization',
        { 'action-item-team-members': ['user'] },
        { comments: ['created-by', 'file-attachments'] },
      ],
    });
  }

  private *loadShiftsWithoutCheckIn(): Flow<RecordOf<'tender-job-schedule-shift'>[]> {
    const clock = this.use(Clock);
    const latestStart = inZone(addMinutes(clock.now(), CHECK_IN_LEAD_MINUTES), readersZone(clock));

    return yield* this.use(QueryAll).perform('tender-job-schedule-shift', {
      filter: {
        cancelled: false,
        'related-tender-status': 'accepted',
        'on-time-card': false,
        'tender-type': 'BrokerTender',
        'shift-starts-before': isoSecond(latestStart),
        'shift-starts-after': isoSecond(latestStart.minus({ hours: CHECK_IN_WINDOW_HOURS })),
        'without-ready-to-work-service-event': true,
      },
      sort: '-start-at',
      include: SHIFT_INCLUDES,
    });
  }

  private *loadUnprocessedBatches(): Flow<RecordOf<'organization-invoices-batch'>[]> {
    const customers = yield* this.managedCustomers();

    return yield* this.use(QueryAll).perform('organization-invoices-batch', {
      ids: { organization: customers.map(({ id }) => `Customer|${id}`) },
      filter: { processed: false },
      sort: '-updated-at',
      include: ['invoices', 'organization', 'organization-invoices-batch-files'],
      // Leaves out the texts of the files, which may be long, because this query is repeated all the time. It also leaves out their
      // status. Otherwise, the page of the batch would take a new file for ready, and download it without its text.
      fields: { 'organization-invoices-batch-files': 'created-at' },
    });
  }

  private *loadUnprocessedInvoices(): Flow<RecordOf<'broker-invoice'>[]> {
    const invoices: RecordOf<'broker-invoice'>[] = [];

    for (const { id, brokerId } of yield* this.managedCustomers())
      invoices.push(
        ...(yield* this.use(QueryAll).perform('broker-invoice', {
          filter: {
            'batch-status': `brokers|${brokerId}|never_processed+failed+revised`,
            buyer: id,
            seller: brokerId,
          },
          sort: '-invoice-date,-updated-at',
          include: ['buyer', 'seller'],
          loadSinglePage: true,
        })),
      );

    return invoices;
  }

  private *managedCustomers(): Flow<{ id: string; brokerId: string }[]> {
    const { membershipOptions } = this.use(SessionUser);
    yield* settled(membershipOptions.wait());

    return membershipOptions.customerMemberships.flatMap(({ isManager, organizationId, brokerId }) =>
      isManager && organizationId && brokerId ? [{ id: organizationId, brokerId }] : [],
    );
  }
}

const isoSecond = (time: DateTime) => time.startOf('second').toISO({ suppressMilliseconds: true });
