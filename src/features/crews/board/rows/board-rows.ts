import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { canWork } from '@lib/hauling/who-can-work';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { LaborerLoader } from '@records/crews/laborer-loader';
import { EquipmentLoader } from '@records/equipment/equipment-loader';
import { ClassificationOptions } from '@records/option-lists/classification-options';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { CrewBoard } from '../board';
import { FOREMAN } from '../crew-board-screen';
import type { BoardRow, CrewRow } from './row-rules';

export type Classification = RecordOf<'labor-classification' | 'equipment-classification'>;

/** The people, the machines, the projects or the material sites down the side of the board. */
export class BoardRows extends BoardPart<CrewBoard> {
  /** The laborers of the chosen business unit. Empty if the units have no people of their own. */
  @tracked private accessor businessUnitLaborerIds: ReadonlySet<string> = new Set();

  readonly fetchCrewsTask = modelTask(this, function* (): Flow<readonly BoardRow[]> {
    if (this.board.screen.crewType !== 'equipment') yield* this.fetchBusinessUnitLaborers();
    yield* all(this.lists.map((list): Run<unknown> => list.load()));

    return this.crews;
  });

  /** Reloads the people and machines, because some may have joined or left. */
  readonly reloadTask = task(this, { policy: 'restartable' }, function* (): Flow {
    yield* all(this.lists.map((list): Run<unknown> => list.reload()));
  });

  /** Loads inactive people if no active one has the chosen classification. Those who had it may have left. */
  private readonly fetchInactiveIfNeeded = task(this, { policy: 'restartable' }, function* (): Flow {
    if (!this.isForeignClassification || this.board.screen.crewType !== 'labor') return;

    const loader = this.use(LaborerLoader);
    yield* all(
      this.board.customerIds.map((id) =>
        loader.forCustomer(id, { ...this.unitScope, isInactive: true }).load(),
      ),
    );
  });

  override setUp(): void {
    const { screen } = this.board;

    this.watch(
      () => [this.board.customerIds, screen.crewType, screen.businessUnit],
      this.fetchCrewsTask.reload,
    );
    this.watch(
      () => [this.isForeignClassification, screen.classification, this.board.customerIds],
      this.fetchInactiveIfNeeded.start,
    );
  }

  get rows(): readonly BoardRow[] {
    const { projects, screen } = this.board;
    if (screen.context === 'project') return projects.projects;

    return screen.context === 'material-site' ? projects.materialSites : this.crews;
  }

  /** The customers' people or machines in the chosen classifications. Those who have left show only if nobody else has it. */
  @cached get crews(): CrewRow[] {
    const ids = new Set(this.selectedClassificationIds);
    const { businessUnitLaborerIds: own } = this;
    const crew = this.isForeignClassification ? this.resources : this.resources.filter(canWork);

    return sortBy(
      crew.filter(
        ({ id, crewType, classificationId }) =>
          ids.has(classificationId ?? '') && (crewType !== 'labor' || own.size === 0 || own.has(id)),
      ),
      'classificationName',
      'nickname',
      ({ id }) => Number(id),
    );
  }

  /** The classifications of the customers' crews, sorted by name. */
  @cached get classifications(): Classification[] {
    const held = this.resources.filter(canWork);

    return sortBy(
      uniqBy(compact(held.map((each): Classification | null => each.classification)), 'id'),
      'name',
    );
  }

  /** True if none of the loaded crews has the chosen classification. */
  get isForeignClassification(): boolean {
    const { classification } = this.board.screen;

    return (
      this.fetchCrewsTask.isLoaded &&
      !!classification &&
      classification !== FOREMAN &&
      !this.classifications.some(({ id }) => id === classification)
    );
  }

  @cached get selectedClassificationIds(): readonly string[] {
    const { classification, context } = this.board.screen;
    if (context !== 'crew') return [];
    if (classification && classification !== FOREMAN) return [classification];

    return this.classifications
      .filter(({ name }) => classification !== FOREMAN || /foreman/i.test(name ?? ''))
      .map(({ id }) => id);
  }

  /**
   * Returns false for people without a row: they have left, were promoted, or are lent by the branch. Their plans must still
   * show.
   */
  hasRowFor({ classificationId, resourceId }: AssignableRequirement): boolean {
    return !this.fetchCrewsTask.isLoaded || this.places.has(placeKey(classificationId, resourceId));
  }

  @cached private get places(): ReadonlySet<string> {
    return new Set(this.crews.map(({ classificationId, id }) => placeKey(classificationId, id)));
  }

  /** Returns how many people or machines of a classification can work on that day. */
  availableIn(classificationId: string, day: Day): number {
    const crew = this.workforce.filter((each) => each.classificationId === classificationId && canWork(each));

    return crew.length - this.board.absences.countOn(day, crew);
  }

  /** All classifications of people, or of machines. They load when the user opens the list. */
  get allClassifications() {
    const options = this.use(ClassificationOptions);

    return this.board.screen.crewType === 'equipment' ? options.equipment : options.labor;
  }

  /** The customers' own people or machines. */
  @cached private get resources(): readonly CrewRow[] {
    return this.workforce.filter(({ organizationModelName }) => organizationModelName === 'customer');
  }

  /** The customers' people or machines, and those that the branch lends them. */
  @cached private get workforce(): readonly CrewRow[] {
    const { customerIds, screen } = this.board;
    const { branchId } = this.use(NavHierarchy);
    const type = screen.crewType === 'equipment' ? 'equipment-for-selection' : 'laborer-for-selection';
    const held: readonly CrewRow[] = this.use(Store).peekAll(type);

    return held.filter(({ organizationModelName: kind, organizationId: id }) =>
      kind === 'customer' ? customerIds.includes(id ?? '') : kind === 'broker' && id === branchId,
    );
  }

  private get lists() {
    const { customerIds, screen } = this.board;

    return customerIds.map((id) =>
      screen.crewType === 'equipment'
        ? this.use(EquipmentLoader).forOwner(`Customer|${id}`)
        : this.use(LaborerLoader).forCustomer(id, this.unitScope),
    );
  }

  private get unitScope(): { businessUnitId?: string } {
    return this.businessUnitLaborerIds.size > 0 ? { businessUnitId: this.board.screen.businessUnit } : {};
  }

  private *fetchBusinessUnitLaborers(): Flow {
    const { businessUnit } = this.board.screen;

    const links = businessUnit
      ? yield* this.use(QueryAll).perform('business-unit-laborer', {
          filter: { 'business-unit': businessUnit },
        })
      : [];
    this.businessUnitLaborerIds = new Set(compact(links.map(({ laborerId }) => laborerId)));
  }
}

const placeKey = (classificationId: string | null, resourceId: string | null) =>
  [classificationId, resourceId].join('-');
