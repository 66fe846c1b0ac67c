import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all, sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { DistanceCalculator } from '@data/directions/distance-calculator';
import { QueryAll } from '@data/loading/query-all';
import { proximityFragments } from '@features/driver-movement/tracks/location-fragment';
import { addMinutes } from '@lib/dates/instant';
import { without } from '@lib/lists/membership';
import { uniqBy } from '@lib/lists/uniq';
import { TRUCK_TO_CAR_DRIVING_MINUTES_RATIO } from '@lib/units/distance';
import type { Maybe } from '@lib/values/presence';
import { UnitOptions } from '@records/option-lists/unit-options';
import { compareStructural } from 'mobx';
import { type Ticket, waitFor } from '../chart-props';
import type { MovementChartState } from '../movement-chart-state';
import { matchingTicket, nearestTicket } from './likely-ticket';
import { draftsBy } from './moved-times';
import { type EligiblePair, loadOneClickEligiblePairs } from './one-click-pairs';
import { OneClickTicketCreator } from './one-click-ticket-creator';
import { PseudoTransaction } from './pseudo-transaction';

const PLACEHOLDER_PAUSE = 2000;

const FIRST_INCLUDES = [
  'material-type',
  'job-production-plan',
  'material-unit-of-measure-quantities',
  'material-unit-of-measure-quantities.unit-of-measure',
];

const RELOAD_INCLUDES = [
  'material-site',
  'material-site.material-supplier',
  'material-unit-of-measure-quantities',
  'material-unit-of-measure-quantities.unit-of-measure',
  'material-type',
  'trip',
  'trip.origin',
  'trip.destination',
  'trip.tender-job-schedule-shift',
  'job-production-plan',
];

/** The tickets on the chart, and the plant visits without a ticket. It also creates tickets. */
export class ChartTickets extends ViewState<{ chart: MovementChartState }> {
  @tracked accessor dotBeingDragged: PseudoTransaction | null = null;
  @tracked accessor isOverInvalidateArea = false;
  /** The ticket that the user moved last. If the server refuses the move, the chart shows its errors. */
  @tracked accessor lastMoved: PseudoTransaction | null = null;
  @tracked accessor clickedTicket: Ticket | null = null;

  @tracked accessor isOneClickTicketMode = false;
  @tracked accessor selectedSiteId: Maybe<string>;
  @tracked accessor selectedMaterialTypeId: Maybe<string>;
  /** The time and site of each ticket that is being created. */
  @tracked accessor oneClickFragments: readonly { at: Date; materialSiteId: string }[] = [];

  @tracked private accessor reloaded: readonly Ticket[] | undefined;

