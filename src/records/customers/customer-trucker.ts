import { lazy } from '@core/reactive/lazy';
import { belongsTo } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { findCustomerVendor } from './find-customer-vendor';

/** A trucker that works for a customer directly. */
export class CustomerTrucker extends record('customer-trucker', {
  customer: belongsTo('customer', { inverse: 'customerTruckers' }),
  trucker: belongsTo('trucker'),
}) {
  /** The record with the trucker's id in the customer's accounting system. */
  get customerVendor(): RecordOf<'customer-vendor'> | undefined {
    return this.customerVendorTask.value;
  }

  @lazy get customerVendorTask(): ComputedTask<RecordOf<'customer-vendor'> | undefined> {
    return computedTask(
      this as CustomerTrucker,
      () => [this.customerId, this.truckerId],
      function* () {
        return yield* findCustomerVendor(yield* this.load('customer'), yield* this.load('trucker'));
      },
    );
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({ customer: validates.presence(), trucker: validates.presence() }));
  }
}
