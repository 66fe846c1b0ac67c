import { isRefusal, refusal, ServerError } from '@core/errors/server-error';
import { assign } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { settled } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValues } from '@data/persistence/save-values';
import type { Store } from '@data/store/store';
import { roundTo } from '@lib/numbers/arithmetic';
import { formatNumber } from '@lib/numbers/format-number';
import { followUp } from '@ui/forms/follow-up';
import type { KeptValues } from './kept-work';
import { destroyInspection, type InspectedLoad, type StagedInspection, StagedWork } from './staged-work';

const TON_ID = '2';

type Rejection = RecordOf<'material-transaction-inspection-rejection'>;

/** How much of a load an inspector refuses, and why. */
export class InspectionRejectionForm extends StagedWork {
  @tracked accessor quantity: number | null;
  @tracked accessor note: string;
  /** The saved rejection that the user has seen. Another one is a colleague's. */
  shownRejectionId?: string;

  readonly validations: Validations = validations(this, () => ({
    // To take back an existing rejection, the inspector enters 0.
    quantity: validates.number({
      ...(this.materialTransactionInspectionRejection ? { gte: 0 } : { gt: 0 }),
      lte: roundTo(this.load.tons, 2),
    }),
  }));

  constructor(
    store: Store,
    readonly load: InspectedLoad,
    readonly inspectionForm: StagedInspection,
    /** Values that the user entered earlier, and that the server has not received yet. */
    unsent?: Pick<InspectionRejectionForm, 'quantity' | 'note' | 'shownRejectionId'>,
  ) {
    super(store, load.id);

    const saved = this.materialTransactionInspectionRejection;
    this.shownRejectionId = unsent ? unsent.shownRejectionId : saved?.id;
    this.quantity = saved?.quantity ?? roundTo(load.tons, 2);
    this.note = saved?.note ?? '';
    if (unsent) assign<InspectionRejectionForm>(this, { quantity: unsent.quantity, note: unsent.note });
  }

  get label(): string {
    return `Rejection of ${formatNumber(this.quantity, { precision: 2 })} tons`;
  }

  override get keptValues(): KeptValues {
    const { quantity, note, shownRejectionId } = this;
    return { kind: 'rejection', tons: this.load.tons, quantity, note, shownRejectionId };
  }

  get materialTransactionInspectionRejection(): Rejection | undefined {
    return this.inspectionForm.materialTransactionInspection?.materialTransactionInspectionRejections.find(
      ({ isNew }) => !isNew,
    );
  }

  get acceptedQuantity(): number {
    return roundTo(this.load.tons - (this.quantity ?? 0), 2);
  }

  readonly setQuantity = (tons: number | null): void => {
    this.quantity = tons === null ? null : roundTo(tons, 2);
  };

  readonly setAcceptedQuantity = (tons: number | null): void => {
    this.setQuantity(this.load.tons - (tons ?? 0));
  };

  /** Fails once for each rejection that the user has not seen, because a colleague may add one after any failed try. */
  private expectAsShown(existing: Rejection | undefined, quantity: number | null): void {
    if (!existing || existing.id === this.shownRejectionId || existing.quantity === quantity) return;

    this.shownRejectionId = existing.id;
    const tons = formatNumber(existing.quantity, { precision: 2 });
    throw refusal(
      `${tons} tons of this load are rejected already. Save once more to put yours in place of that.`,
    );
  }

  /** Sends the inspection first, if the server lacks it. If the server has refused that, the rejection fails with it. */
  *send(): Flow {
    const { inspectionForm, quantity, note } = this;
    if (inspectionForm.serverErrors.length > 0) throw new ServerError(inspectionForm.serverErrors);

    const inspection = inspectionForm.materialTransactionInspection ?? (yield* inspectionForm.save());
    const existing = this.materialTransactionInspectionRejection;
    this.expectAsShown(existing, quantity);

    if (quantity === 0) {
      if (existing) yield* existing.destroyRecord();
      yield* followUp(inspection, () => inspection.reload());
      return;
    }

    const rejection =
      existing ??
      this.store.create('material-transaction-inspection-rejection', {
        unitOfMeasureId: TON_ID,
        materialTransactionInspection: inspection,
      });
    try {
      yield* saveValues(rejection, { quantity, note }, { include: 'material-transaction-inspection' });
    } catch (failure) {
      // The new inspection goes, too. Without its rejection, it would accept the whole load.
      if (isRefusal(failure) && this.inspectionForm.isJustCreated)
        yield* settled(spawn(this.store, () => destroyInspection(inspection)));
      throw failure;
    }
  }
}
