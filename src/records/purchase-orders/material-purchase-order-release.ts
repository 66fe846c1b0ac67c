import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, number, string } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { trySave } from '@data/persistence/try-save';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

/** Allows a trucker to collect some material of a purchase order during one shift. */
export class MaterialPurchaseOrderRelease extends record('material-purchase-order-release', {
  status: string<'editing' | 'approved' | 'redeemed'>({ default: 'editing' }),
  quantity: number,
  /** The code that the driver shows at the plant's scale. */
  token: string({ readOnly: true }),
  externalReleaseNumber: string,
  createdAt: dateTime({ readOnly: true }),
  updatedAt: dateTime({ readOnly: true }),

  /** Save this as true to attach the release to a shift that the server has refused for it. */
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

  /** The numbers by which users can find the release, in lower case. */
  get releaseTokens(): string[] {
    return [this.token, this.externalReleaseNumber].filter(isPresent).map((text) => text.toLowerCase());
  }

  /** Approves the release if it is still being edited. Otherwise, a release that was used already would be open again. */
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
