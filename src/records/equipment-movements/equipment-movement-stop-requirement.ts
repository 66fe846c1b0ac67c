import { belongsTo, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** Says that a machine is picked up ("origin") or dropped ("destination") at one stop of a trip. */
export class EquipmentMovementStopRequirement extends record('equipment-movement-stop-requirement', {
  kind: string<'origin' | 'destination'>(),
  stop: belongsTo('equipment-movement-stop'),
  requirement: belongsTo('equipment-movement-requirement'),
}) {
  get location(): RecordOf<'equipment-movement-requirement-location'> | null {
    return (this.kind && this.requirement?.[this.kind]) ?? null;
  }

  /** The earliest time for a pick-up, or the latest time for a drop. */
  get dueAt(): Maybe<Date> {
    return this.kind === 'origin' ? this.requirement?.originAtMin : this.requirement?.destinationAtMax;
  }

  get stopCompletion(): RecordOf<'equipment-movement-stop-completion'> | null {
    return this.stop?.stopCompletion ?? null;
  }
}
