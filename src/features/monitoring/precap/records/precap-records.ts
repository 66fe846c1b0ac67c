import { cached } from '@core/reactive/cached';
import { belongsTo, meta } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import type { Day } from '@lib/dates/day';
import { type DayPart, dayPartOf } from '@lib/dates/day-parts';
import type { Maybe } from '@lib/values/presence';

const FOLDER = 'precap';

interface Labelled {
  readonly label: Maybe<string>;
}

/** Whether the branch controls the customer. */
type Segment = 'internal' | 'external';

// Rows without a project, a project manager or a planner form their own group. Groups are compared as objects, so each of these
// must be a different one.
const NO_PROJECT: Labelled & { projectManager?: undefined } = { label: 'Unknown' };
const NO_PROJECT_MANAGER: Labelled = { label: 'Unknown' };
const NO_PLANNER: Labelled = { label: 'Unknown' };

/** The planned quantity of one material of a plan. Its getters are the values by which the user can group it. */
export class PrecapMaterial extends lightCopy(FOLDER, 'job-production-plan-material-type', ['quantity'], {
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
  materialType: belongsTo('material-type', { sync: true }),
  materialSite: belongsTo('material-site', { sync: true }),
  unitOfMeasure: belongsTo('unit-of-measure', { sync: true }),
}) {
  get unit(): string {
    return this.unitOfMeasure?.name ?? 'Ton';
  }

  get customer(): Maybe<PrecapCustomer> {
    return this.jobProductionPlan?.customer;
  }

  get segment(): Maybe<Segment> {
    return this.customer?.segment;
  }

  get window(): Maybe<DayPart> {
    return this.jobProductionPlan?.window;
  }

  get date(): Maybe<Day> {
    return this.jobProductionPlan?.startOn;
  }

  get status(): Maybe<string> {
    return this.jobProductionPlan?.status;
  }

  get materialSupplier(): Maybe<Labelled> {
    return this.materialSite?.materialSupplier;
  }

  get baseQualifiedName(): Maybe<string> {
    return this.materialType?.baseQualifiedName;
  }

  get displayName(): Maybe<string> {
    return this.materialType?.displayName;
  }

  get project(): Labelled {
    return this.jobProductionPlan?.project ?? NO_PROJECT;
  }

  get projectManager(): Labelled {
    return this.jobProductionPlan?.project?.projectManager ?? NO_PROJECT_MANAGER;
  }

  get planner(): Labelled {
    return this.jobProductionPlan?.planner ?? NO_PLANNER;
  }

  get planHasForemen(): boolean {
    return (this.jobProductionPlan?.foremen.length ?? 0) > 0;
  }
}

interface Contact {
  contact_type?: string;
}

export class PrecapPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['startOn', 'startAt', 'timeZoneId', 'status', 'jobName'],
  {
    customer: belongsTo('customer', { sync: true }),
    project: belongsTo('project', { sync: true }),
    planner: belongsTo('user', { sync: true }),
    meta: meta<{ contacts: readonly Contact[] | null }>(),
  },
) {
  get label(): Maybe<string> {
    return this.jobName;
  }

  get contacts(): readonly Contact[] {
    return this.meta.contacts ?? [];
  }

  get foremen(): readonly Contact[] {
    return this.contacts.filter(({ contact_type }) => contact_type === 'Foreman');
  }

  /** Whether the plan starts by day or by night, in its own time zone. */
  @cached get window(): DayPart {
    return this.startAt && this.timeZoneId ? dayPartOf(this.startAt, this.timeZoneId) : 'day';
  }
}

export class PrecapCustomer extends lightCopy(FOLDER, 'customer', ['companyName', 'isControlledByBroker']) {
  get label(): Maybe<string> {
    return this.companyName;
  }

  get segment(): Segment {
    return this.isControlledByBroker ? 'internal' : 'external';
  }
}

export class PrecapMaterialSite extends lightCopy(FOLDER, 'material-site', ['name'], {
  materialSupplier: belongsTo('material-supplier', { sync: true }),
}) {
  get label(): Maybe<string> {
    return this.name;
  }
}

export class PrecapMaterialSupplier extends lightCopy(FOLDER, 'material-supplier', ['companyName']) {
  get label(): Maybe<string> {
    return this.companyName;
  }
}

export class PrecapProject extends lightCopy(FOLDER, 'project', ['name'], {
  projectManager: belongsTo('user', { sync: true }),
}) {
  get label(): Maybe<string> {
    return this.name;
  }
}

export class PrecapUser extends lightCopy(FOLDER, 'user', ['name']) {
  get label(): Maybe<string> {
    return this.name;
  }
}

export const PlainCopies = lightCopies(FOLDER, {
  'material-type': ['baseQualifiedName', 'displayName'],
  'unit-of-measure': ['name'],
});
