import { belongsTo, meta } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { crewDayOf, crewTimingEffective } from '@records/crews/crew-timing';
import { isNightJob } from '@records/plans/plan-start';

const FOLDER = 'crew-requirement.read-only';

export class ReadOnlyCrewRequirement extends lightCopy(FOLDER, 'crew-requirement', [
  'jobProductionPlan',
  'crewAssignmentConfirmation',
  'timeSheet',
  'startAt',
  'startAtEffective',
  'endAt',
  'endAtEffective',
  'assignmentConfirmationUuid',
  'timeZoneId',
  'calculatedMobilizationMethod',
  'note',
  'resource',
  'resourceClassification',
]) {
  get isAssigned(): boolean {
    return Boolean(this.resourceId);
  }

  get classificationName(): Maybe<string> {
    return this.resourceClassification?.name;
  }

  get hasTimeSheet(): boolean {
    return Boolean(this.timeSheetId);
  }

  get timingEffective(): string | undefined {
    return crewTimingEffective(this);
  }

  get startOnEffective(): Maybe<Day> {
    return crewDayOf(this);
  }
}

export class ReadOnlyLaborRequirement extends lightCopy(
  FOLDER,
  'labor-requirement',
  ['equipmentRequirements', 'user'],
  {
    resource: belongsTo('laborer', { alias: 'laborer' }),
    resourceClassification: belongsTo('labor-classification', { alias: 'laborClassification' }),
  },
  { extends: ReadOnlyCrewRequirement },
) {
  get laborClassificationName(): Maybe<string> {
    return this.classificationName;
  }

  get crewType() {
    return 'labor' as const;
  }

  get isForeman(): boolean {
    return /foreman/i.test(this.classificationName ?? '');
  }
}

export class ReadOnlyEquipmentRequirement extends lightCopy(
  FOLDER,
  'equipment-requirement',
  ['laborRequirement', 'inboundMovementRequirement', 'outboundMovementRequirement'],
  {
    resource: belongsTo('equipment', { alias: 'equipment' }),
    resourceClassification: belongsTo('equipment-classification', { alias: 'equipmentClassification' }),
  },
  { extends: ReadOnlyCrewRequirement },
) {
  get equipmentClassificationName(): Maybe<string> {
    return this.classificationName;
  }

  get crewType() {
    return 'equipment' as const;
  }
}

export class ReadOnlyCrewPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  [
    'jobName',
    'jobNumber',
    'status',
    'isOnHold',
    'startOn',
    'startTime',
    'timeZoneId',
    'colorHex',
    'isNotifyingCrew',
    'customer',
    'laborRequirements',
    'equipmentRequirements',
  ],
  { meta: meta<{ current_user_can_update: boolean }>() },
) {
  get isNightJob(): boolean {
    return isNightJob(this);
  }

  get currentUserCanUpdate(): boolean | undefined {
    return this.meta.current_user_can_update;
  }
}

/** Says that a person has seen or confirmed an assignment. This is the only type of this folder that is saved. */
export class ReadOnlyConfirmation extends lightCopy(
  FOLDER,
  'crew-assignment-confirmation',
  ['confirmedBy', 'confirmedAt', 'isExplicit'],
  { meta: meta<{ current_user_can_update: boolean }>() },
) {
  get currentUserCanUpdate(): boolean | undefined {
    return this.meta.current_user_can_update;
  }
}

export class ReadOnlyTimeSheet extends lightCopy(FOLDER, 'time-sheet', ['status']) {}
