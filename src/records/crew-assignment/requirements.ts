import { lazy } from '@core/reactive/lazy';
import { belongsTo, hasMany, meta, string } from '@core/store/fields';
import type { ResourceData } from '@core/store/resource-data';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import type { LoadContext } from '@data/codec/load-hooks';
import { lightCopies, lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';
import { addDays, type Day, dayOf } from '@lib/dates/day';
import { instantAt, timeOf } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';
import { crewDayOf, crewTimingEffective } from '../crews/crew-timing';
import { isAvailableBetween } from '../crews/is-available-between';
import { fileRequirement } from './file-in-date-contexts';

const FOLDER = 'crew-assignment-only';

export type AssignableRequirement = AssignableLaborRequirement | AssignableEquipmentRequirement;

export class AssignableCrewRequirement extends lightCopy(
  FOLDER,
  'crew-requirement',
  [
    'startAt',
    'endAt',
    'startAtEffective',
    'endAtEffective',
    'timeZoneId',
    'note',
    'isValidatingOverlapping',
    'timeSheet',
    'resource',
    'resourceClassification',
  ],
  {
    /** The id of the laborer or machine that the user has chosen but not saved yet, or "unassigned". */
    newResourceId: string({ clientOnly: true }),
    jobProductionPlan: belongsTo('job-production-plan'),
    meta: meta<{ assignment_candidates: readonly number[] }>(),
  },
) {
  get isAssigned(): boolean {
    return Boolean(this.resourceId);
  }

  /** The ids of the laborers or machines that the server proposes. Empty unless the request asked for this meta key. */
  get assignmentCandidates(): string[] {
    return (this.meta.assignment_candidates ?? []).map(String);
  }

  get startOnEffective(): Maybe<Day> {
    return crewDayOf(this);
  }

  get endOnEffective(): Maybe<Day> {
    return this.endAtEffective && dayOf(this.endAtEffective, zoneOf(this));
  }

  get timingEffective(): string | undefined {
    return crewTimingEffective(this);
  }

  /** Whether the chosen laborer or machine will be free if the plan moves by this number of days. */
  @lazy get checkAssignabilityTask(): Task<boolean, [dayOffset: number]> {
    return task(this as AssignableCrewRequirement, function* (dayOffset: number): Flow<boolean> {
      const { newResourceId: id, startAtEffective: start, endAtEffective: end } = this;
      if (!id || id === 'unassigned' || !start) return true;

      const zone = zoneOf(this);
      const moved = (at: Date) => instantAt(addDays(dayOf(at, zone), dayOffset), timeOf(at, zone), zone);
      const type = this.modelName.endsWith('labor-requirement') ? 'labor' : 'equipment';

      return yield* isAvailableBetween(this.use(Store), type, id, moved(start), moved(end ?? start));
    });
  }
}

export class AssignableLaborRequirement extends lightCopy(
  FOLDER,
  'labor-requirement',
  ['user', 'crewRequirementCredentialClassifications'],
  {
    resourceClassification: belongsTo('labor-classification', { alias: 'laborClassification' }),
    resource: belongsTo('laborer', { inverse: 'laborRequirements', alias: 'laborer' }),
    equipmentRequirements: hasMany('equipment-requirement', { inverse: 'laborRequirement', sync: true }),
    laborRequirementDateContext: belongsTo('crew-assignment-only.labor-requirement-date-context', {
      inverse: 'laborRequirements',
      clientOnly: true,
    }),
  },
  { extends: AssignableCrewRequirement },
) {
  static override afterLoad(requirement: ResourceData, context: LoadContext): void {
    fileRequirement('labor', requirement, context);
  }

  get crewType() {
    return 'labor' as const;
  }
}

export class AssignableEquipmentRequirement extends lightCopy(
  FOLDER,
  'equipment-requirement',
  [],
  {
    resourceClassification: belongsTo('equipment-classification', { alias: 'equipmentClassification' }),
    resource: belongsTo('equipment', { inverse: 'equipmentRequirements', alias: 'equipment' }),
    laborRequirement: belongsTo('labor-requirement'),
    equipmentRequirementDateContext: belongsTo('crew-assignment-only.equipment-requirement-date-context', {
      inverse: 'equipmentRequirements',
      clientOnly: true,
    }),
  },
  { extends: AssignableCrewRequirement },
) {
  static override afterLoad(requirement: ResourceData, context: LoadContext): void {
    fileRequirement('equipment', requirement, context);
  }

  get crewType() {
    return 'equipment' as const;
  }

  get isAssignedToRentedResource(): boolean {
    return Boolean(this.resource?.isRented);
  }
}

export class CrewCredentialRequirement extends lightCopy(
  FOLDER,
  'crew-requirement-credential-classification',
  [],
  {
    credentialClassification: belongsTo('user-credential-classification'),
  },
) {}

export const PlainCopies = lightCopies(FOLDER, {
  'user-credential-classification': ['name'],
  'labor-classification': ['name'],
  'equipment-classification': ['name'],
});
