import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { startPoll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { loadAbsencesOfDay } from '@features/plans/crew-clashes/absences';
import {
  CONFIRMATION_META,
  type CrewView,
  ofKind,
  type ReadOnlyRequirement,
  rereadCrew,
} from '@features/plans/roster/read-only-crew';
import type { Day } from '@lib/dates/day';
import { MS_PER_MINUTE } from '@lib/dates/instant';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { compact } from '@lib/values/presence';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const PLAN = 'crew-requirement.read-only.job-production-plan';
type CrewPlan = RecordOf<typeof PLAN>;

export const REFRESH_MINUTES = 20;
const OPENING_PAUSE_MS = 50;

const INCLUDES = [
  'customer',
  'labor-requirements.user',
  ...['labor', 'equipment'].flatMap((kind) =>
    ['resource', 'resource-classification', 'crew-assignment-confirmation'].map(
      (part) => `${kind}-requirements.${part}`,
    ),
  ),
];

export interface CrewOfDayProps {
  /** If missing, this is today. */
  selectedDate?: Day;
  isOpen: boolean;
}

/** The store also has the crews of plans that were called off. */
const isExpected = ({ isAssigned, jobProductionPlan: plan }: ReadOnlyRequirement) =>
  isAssigned && APPROVED_STATUSES.has(plan?.status);

/** Returns true if somebody starts to work there that day. */
export function isAssignedOn(requirement: ReadOnlyRequirement, day: Day): boolean {
  return requirement.startOnEffective === day && isExpected(requirement);
}

/** The people and machines on a day's approved and complete plans. They load only while the panel is open. */
export class CrewOfDay extends ViewState<CrewOfDayProps> {
  @tracked accessor searchQuery = '';
  @tracked accessor crewView: CrewView = 'both';

  readonly fetchPlansTask = task(this, { policy: 'restartable', captureErrors: true }, function* (): Flow<
    readonly CrewPlan[]
  > {
    yield* sleep(OPENING_PAUSE_MS);
    if (!this.props.isOpen) return [];

    const plans = yield* this.use(QueryAll).perform(PLAN, {
      filter: { 'start-on': this.day, status: APPROVED_STATUSES.text, 'has-crew-requirements': true },
      sort: 'start-time',
      include: INCLUDES,
      meta: { ...CONFIRMATION_META, job_production_plan: 'current_user_can_update' },
    });
    const returned = plans.flatMap((plan) => [...plan.laborRequirements, ...plan.equipmentRequirements]);

    yield* rereadCrew(this, { shown: this.assignedRequirements, returned });
    return plans;
  });

  /** Who is sick and what is in the workshop, which is often known only after the crew was chosen. */
  readonly absences = computedTask(
    this,
    () => ({ day: this.day, customers: this.customers }),
    ({ day, customers }) => loadAbsencesOfDay(this, day, customers),
  );

  override setUp(): void {
    this.watch(
      () => this.props.isOpen && this.day,
      (openDay) => openDay && this.fetchPlansTask.start(),
    );
    startPoll(this, { every: REFRESH_MINUTES * MS_PER_MINUTE }, () => this.fetchPlansTask.perform());
  }

  get day(): Day {
    return this.props.selectedDate ?? this.use(NavHierarchy).today;
  }

  /** People first, then machines. In each group, the latest start comes first. */
  get filteredRequirements(): ReadOnlyRequirement[] {
    return ofKind(this.assignedRequirements, this.crewView).filter((each) => this.matchesSearch(each));
  }

  /** The plans that need a crew, but have nobody yet. */
  get plansWithoutCrew(): CrewPlan[] {
    const staffed = new Set(this.assignedRequirements.map((each) => each.jobProductionPlan));

    return (this.fetchPlansTask.lastValue ?? []).filter(
      (plan) => plan.startOn === this.day && APPROVED_STATUSES.has(plan.status) && !staffed.has(plan),
    );
  }

  private get customers() {
    const plans = this.fetchPlansTask.lastValue ?? [];

    return uniq(compact(plans.map(({ customer }) => customer))).map(({ id, brokerId }) => ({ id, brokerId }));
  }

  /** The crew of a night job is listed on the day of its plan, too, although it may only start after midnight. */
  private get assignedRequirements(): ReadOnlyRequirement[] {
    const store = this.use(Store);

    return [
      store.peekAll('crew-requirement.read-only.labor-requirement'),
      store.peekAll('crew-requirement.read-only.equipment-requirement'),
    ].flatMap((held: readonly ReadOnlyRequirement[]) =>
      sortByDescending(
        held.filter(
          (each) =>
            isExpected(each) && [each.startOnEffective, each.jobProductionPlan?.startOn].includes(this.day),
        ),
        'startAtEffective',
      ),
    );
  }

  private matchesSearch(requirement: ReadOnlyRequirement): boolean {
    const query = this.searchQuery.trim();
    const texts = [
      requirement.resource?.nickname,
      requirement.crewType === 'equipment' ? requirement.resource?.externalId : null,
      requirement.classificationName,
      requirement.jobProductionPlan?.jobName,
    ];

    return !query || texts.some((text) => containsText(text, query));
  }
}
