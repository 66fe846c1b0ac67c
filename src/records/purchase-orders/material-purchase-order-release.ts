import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, number, string } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { trySave } from '@data/persistence/try-save';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

/** An allowance out of a purchase order, given to a trucker and one shift. */
export class MaterialPurchaseOrderRelease extends record('material-purchase-order-release', {
  status: string<'editing' | 'approved' | 'redeemed'>({ default: 'editing' }),
  quantity: number,
  /** The code that the driver shows at the scale. */
  token: string({ readOnly: true }),
  externalReleaseNumber: string,
  createdAt: dateTime({ readOnly: true }),
  updatedAt: dateTime({ readOnly: true }),

  /** Ties the release to a shift that it does not suit. */
  skipShiftValidation: boolean({ sent: 'whenSet' }),

  purchaseOrder: belongsTo('material-purchase-order', { inverse: 'releases' }),
  trucker: belongsTo('trucker'),
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),
  jobScheduleShift: belongsTo('job-schedule-shift'),
  redemption: belongsTo('material-purchase-order-release-redemption', { inverse: 'release', readOnly: true }),
}) {
  get isAssignedToShift() {
    return isPresent(this.tenderJobScheduleShiftId);
  }

  /** The texts by which it can be found, in lower case. */
  get releaseTokens(): string[] {
    return [this.token, this.externalReleaseNumber].filter(isPresent).map((text) => text.toLowerCase());
  }

  /** Only a release that is being edited can be approved: approving a redeemed one would reopen it. */
  @lazy get approveReleaseTask() {
    return task(this, { policy: 'drop' }, function* (): Flow {
      if (this.status !== 'editing') return;

      yield* trySave<MaterialPurchaseOrderRelease>(this, { status: 'approved' });
    });
  }

  @lazy get reloadReleaseTask() {
    return task(this, { policy: 'restartable' }, function* (): Flow {
      yield* this.reload({ include: 'redemption' });
    });
  }
}
