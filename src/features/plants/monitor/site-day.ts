import type { ErrorObject } from '@core/errors/server-error';
import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { metaQuery } from '@data/server/meta-query';
import { Server } from '@data/server/server';
import { Store } from '@data/store/store';
import { type Day, dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { toNumber } from '@lib/numbers/parse-number';
import { compact } from '@lib/values/presence';
import { withoutAbandoned } from '@records/incidents/without-abandoned';
import { plannedMaterials } from '@records/plans/materials/planned-materials';
import type { MaterialSite } from '@records/sites/material-site';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { ChartIncidentRecord } from './records/chart-incidents';
import type { ChartPlan, PlannedMovement } from './records/chart-plan';
import type { ChartTicket } from './records/chart-ticket';
import { PLAN_INCLUDES, TICKET_INCLUDES } from './site-day-includes';
import { loadSitePlans, OFF_CHART_STATUSES, type SitePlan } from './site-plans';

export type GridBy = 'material-type' | 'job-production-plan';

export interface SiteDayProps {
  site: MaterialSite;
  date: Day;
  gridBy: GridBy;
  /** Limits the whole page to one base material. */
  baseMaterial: string;
  isShowingInbound: boolean;
  isShowingOutbound: boolean;
  /** Called with the base materials from which the user can choose. */
  onBaseMaterials: (names: readonly string[]) => void;
}

const INCIDENT_KINDS = ['plant', 'weather'];

/** Stands for the chart of the whole site, where a chart's id is expected. */
export const ALL = 'all';

const PLAN = 'material-site-monitoring.chart.job-production-plan';
const TICKET = 'material-site-monitoring.chart.material-transaction';

/**
 * A site's day: the material that its plans are going to move in and out, and the tickets so far. For another day, make a new
 * one.
 */
export class SiteDay extends ViewState<SiteDayProps> implements Loadable<true> {
  /** The ids of the selected charts. They belong to plans or to material types, depending on `gridBy`. `ALL` selects every one. */
  @tracked accessor selectedChartIds: readonly string[] = [];
  /** The ids of the selected material types. */
  @tracked accessor selectedMaterialTypes: readonly string[] = [];
  @tracked accessor hiddenChartIds: readonly string[] = [];
  @tracked private accessor hasPlans = false;
  @tracked private accessor siteIncidents: readonly ChartIncidentRecord[] = [];

  private readonly store = this.use(Store);
  private readonly queryAll = this.use(QueryAll);

  /**
   * Loads the whole day. Its value is only the time of the load. Read the day's records from the getters below, which change with
   * the store.
   */
  readonly load = computedTask(
    this,
    () => [this.props.site.id, this.props.date],
    function* (): Flow<Date> {
      yield* this.fetch();
      return this.use(Server).now();
    },
  );

  /** The site's plans with their materials and trucks. */
  readonly jobs = computedTask(
    this,
    () => [this.props.site.id, this.props.date],
    function* () {
      return yield* loadSitePlans(this.app, this.props.site, this.props.date);
    },
  );

  /** The page shows the day as soon as its plans are loaded, because a thousand tickets may take longer. */
  get value(): true | undefined {
    return !!this.load.value || this.hasPlans || undefined;
  }

  get isLoading(): boolean {
    return this.load.isLoading;
  }

  get errors(): readonly ErrorObject[] {
    return this.load.errors;
  }

  readonly retry = (): void => this.load.retry();

  override setUp(): void {
    this.watch(
      () => this.baseMaterials,
      (names) => this.props.onBaseMaterials(names),
    );
    // The selected ids belong to plans. They no longer count when the user groups the charts by material, and the other way round.
    this.watch(
      () => this.props.gridBy,
      () => {
        if (this.selectedChartIds.length > 0) this.selectedChartIds = [ALL];
        this.hiddenChartIds = [];
      },
    );
  }

  /** The job sites that belong to this site, such as its own yard. */
  get relatedJobSiteIds(): readonly string[] {
    return this.props.site.idsOf('jobSites');
  }

  /** The day's plans at this site, and those at its job sites. */
  @cached get plans(): ChartPlan[] {
    const { site, date } = this.props;

    return this.store
      .peekAll(PLAN)
      .filter(
        (plan) =>
          plan.startOn === date &&
          !OFF_CHART_STATUSES.has(plan.status) &&
          (this.isRelated(plan.jobSiteId) ||
            this.movementsOf(plan).some((movement) => movement.material_site_id === Number(site.id))),
      );
  }

  /** The incidents of the site, and those of its plans that stopped or slowed a plant. */
  @cached get incidents(): ChartIncidentRecord[] {
    const ofPlans = this.plans
      .flatMap((plan) => plan.incidents)
      .filter(({ kind }) => INCIDENT_KINDS.includes(kind ?? ''));

    return withoutAbandoned(uniqBy([...ofPlans, ...this.siteIncidents], 'id'));
  }

  /** The tickets of the site's plans. */
  @cached get plannedTickets(): ChartTicket[] {
    return this.plans
      .flatMap((plan) => plan.validMaterialTransactions)
      .filter(
        (ticket) =>
          ticket.materialSiteId === this.props.site.id || this.isRelated(ticket.jobProductionPlan?.jobSiteId),
      );
  }

  /** The site's tickets that belong to none of its plans. Their plan may have moved to another site since, or they have none. */
  @cached get otherTickets(): ChartTicket[] {
    const { site, date } = this.props;
    const { branchTimeZoneId } = this.use(NavHierarchy);

    return this.store.peekAll(TICKET).filter((ticket) => {
      const { jobProductionPlanId, jobProductionPlan: plan, transactionAt } = ticket;
      if (ticket.materialSiteId !== site.id || !ticket.materialTypeId || !ticket.isHauled) return false;

      return jobProductionPlanId
        ? plan?.startOn === date && !OFF_CHART_STATUSES.has(plan.status) && !this.plans.includes(plan)
        : transactionAt && dayOf(transactionAt, branchTimeZoneId) === date;
    });
  }

  /** The tickets for all charts: in the directions that the user has selected, and of the selected base material. */
  @cached get gridTickets(): ChartTicket[] {
    const { baseMaterial } = this.props;

    return [...this.otherTickets, ...this.plannedTickets].filter(
      (ticket) =>
        this.isShown(this.isOutboundTicket(ticket)) &&
        (!baseMaterial || ticket.mostLikelyMatchingPlannedMaterialType?.baseQualifiedName === baseMaterial),
    );
  }

  @cached get tickets(): ChartTicket[] {
    return this.gridTickets.filter((ticket) => this.isSelected(this.chartIdOfTicket(ticket)));
  }

  /** The planned movements for all charts, latest first. */
  @cached get gridMovements(): PlannedMovement[] {
    const { site, baseMaterial } = this.props;
    const movements = this.plans
      .flatMap((plan) => this.movementsOf(plan))
      .filter(
        (movement) =>
          (movement.material_site_id === Number(site.id) || this.isRelated(movement.job_site_id)) &&
          this.isShown(this.isOutboundMovement(movement)) &&
          (!baseMaterial || this.typeOf(movement.material_type_id)?.baseQualifiedName === baseMaterial),
      );

    return sortByDescending(movements, 'at');
  }

  @cached get movements(): PlannedMovement[] {
    return this.gridMovements.filter((movement) => this.isSelected(this.chartIdOfMovement(movement)));
  }

  /** The base materials that the day's plans and tickets name. */
  @cached get baseMaterials(): string[] {
    const types = [
      ...this.plans.flatMap((plan) => plan.materialTypes),
      ...compact(this.otherTickets.map((ticket) => ticket.materialType)),
    ];

    return [...new Set(compact(types.map((type) => type.baseQualifiedName)))].toSorted();
  }

  typeOf(id: number | string | null | undefined) {
    return this.store.peek('material-site-monitoring.chart.material-type', id ? String(id) : null);
  }

  planOf(id: string | null | undefined): ChartPlan | undefined {
    return this.store.peek(PLAN, id ?? null);
  }

  get timeZoneId(): Zone {
    return this.props.site.addressTimeZoneId ?? this.use(NavHierarchy).branchTimeZoneId;
  }

  /** Selects one chart. If it is the selected one already, or if the id is empty, this clears the selection. */
  selectChartId(id: string): void {
    this.selectedChartIds = onlyOrNone(this.selectedChartIds, id);
  }

  /** Selects one material type, as `selectChartId` does a chart. */
  selectMaterialType(id: string): void {
    this.selectedMaterialTypes = onlyOrNone(this.selectedMaterialTypes, id);
  }

  get isShowingAllCharts(): boolean {
    return this.selectedChartIds.length === 0 || this.selectedChartIds.includes(ALL);
  }

  isSelected(chartId: string | null | undefined): boolean {
    return this.isShowingAllCharts || this.selectedChartIds.includes(chartId ?? '');
  }

  chartIdOfTicket(ticket: ChartTicket): string | null | undefined {
    return this.props.gridBy === 'material-type'
      ? ticket.mostLikelyMatchingPlannedMaterialType?.id
      : ticket.jobProductionPlanId;
  }

  chartIdOfMovement(movement: PlannedMovement): string | null {
    return this.props.gridBy === 'material-type'
      ? String(movement.material_type_id)
      : movement.job_production_plan_id;
  }

  isOutboundTicket(ticket: ChartTicket): boolean {
    return !ticket.isDumpType && !this.isRelated(ticket.jobProductionPlan?.jobSiteId);
  }

  isOutboundMovement(movement: PlannedMovement): boolean {
    return movement.start_site_type === 'MaterialSite' && !this.isRelated(movement.job_site_id);
  }

  /** Returns a movement's tons. They are positive if it arrives at the site or its yard, and negative if it leaves. */
  signedMovementTons(movement: PlannedMovement): number {
    const tons = toNumber(movement.quantity) ?? 0;

    return this.isOutboundMovement(movement) ? -tons : tons;
  }

  signedTicketTons(ticket: ChartTicket): number {
    return this.isOutboundTicket(ticket) ? -ticket.tons : ticket.tons;
  }

  private movementsOf(plan: ChartPlan): readonly PlannedMovement[] {
    const timed = plan.actualSupplyDemandBalance?.coercedPlannedTransactions ?? [];
    const timedHauls = new Set(timed.map(haulOf));
    const untimed = this.untimedMovements.filter(
      (movement) => movement.job_production_plan_id === plan.id && !timedHauls.has(haulOf(movement)),
    );

    return [...timed, ...untimed];
  }

  /**
   * One movement for each planned material. The server cannot calculate the single loads of some plans, such as those without
   * segments.
   */
  @cached private get untimedMovements(): PlannedMovement[] {
    return (this.jobs.value ?? []).flatMap(untimedMovementsOf);
  }

  private isShown(isOutbound: boolean): boolean {
    return isOutbound ? this.props.isShowingOutbound : this.props.isShowingInbound;
  }

  private isRelated(jobSiteId: string | null | undefined): boolean {
    return !!jobSiteId && this.relatedJobSiteIds.includes(jobSiteId);
  }

  private *fetch(): Flow {
    const { site, date } = this.props;
    const jobSiteIds = this.relatedJobSiteIds.join(',');
    const meta = metaQuery('material-transaction', 'material_type_display_name');
    const plansOf = (filter: object) => this.queryAll.perform(PLAN, { filter, include: PLAN_INCLUDES, meta });

    yield* plansOf({ 'start-on': date, 'material-site': site.id });
    if (jobSiteIds) yield* plansOf({ 'start-on': date, 'job-site': jobSiteIds });
    this.hasPlans = true;

    const incidents = yield* this.queryAll.perform('material-site-monitoring.chart.incident', {
      filter: { 'start-on-min': date, 'start-on-max': date, subject: `MaterialSite|${site.id}` },
      include: 'subject,created-by',
      meta: metaQuery('job-production-plan', '_default'),
    });
    if (incidents.length > 0 || this.siteIncidents.length > 0) this.siteIncidents = incidents;

    // A colleague may have abandoned a plan since the last load. It is loaded again, so that it disappears from the chart.
    const plans = this.plans;
    if (plans.length > 0) yield* plansOf({ status: 'abandoned', id: plans.map(({ id }) => id).join(',') });

    yield* this.queryAll.perform(TICKET, {
      filter: {
        'transaction-date': date,
        'material-site': site.id,
        'not-id': this.plannedTickets.map(({ id }) => id).join(','),
      },
      include: TICKET_INCLUDES,
      meta,
    });
  }
}

/** Returns a list with only this id. If the id is empty or selected already, the list is empty. */
function onlyOrNone(selected: readonly string[], id: string): string[] {
  return id && !selected.includes(id) ? [id] : [];
}

/** Two plants can supply a plan with the same material. So a material alone does not say which of its loads have times. */
function haulOf({ material_type_id: type, material_site_id: site }: PlannedMovement): string {
  return `${type ?? ''} ${site ?? ''}`;
}

function untimedMovementsOf(plan: SitePlan): PlannedMovement[] {
  return plannedMaterials(plan).map(({ materialType, materialSiteId, direction, tons, loads }) => ({
    at: null,
    quantity: tons,
    loads,
    material_site_id: Number(materialSiteId) || null,
    material_type_id: Number(materialType.id),
    // The direction may be unknown. The material then counts as outbound, as such a ticket does.
    start_site_type: direction === 'inbound' ? 'JobSite' : 'MaterialSite',
    job_production_plan_id: plan.id,
    job_site_id: plan.jobSiteId,
  }));
}
