import { belongsTo, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** The pick-up ("origin") or the drop ("destination") of one movement at one stop. */
export class EquipmentMovementStopRequirement extends record('equipment-movement-stop-requirement', {
  kind: string<'origin' | 'destination'>(),
  stop: belongsTo('equipment-movement-stop'),
  requirement: belongsTo('equipment-movement-requirement'),
}) {
  get location(): RecordOf<'equipment-movement-requirement-location'> | null {
    return (this.kind && this.requirement?.[this.kind]) ?? null;
  }

  /** The earliest time of a pick-up, the latest of a drop. */
  get dueAt(): Maybe<Date> {
    return this.kind === 'origin' ? this.requirement?.originAtMin : this.requirement?.destinationAtMax;
  }

  get stopCompletion(): RecordOf<'equipment-movement-stop-completion'> | null {
    return this.stop?.stopCompletion ?? null;
  }
}
