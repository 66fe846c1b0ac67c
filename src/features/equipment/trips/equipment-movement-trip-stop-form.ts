import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import type { MovementLocation } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { randomId } from '@lib/text/random-id';
import { Changes } from '@ui/forms/changes';

export class EquipmentMovementTripStopForm {
  readonly key = randomId();
  @tracked accessor location: MovementLocation | null;
  readonly changes: Changes<{ location: MovementLocation | null }>;

  readonly validations: Validations = validations(this, () => ({
    location: validates.presence({ description: 'Place' }),
  }));

  constructor(
    location: MovementLocation | null = null,
    /** The saved stop. Undefined for a new one. */
    public saved?: RecordOf<'equipment-movement-stop'>,
  ) {
    this.location = location;
    this.changes = Changes.of(this, ['location']);
  }

  /** Whether the driver has been there already. A machine that is added there now would be left behind. */
  get isCompleted(): boolean {
    return !!this.saved?.isCompleted;
  }
}
