import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, hasMany, meta, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { record } from '@data/records/record';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';

/** One machine of a branch or a customer. */
export class Equipment extends record(
  'equipment',
  {
    nickname: string,
    /** The number that the machine's owner uses for it. */
    externalEquipmentId: string({ alias: 'externalId' }),
    serialNumber: string,
    manufacturerName: string,
    modelDescription: string,
    description: string,
    year: string,
    weightLbs: number,
    groupName: string,
    mobilizationMethod: string,
    calculatedMobilizationMethod: string({ readOnly: true }),
    isActive: boolean({ default: true }),
    isOffRoad: boolean,
    isRented: boolean,
    isSelected: boolean({ clientOnly: true }),

    organization: belongsTo('organization', { polymorphic: true }),
    equipmentClassification: belongsTo('equipment-classification', { alias: 'classification' }),
    equipmentRequirements: hasMany('equipment-requirement'),
    equipmentRentals: hasMany('equipment-rental'),
    resourceUnavailabilities: hasMany('resource-unavailability'),
    incidents: hasMany('incident', { readOnly: true }),
    equipmentLocationEvents: hasMany('equipment-location-event', { inverse: 'equipment' }),
    lastEquipmentLocationEvent: belongsTo('equipment-location-event', { readOnly: true }),

    meta: meta<{ last_timesheetable_requirement_start_at_effective: string | null }>(),
  },
  {
    is: ['subject'],
  },
) {
  get crewType() {
    return 'equipment' as const;
  }

  get resourceIdentifier(): string {
    return this.id;
  }

  get classificationName(): Maybe<string> {
    return this.equipmentClassification?.name;
  }

  get displayName(): string {
    if (!this.nickname) return '';
    return joinPresent([this.nickname, this.externalId?.trim() && `(${this.externalId})`]);
  }

  get lastTimesheetableRequirementStartAtEffective(): Maybe<string> {
    return this.meta.last_timesheetable_requirement_start_at_effective;
  }

  /** The last stop of a trip where the machine was picked up or dropped. Run `fetchLastStopCompletionTask` first. */
  get lastStopCompletion(): RecordOf<'equipment-movement-stop-completion'> | undefined {
    return this.fetchLastStopCompletionTask.lastValue;
  }

  @lazy get fetchLastStopCompletionTask() {
    return task(this, function* (): Flow<RecordOf<'equipment-movement-stop-completion'> | undefined> {
      const [newest] = yield* this.use(QueryAll).perform('equipment-movement-stop-completion', {
        filter: { equipment: this.id },
        include:
          'stop,created-by,stop.location,stop.stop-requirements,stop.stop-requirements.requirement.equipment',
        sort: '-completed-at',
        page: { limit: 1 },
        loadSinglePage: true,
      });

      return newest;
    });
  }
}
