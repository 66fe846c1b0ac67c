import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValues } from '@data/persistence/save-values';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { Changes } from '@ui/forms/changes';
import type { FormQuantity } from './records/ticket-forms';

/** A further quantity of a ticket, such as its loads beside its tons. Its record changes only when the form is saved. */
export class QuantityEntry {
  @tracked accessor quantity: number | null;
  @tracked accessor unitOfMeasureId: Maybe<string>;

  /** A quantity of 0 that came with the ticket does not keep the user from saving the rest. */
  readonly validations: Validations = validations(this, () => ({
    quantity: this.isChanged && validates.number({ gt: 0 }),
    unitOfMeasureId: validates.presence(),
  }));

  private readonly changes: Changes<Pick<QuantityEntry, 'quantity' | 'unitOfMeasureId'>>;

  constructor(readonly record: FormQuantity) {
    this.quantity = record.quantity ?? null;
    this.unitOfMeasureId = record.unitOfMeasureId;
    this.changes = Changes.of(this, ['quantity', 'unitOfMeasureId']);
  }

  get isChanged(): boolean {
    return !isEmptyObject(this.changes.edits);
  }

  *save(): Flow {
    if (this.isChanged) yield* saveValues(this.record, this.changes.to(this.record));
  }
}
