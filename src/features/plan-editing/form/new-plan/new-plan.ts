import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { removeMaterial } from '@features/plan-editing/materials/remove-material';
import { SHIFT_HOURS, ShiftBuilder } from '@features/shifts/editing/shift-builder';
import { addHours } from '@lib/dates/instant';
import { compact, isBlank, type Maybe } from '@lib/values/presence';
import { computeStartAt } from '@records/plans/plan-start';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { projectValues } from '../project-values';
import { MaterialLine } from './material-line';
import { type JobNameCount, popularJobNames } from './popular-job-names';

type StartingValues = Pick<
  NewPlan,
  | 'isTemplate'
  | 'startOn'
  | 'startTime'
  | 'projectId'
  | 'jobSiteId'
  | 'requiresTrucking'
  | 'requiresMaterials'
  | 'isManagingCrewRequirements'
>;

export interface NewPlanSource {
  customerId: string;
  /** Read once. */
  initial?: Partial<StartingValues>;
}

const TEMPLATE_PARTS = [
  'project-manager',
  'job-production-plan-material-types',
  'job-production-plan-material-types.material-type',
  'job-production-plan-material-types.material-site',
  'job-schedule-shifts',
];

const SHORTEST_JOB_NUMBER = 3;
const TYPING_PAUSE_MS = 500;

/** A plan that is being entered. Nothing reaches the store or the server before `save`. */
export class NewPlan extends ViewState<NewPlanSource> {
  @tracked accessor isTemplate = false;
  @tracked accessor templateName: Maybe<string>;
  @tracked accessor templateId: Maybe<string>;
  @tracked accessor jobName: Maybe<string>;
  @tracked accessor jobNumber: Maybe<string>;
  @tracked accessor notes: Maybe<string>;
  @tracked accessor startOn: Maybe<string>;
  @tracked accessor startTime: Maybe<string>;
  @tracked accessor projectId: Maybe<string>;
  @tracked accessor developerId: Maybe<string>;
  @tracked accessor jobSiteId: Maybe<string>;
  @tracked accessor businessUnitId: Maybe<string>;
  @tracked accessor plannerId: Maybe<string> = this.use(SessionUser).userId;
  @tracked accessor projectManagerId: Maybe<string>;
  @tracked accessor requiresTrucking = true;
  @tracked accessor requiresMaterials = true;
  @tracked accessor isManagingCrewRequirements = false;
  @tracked accessor isExpectingSafetyMeeting = false;
  @tracked accessor materials: readonly MaterialLine[] = [];

  readonly shiftBuilder = new ShiftBuilder({ fewestShifts: 0 });

  /** The names that the customer's plans with this job number have, the most frequent first. */
  @tracked accessor jobNameOptions: readonly JobNameCount[] = [];
  /** Where the customer is linked to any, only these are offered. */
  @tracked accessor linkedBusinessUnitIds: readonly string[] = [];

  readonly isNew = true;

  private isManuallySettingJobName = false;

  /** Kept, with the parts below, so that a second try after a refused part makes no twins. */
  private plan: Plan | undefined;
  private sentMaterials: readonly MaterialLine[] = [];
  private savedShiftCount = 0;

  readonly validations: Validations = validations(this, () => ({
    templateName: this.isTemplate && validates.presence(),
    jobSiteId: !this.isTemplate && validates.presence(),
    startOn: !this.isTemplate && validates.presence(),
    startTime: this.plannedShiftCount > 0 && validates.presence(),
    materials: this.requiresMaterials && validates.hasMany(),
    shiftBuilder: this.canHaveShifts && validates.belongsTo(),
  }));

  override setUp(): void {
    Object.assign(this, this.props.initial);

    if (this.projectId) this.setProjectTask.start(this.projectId);
    this.loadBusinessUnitsTask.start();
  }

  get canHaveShifts(): boolean {
    return this.requiresTrucking && !this.isTemplate;
  }

  private get plannedShiftCount(): number {
    return this.canHaveShifts ? (this.shiftBuilder.shiftCount ?? 0) : 0;
  }

  /** The plan's own zone is not known until the server has placed it, so the customer's stands in. */
  get startAtComputed(): Date | null {
    const { startOn, startTime } = this;

    return computeStartAt({ startOn, startTime, timeZoneId: this.use(NavHierarchy).timeZoneId });
  }

  readonly setJobName = (name: string): void => {
    this.isManuallySettingJobName = true;
    this.jobName = name;
  };

  readonly setJobNumber = (jobNumber: string): void => {
    this.jobNumber = jobNumber;
    this.suggestJobNameTask.start(jobNumber.trim());
  };

