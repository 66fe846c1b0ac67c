import { cached } from '@core/reactive/cached';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { type Absence, type Absences, loadAbsences } from '@features/plans/crew-clashes/absences';
import { type Day, daysBetween } from '@lib/dates/day';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { LaborerLoader } from '@records/crews/laborer-loader';
import { EquipmentLoader } from '@records/equipment/equipment-loader';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { CrewCalendarScreen } from '../calendar-screen';
import { type DayDemand, demandOnDay } from './day-demand';

export type MonitoredRequirement =
  RecordOf<`crew-requirement.monitoring.${'labor' | 'equipment'}-requirement`>;

type Kind = 'labor' | 'equipment';

interface Resource {
  readonly classificationId: string | null;
  readonly classificationName: string | null | undefined;
  readonly resourceIdentifier: string | null;
  readonly isRented: boolean;
}

export interface DemandRow {
  key: string;
  kind: Kind;
  name: string;
  days: readonly (DayDemand & { requirements: readonly MonitoredRequirement[] })[];
}

const INCLUDES = 'job-production-plan,job-production-plan.customer,resource,resource-classification';

/** Compares the requirements of each day with the customer's crews. Each classification has a row. */
export class CrewDemand extends ViewState<{ screen: CrewCalendarScreen; customerId: string }> {
  readonly loadTask = modelTask(this, function* (): Flow<
    Absences & { requirements: MonitoredRequirement[] }
  > {
    const { screen, customerId } = this.props;
    const { days } = screen;
    const queryAll = this.use(QueryAll);

    const query = {
      filter: {
        customer: customerId,
        'start-on-effective-min': days.startOn,
        'start-on-effective-max': days.endOn,
      },
      include: INCLUDES,
    };
    const [labor, equipment] = yield* all([
      queryAll.perform('crew-requirement.monitoring.labor-requirement', query),
      queryAll.perform('crew-requirement.monitoring.equipment-requirement', query),
    ]);

    return {
      ...(yield* loadAbsences(this, days, customerId)),
      requirements: [...labor, ...equipment].filter(
        ({ jobProductionPlan: plan }) => plan && !plan.isTemplate && !isCalledOff(plan),
      ),
    };
  });

  override setUp(): void {
    // Loads from scratch. Otherwise, the new days would seem to need nobody until their requirements arrive.
    this.watch(
      () => [this.props.screen.days, this.props.customerId],
      () => this.loadTask.start(),
    );
  }

  /** The lists of crews, which other screens use, too. The demand is counted once all of them are loaded. */
  private get parts(): readonly Loadable<unknown>[] {
    const { branchId } = this.use(NavHierarchy);
    const laborers = this.use(LaborerLoader);

    return [
      this.loadTask,
      laborers.forCustomer(this.props.customerId),
      laborers.forBranch(branchId),
      this.use(EquipmentLoader).forBranch(branchId),
    ];
  }

  get table(): Loadable<readonly DemandRow[]> {
    const { parts } = this;
    const failed = parts.filter(({ errors }) => errors.length > 0);

    return {
      value: parts.every(({ value }) => value) ? this.rows : undefined,
      isLoading: parts.some(({ isLoading }) => isLoading),
      errors: failed.flatMap(({ errors }) => errors),
      retry: () => failed.forEach((part) => part.retry()),
    };
  }

  @cached get days(): Day[] {
    const { startOn, endOn } = this.props.screen.days;

    return daysBetween(startOn, endOn);
  }

  @cached private get rows(): DemandRow[] {
    const { screen, customerId } = this.props;
    const loaded = this.loadTask.value;
    if (!loaded) return [];

    const { branchId } = this.use(NavHierarchy);
    const laborers = (this.use(LaborerLoader).forCrewsOf(customerId, branchId).value ?? []).map(
      (laborer) => ({
        classificationId: laborer.classificationId,
        classificationName: laborer.classificationName,
        // An absence holds for the person, not for one of their classifications.
        resourceIdentifier: laborer.userId,
        isRented: false,
      }),
    );
    const machines = (this.use(EquipmentLoader).forBranch(branchId).value ?? [])
      .filter(
        ({ organizationModelName, organizationId }) =>
          organizationModelName === 'broker' || organizationId === customerId,
      )
      .map((piece) => ({
        classificationId: piece.classificationId,
        classificationName: piece.classificationName,
        resourceIdentifier: piece.id,
        isRented: Boolean(piece.isRented),
      }));

    return [
      ...(screen.crewType === 'equipment' ? [] : this.rowsOf('labor', laborers, loaded.laborers)),
      ...(screen.crewType === 'labor' ? [] : this.rowsOf('equipment', machines, loaded.equipment)),
    ];
  }

  private rowsOf(kind: Kind, resources: readonly Resource[], absences: readonly Absence[]): DemandRow[] {
    const { timeZoneId } = this.use(NavHierarchy);
    const requirements = (this.loadTask.value?.requirements ?? []).filter((each) =>
      each.modelName.endsWith(`${kind}-requirement`),
    );
    const byClassification = groupToMap(requirements, (each) => each.classificationId ?? '');
    const resourcesOf = groupToMap(resources, (each) => each.classificationId ?? '');

    const rows = [...new Set([...resourcesOf.keys(), ...byClassification.keys()])].map((id): DemandRow => {
      const own = resourcesOf.get(id) ?? [];
      const asked = byClassification.get(id) ?? [];
      const ids = new Set(own.map(({ resourceIdentifier }) => resourceIdentifier));
      const away = absences.filter(({ resourceId }) => ids.has(resourceId));

      return {
        key: `${kind}/${id}`,
        kind,
        name: own[0]?.classificationName ?? asked[0]?.resourceClassification?.name ?? 'Unclassified',
        days: this.days.map((day) => {
          const onDay = asked.filter((each) => each.startOnEffective === day);
          return { ...demandOnDay(day, timeZoneId, onDay, own, away), requirements: onDay };
        }),
      };
    });

    return sortBy(rows, 'name');
  }
}
