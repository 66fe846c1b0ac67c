import { assign } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { QueryAll } from '@data/loading/query-all';
import { CleanUp } from '@data/persistence/clean-up';
import { saveValidValues } from '@data/persistence/save-values';
import { changedValues } from '@data/records/changed-values';
import { Store } from '@data/store/store';
import { changeJobSite } from '@features/plan-editing/locations/change-job-site';
import { leaveProject } from '@features/plan-editing/revenue-items/leave-project';
import type { Plan } from '@features/plans/editor/plan-editor';
import { ShiftBuilder } from '@features/shifts/editing/shift-builder';
import { liveShiftsOf } from '@features/shifts/plan-shifts/plan-shifts';
import { hoursUntil } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { canWork } from '@lib/hauling/who-can-work';
import { compact, isBlank, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { computeStartAt, startTimeOnDayOf } from '@records/plans/plan-start';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { draftOf } from '@ui/forms/draft';
import type { FormController } from '@ui/forms/form-controller';
import { MaterialLine } from './material-line';
import { PlanWriter } from './plan-writer';
import { type JobNameCount, loadJobNames } from './popular-job-names';
import { projectValues } from './project-values';

const PLAN_FIELDS = [
  'isTemplate',
  'templateName',
  'templateId',
  'jobName',
  'jobNumber',
  'notes',
  'startOn',
  'startTime',
  'endTime',
  'startSiteType',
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
] as const;

export interface PlanFormSource {
  customerId: string;
  /** The plan to change, with its materials loaded. Without one, a new plan is made. */
  plan?: Plan;
  /** The first values of a new plan. Later changes of this prop have no effect. */
  initial?: Partial<Pick<Plan, (typeof PLAN_FIELDS)[number]>>;
  /** The time zone of a new plan whose job site has none. */
  timeZoneId?: Zone;
  /**
   * If true, a chosen project replaces the job name and the project manager. Otherwise, it only fills them in if they are
   * blank.
   */
  projectOverwrites?: boolean;
}

export interface PlanFieldsProps {
  form: FormController<JobProductionPlanForm, Plan>;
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

/** A plan's main values as they are entered. Nothing reaches the store or the server before `save`. */
export class JobProductionPlanForm extends draftOf('job-production-plan', PLAN_FIELDS, {
  from: ({ plan, initial }: PlanFormSource) => plan ?? initial,
  defaults: ({ plan }, app) => ({
    plannerId: plan ? null : (app.use(SessionUser).userId ?? null),
    isTemplate: false,
    requiresTrucking: true,
    requiresMaterials: true,
    isManagingCrewRequirements: false,
    isExpectingSafetyMeeting: false,
  }),
}) {
  @tracked accessor materials: readonly MaterialLine[] = [];

  readonly shiftBuilder = new ShiftBuilder({ fewestShifts: 0 });

  /** The names that the customer's plans with this job number have, the most frequent first. */
  @tracked accessor jobNameOptions: readonly JobNameCount[] = [];

  readonly isNew = !this.props.plan;

  private isManuallySettingJobName = false;

  /** The job name that came with the last project or job number. The next one replaces it, unless the user has changed it. */
  private suggestedJobName: Maybe<string>;

  /**
   * The project that the form's number and developer belong to. If another project cannot be loaded, it must not be saved with
   * these.
   */
  private describedProjectId = this.props.plan?.projectId;
  private readonly formerProjectId = this.props.plan?.projectId;

  /** Undefined until the plan has been saved once. */
  private writer: PlanWriter | undefined;
  private readonly cleanUp = new CleanUp(this, () => this.writer && this.leaveTask.start(this.writer));

  readonly validations: Validations = validations(this, () => ({
    templateName: this.isTemplate && validates.presence(),
    jobSiteId: !this.isTemplate && validates.presence(),
    startOn: !this.isTemplate && validates.presence(),
    startTime: (this.hasShifts || (this.isNew && !!this.endTime)) && validates.presence(),
    materials: this.requiresMaterials && validates.hasMany(),
    shiftBuilder: this.canHaveShifts && validates.belongsTo(),
  }));

  private readonly leaveTask = task({ app: this.app }, function* (writer: PlanWriter): Flow {
    yield* writer.leave();
  });

  override setUp(): void {
    const { plan } = this.props;

    if (plan) {
      this.materials = plan.jobProductionPlanMaterialTypes.map((material) => MaterialLine.editing(material));
      this.writer = new PlanWriter(plan, this.materials);
      return;
    }

    if (this.projectId) this.setProjectTask.start(this.projectId);
    this.customersBusinessUnitIds.retry();
  }

  get canHaveShifts(): boolean {
    return this.requiresTrucking && !this.isTemplate;
  }

  private get hasShifts(): boolean {
    return this.canHaveShifts && !!this.shiftBuilder.shiftCount;
  }

  /** The zone of the form's times. Until a job site is chosen, it is that of the customer or of the organization in view. */
  get timeZoneId(): Zone {
    return this.siteZone || this.props.timeZoneId || this.use(NavHierarchy).timeZoneId;
  }

  private get siteZone(): Maybe<Zone> {
    return this.use(Store).peek('job-site', this.jobSiteId)?.addressTimeZoneId;
  }

  get startAtComputed(): Date | null {
    return computeStartAt(this);
  }

  get goalHours(): number | null {
    const { startTime, endTime } = this;
    if (!startTime || !endTime) return null;

    // A template has no day, but its plans should last as long.
    const startAt = this.startAtComputed ?? startTimeOnDayOf(this.use(Clock).now(), this);
    return hoursUntil(startAt, endTime, zoneOf(this));
  }

  readonly setJobName = (name: string): void => {
    this.isManuallySettingJobName = true;
    this.jobName = name;
  };

  readonly setJobNumber = (jobNumber: string): void => {
    this.jobNumber = jobNumber;
    if (this.isNew) this.suggestJobNameTask.start(jobNumber.trim());
  };

  readonly setProjectTask = task(this, { policy: 'restartable' }, function* (projectId: Maybe<string>): Flow {
    this.projectId = projectId;

    const { jobName, jobNumber, projectManagerId, values: before } = this;
    const kept = {
      projectId: this.describedProjectId,
      jobNumber,
      ...(this.props.projectOverwrites
        ? { jobName: null, projectManagerId: null }
        : { jobName: jobName === this.suggestedJobName ? null : jobName, projectManagerId }),
    };

    try {
      const taken = yield* projectValues(this.use(Store), kept, projectId);

      // The user may have typed during the load. Those values stay.
      assign<JobProductionPlanForm>(this, { ...taken, ...changedValues(before, this.values) });
      // Otherwise, the owner of a project that was chosen by mistake could read the plan's tickets. The form does not show who that is.
      if (this.isNew && !projectId) this.developerId = null;
      if ('jobName' in taken) this.suggestedJobName = taken.jobName;
      this.describedProjectId = projectId;
    } catch (failure) {
      this.projectId = this.describedProjectId ?? null;
      throw failure;
    }
  });

  readonly setTemplateIdTask = task(this, { policy: 'restartable' }, function* (id: string | null) {
    const { values: before, materials, shiftBuilder } = this;
    const { shiftCount } = shiftBuilder;
    const template = id
      ? yield* this.use(Store).find('job-production-plan', id, { reload: true, include: TEMPLATE_PARTS })
      : null;

    // Where the template has no value, that of the project or of the user stays, but not that of the former template.
    const former = this.use(Store).peek('job-production-plan', this.templateId);
    const valueFor = (name: 'jobName' | 'jobNumber' | 'jobSiteId' | 'projectManagerId') =>
      template?.[name] || (this[name] === former?.[name] ? null : this[name]);

    // The user may have typed during the load. Those values stay.
    assign<JobProductionPlanForm>(this, {
      templateId: id,
      jobName: valueFor('jobName'),
      jobNumber: valueFor('jobNumber'),
      jobSiteId: valueFor('jobSiteId'),
      projectManagerId: valueFor('projectManagerId'),
      ...(template && {
        requiresMaterials: template.requiresMaterials,
        requiresTrucking: template.requiresTrucking,
        isManagingCrewRequirements: !!template.isManagingCrewRequirements,
      }),
      ...changedValues(before, this.values),
    });
    if (!template) return;

    const [firstMaterial] = template.jobProductionPlanMaterialTypes;
    if (firstMaterial && this.materials === materials) {
      const { materialSite, materialType } = firstMaterial;
      const isInUse = canWork(materialSite ?? {}) && !materialType?.isArchived;
      this.materials = [new MaterialLine(isInUse ? firstMaterial : undefined)];
    }
    if (shiftBuilder.shiftCount === shiftCount) shiftBuilder.shiftCount = liveShiftsOf(template).length;
  });

  readonly suggestJobNameTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (jobNumber: string) {
      const { jobName } = this;
      const hadName = !isBlank(jobName) && jobName !== this.suggestedJobName;
      this.jobNameOptions = [];

      yield* sleep(TYPING_PAUSE_MS);
      if (this.isManuallySettingJobName || hadName || jobNumber.length < SHORTEST_JOB_NUMBER) return;

      const names = yield* loadJobNames(this.use(QueryAll), this.props.customerId, jobNumber);
      if (this.isManuallySettingJobName || this.jobName !== jobName) return;

      this.jobNameOptions = names;
      // If no plan has this number yet, it may be a further number of the project. So the job name stays.
      if (names[0] || !this.projectId) this.jobName = this.suggestedJobName = names[0]?.name;
    },
  );

  private readonly customersBusinessUnitIds = computedTask(
    this,
    () => this.props.customerId,
    function* (customer): Flow<string[]> {
      const links = yield* this.use(QueryAll).perform('business-unit-customer', {
        filter: { customer },
        include: 'business-unit',
      });

      const ids = compact(links.map((link) => link.businessUnitId));
      if (this.isNew) this.businessUnitId ??= ids[0];

      return ids;
    },
  );

  /** The customer's business units. If there are any, the form offers no others. */
  get linkedBusinessUnitIds(): readonly string[] {
    return (this.isNew && this.customersBusinessUnitIds.value) || [];
  }

  save(): Flow<Plan> {
    return this.cleanUp.after(this.saveAll());
  }

  private *saveAll(): Flow<Plan> {
    const plan = yield* this.props.plan ? this.update(this.props.plan) : this.create();
    this.writer ??= new PlanWriter(plan);

    // If the plan does not require materials any more, it keeps them all the same. Only the full form asks before it deletes
    // them.
    if (this.isNew || this.requiresMaterials)
      yield* this.writer.saveMaterials(this.requiresMaterials ? this.materials : []);
    if (this.hasShifts) yield* this.writer.saveShifts(this.shiftBuilder, this.goalHours ?? USUAL_SHIFT_HOURS);
    // This comes last, because it may ask the user a question, and the plan should be saved by then.
    if (!this.isNew && plan.projectId !== this.formerProjectId) yield* leaveProject(plan);

    return plan;
  }

  private *create(): Flow<Plan> {
    const { customerId } = this.props;
    const site = this.jobSiteId && (yield* this.use(Store).find('job-site', this.jobSiteId));
    const timeZoneId = site && site.addressTimeZoneId ? undefined : this.props.timeZoneId;
    const plan =
      this.writer?.plan ?? this.use(Store).create('job-production-plan', { customerId, timeZoneId });

    // Unless the caller has set the kind of start site, the server decides it.
    const { startSiteType, ...values } = this.enteredFor(plan);
    return yield* saveValidValues(plan, {
      ...values,
      ...(startSiteType && { startSiteType }),
      goalHours: this.goalHours,
    });
  }

  private *update(plan: Plan): Flow<Plan> {
    const { jobSiteId, ...values } = this.enteredFor(plan);

    yield* saveValidValues(plan, values);
    if (jobSiteId) yield* changeJobSite(plan, jobSiteId);

    return plan;
  }

  /**
   * Returns the values that the user has entered. An emptied text is saved as null. Blanks around a job number are removed,
   * because tickets could not be matched to it.
   */
  private enteredFor(plan: Plan): Partial<Plan> {
    return Object.fromEntries(
      Object.entries(this.changesTo(plan)).map(([name, value]) => [
        name,
        typeof value === 'string' ? value.trim() || null : (value ?? null),
      ]),
    );
  }
}