  readonly loading = computedTask(
    this,
    () => (this.#chart.props.materialTransactions ? '' : this.#chart.shiftIds.join(',')),
    function* (shiftIds): Flow<Ticket[]> {
      if (!shiftIds) return [];

      return yield* this.use(QueryAll).perform('material-transaction', {
        filter: { tender_job_schedule_shift: shiftIds },
        include: FIRST_INCLUDES.join(','),
        sort: 'transaction-at',
      });
    },
  );

  readonly eligiblePairs = computedTask(
    this,
    () => this.#chart.jobProductionPlans.filter((plan) => plan.tonsPerCycle).map(({ id }) => id),
    (planIds) => loadOneClickEligiblePairs(this.use(QueryAll), planIds),
  );

  /**
   * The minutes that a loaded truck needs to the job site, by the id of the material site. Only sites where drivers make tickets
   * are included.
   */
  readonly halfCycleTimes = computedTask(
    this,
    () => ({ sites: this.eligibleSites, jobSite: this.#chart.jobSite }),
    function* ({ sites, jobSite }): Flow<Map<string, number>> {
      const byCar = yield* all(
        sites.map((site) => this.use(DistanceCalculator).getDrivingMinutes(site, jobSite)),
      );

      return new Map(
        sites.flatMap(({ id }, index) => {
          const minutes = byCar[index];
          return minutes ? [[id, minutes * TRUCK_TO_CAR_DRIVING_MINUTES_RATIO]] : [];
        }),
      );
    },
  );

  readonly afterMaterialTransactionSaveTask = task(this, { captureErrors: true }, function* (): Flow {
    const { afterMaterialTransactionSave } = this.#chart.props;
    if (afterMaterialTransactionSave) return yield* waitFor(afterMaterialTransactionSave);

    this.reloaded = yield* this.use(QueryAll).perform('material-transaction', {
      filter: { tender_job_schedule_shift_id: this.#chart.shiftIds.join(',') },
      include: RELOAD_INCLUDES.join(','),
    });
  });

  /**
   * Creates a ticket for a plant visit. Its time is a minute before the click, so that a click on the departure still counts as
   * part of the visit.
   */
  readonly createMaterialTransactionTask = task(this, function* (pair: EligiblePair, at: Date): Flow {
    const placeholder = { at, materialSiteId: pair.materialSite.id };
    // A double click must not create two tickets.
    if (this.oneClickFragments.some((held) => compareStructural(held, placeholder))) return;

    this.oneClickFragments = [...this.oneClickFragments, placeholder];

    try {
      const unitOfMeasure = yield* this.use(UnitOptions).loadTon();
      const { jobSite, shiftMovement, jobProductionPlans } = this.#chart;
      const [shiftId, quantity] = [
        shiftMovement?.tenderJobScheduleShiftId,
        jobProductionPlans[0]?.tonsPerCycle,
      ];

      if (jobSite && unitOfMeasure && shiftId && quantity) {
        const load = {
          ...pair,
          jobSite,
          quantity,
          unitOfMeasure,
          shiftId,
          transactionAt: addMinutes(at, -1),
        };
        yield* this.use(OneClickTicketCreator).createOneClickTicketTask.performUnlinked(load);
      }

      yield* all([this.afterMaterialTransactionSaveTask.perform(), sleep(PLACEHOLDER_PAUSE)]);
    } finally {
      this.oneClickFragments = without(this.oneClickFragments, placeholder);
    }
  });

  readonly #draftOf = draftsBy(
    (ticket: Ticket) => new PseudoTransaction(ticket, () => this.afterMaterialTransactionSaveTask.perform()),
  );

  get selectedTicket(): Maybe<Ticket> {
    return this.#chart.props.selectedMaterialTransaction ?? this.clickedTicket;
  }

  /** The tickets to draw. An invalidated ticket is left out, unless the page has selected it. */
  @cached get tickets(): Ticket[] {
    const { materialTransactions, selectedMaterialTransaction } = this.#chart.props;
    const tickets = this.reloaded ?? materialTransactions ?? this.loading.value ?? [];

    return tickets.filter((ticket) => ticket.isNotInvalidated || ticket === selectedMaterialTransaction);
  }

  get pseudoTransactions(): PseudoTransaction[] {
    return this.tickets.map(this.#draftOf);
  }

  get eligibleSites() {
    return uniqBy(this.eligiblePairs.value, ({ materialSite }) => materialSite).map(
      (pair) => pair.materialSite,
    );
  }

  get canMakeTickets(): boolean {
    return !this.#chart.props.isReadOnly && !!this.#chart.shiftMovement && this.eligibleSites.length > 0;
  }

  /** The visits to plants during which no ticket was made. Each has the ticket that probably belongs to it. */
  @cached get unticketedVisits() {
    const halfCycleTimes = this.halfCycleTimes.value ?? new Map<string, number>();
    const shortest = halfCycleTimes.size > 0 ? Math.min(...halfCycleTimes.values()) : 0;

    return this.#chart.props.movement.materialSites.flatMap((materialSite) =>
      proximityFragments(this.#chart.track, materialSite, shortest)
        .filter((visit) => !matchingTicket(visit, this.tickets))
        .map((visit) => ({
          ...visit,
          materialSite,
          likelyTicket: nearestTicket(visit, this.tickets, halfCycleTimes.get(materialSite.id)),
        })),
    );
  }

  get pairsOfSelectedSite(): EligiblePair[] {
    return (this.eligiblePairs.value ?? []).filter(
      ({ materialSite }) => materialSite.id === this.selectedSiteId,
    );
  }

  get selectedMaterialTypeSitePair(): EligiblePair | undefined {
    const pairs = this.pairsOfSelectedSite;

    return pairs.length > 1
      ? pairs.find(({ materialType }) => materialType.id === this.selectedMaterialTypeId)
      : pairs[0];
  }

  /** Returns the miles from the job site to a material site. */
  distanceOf(materialSiteId: Maybe<string>): number | undefined {
    return this.#chart.distantSites.find(({ site }) => site.isMaterialSite && site.id === materialSiteId)
      ?.miles;
  }

  readonly setOneClickMode = (isOn: boolean): void => {
    this.isOneClickTicketMode = isOn;
    this.selectedSiteId = isOn ? this.eligibleSites[0]?.id : null;
    this.selectedMaterialTypeId = null;
    this.oneClickFragments = [];

    // The driver may have entered some of the missing tickets since the chart was opened.
    if (isOn) this.afterMaterialTransactionSaveTask.start();
  };

  get #chart(): MovementChartState {
    return this.props.chart;
  }
}