  readonly setProjectTask = task(this, { policy: 'restartable' }, function* (projectId: Maybe<string>) {
    this.projectId = projectId;
    Object.assign(this, yield* projectValues(this.use(Store), this, projectId));
  });

  readonly setTemplateIdTask = task(this, { policy: 'restartable' }, function* (id: string | null) {
    const template = id
      ? yield* this.use(Store).find('job-production-plan', id, { reload: true, include: TEMPLATE_PARTS })
      : null;

    this.templateId = id;
    this.jobName = template?.jobName;
    this.jobNumber = template?.jobNumber;
    this.jobSiteId = template?.jobSiteId;
    this.projectManagerId = template?.projectManagerId;
    if (!template) return;

    const [firstMaterial] = template.jobProductionPlanMaterialTypes;
    if (firstMaterial) this.materials = [new MaterialLine(firstMaterial)];

    this.requiresMaterials = template.requiresMaterials;
    this.requiresTrucking = template.requiresTrucking;
    this.isManagingCrewRequirements = !!template.isManagingCrewRequirements;
    this.shiftBuilder.shiftCount = template.jobScheduleShifts.length;
  });

  readonly suggestJobNameTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (jobNumber: string) {
      const hadName = !isBlank(this.jobName);
      this.jobNameOptions = [];

      yield* sleep(TYPING_PAUSE_MS);
      if (this.isManuallySettingJobName || hadName || jobNumber.length < SHORTEST_JOB_NUMBER) return;

      const plans = yield* this.use(QueryAll).perform('job-production-plan-lite', {
        filter: { jobNumber, customer: this.props.customerId },
        fields: { 'job-production-plans': 'job-name' },
        sort: '-start-on',
        page: { limit: 15 },
        loadSinglePage: true,
      });
      if (this.isManuallySettingJobName || !isBlank(this.jobName)) return;

      this.jobNameOptions = popularJobNames(plans);
      this.jobName = this.jobNameOptions[0]?.name;
    },
  );

  private readonly loadBusinessUnitsTask = task(this, { captureErrors: true }, function* () {
    const links = yield* this.use(QueryAll).perform('business-unit-customer', {
      filter: { customer: this.props.customerId },
      include: 'business-unit',
    });

    this.linkedBusinessUnitIds = compact(links.map((link) => link.businessUnitId));
    this.businessUnitId ??= this.linkedBusinessUnitIds[0];
  });

  *save(): Flow<Plan> {
    const record =
      this.plan ?? this.use(Store).create('job-production-plan', { customerId: this.props.customerId });

    // Whether a template's name is free is a rule of the record's.
    const plan = yield* (this.isTemplate ? saveValidValues : saveValues)(record, this.values);
    this.plan = plan;

    yield* this.saveMaterials(plan);
    if (this.plannedShiftCount > this.savedShiftCount) yield* this.saveShifts(plan);

    return plan;
  }

  private *saveMaterials(plan: Plan): Flow {
    const wanted = this.requiresMaterials ? this.materials : [];

    for (const line of this.sentMaterials) {
      if (line.saved && !wanted.includes(line)) yield* removeMaterial(plan, line.saved);
    }

    this.sentMaterials = wanted;
    for (const line of wanted) yield* line.saveTo(plan);
  }

  private *saveShifts(plan: Plan): Flow {
    // Its materials may have changed where it starts.
    yield* plan.reload({ include: 'start-site,zombie-job' });

    const { zombieJob: job, startSite } = plan;
    const starts = plan.startAt ? this.shiftBuilder.buildStartAts(plan.startAt) : [];

    for (const startAt of starts.slice(this.savedShiftCount)) {
      const shift = this.use(Store).create('job-schedule-shift');

      yield* saveValues(shift, { job, startSite, startAt, endAt: addHours(startAt, SHIFT_HOURS) });
      this.savedShiftCount += 1;
    }
  }

  private get values(): Partial<Plan> {
    return Object.fromEntries(PLAN_FIELDS.map((name) => [name, this[name] ?? null]));
  }
}

const PLAN_FIELDS = [
  'isTemplate',
  'templateName',
  'templateId',
  'jobName',
  'jobNumber',
  'notes',
  'startOn',
  'startTime',
  'projectId',
  'developerId',
  'jobSiteId',
  'businessUnitId',
  'plannerId',
  'projectManagerId',
  'requiresTrucking',
  'requiresMaterials',
  'isManagingCrewRequirements',
  'isExpectingSafetyMeeting',
] as const satisfies readonly (keyof Plan)[];
