import { belongsTo, hasMany, json, number } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { earliest, latest } from '@lib/dates/compare-dates';

type StopRequirement = RecordOf<'equipment-movement-stop-requirement'>;

export class EquipmentMovementStop extends record('equipment-movement-stop', {
  /** Save this to move the stop within its trip. `sequenceIndex` then has its new place, from 0. */
  sequencePosition: json<number | string>({ sent: 'whenSet' }),
  sequenceIndex: number,
  trip: belongsTo('equipment-movement-trip', { inverse: 'stops' }),
  location: belongsTo('equipment-movement-requirement-location'),
  stopCompletion: belongsTo('equipment-movement-stop-completion', { inverse: 'stop' }),
  stopRequirements: hasMany('equipment-movement-stop-requirement', { inverse: 'stop' }),
}) {
  get isCompleted(): boolean {
    return Boolean(this.stopCompletion?.completedAt);
  }

  get earliestRequirementAt(): Date | undefined {
    return earliest(this.stopRequirements.map(({ dueAt }) => dueAt));
  }

  get latestRequirementAt(): Date | undefined {
    return latest(this.stopRequirements.map(({ dueAt }) => dueAt));
  }

  get pickupRequirements(): StopRequirement[] {
    return this.stopRequirements.filter(({ kind }) => kind === 'origin');
  }

  get dropRequirements(): StopRequirement[] {
    return this.stopRequirements.filter(({ kind }) => kind === 'destination');
  }

  get isPickOnly(): boolean {
    return this.pickupRequirements.length === this.stopRequirements.length;
  }

  get isDropOnly(): boolean {
    return this.dropRequirements.length === this.stopRequirements.length;
  }
}
