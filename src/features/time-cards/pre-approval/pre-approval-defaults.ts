import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { addHours } from '@lib/dates/instant';
import { isPresent } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { MAX_WORK_HOURS } from '@records/shifts/tender-job-schedule-shift';
import type { ServiceTypeUnitOfMeasureQuantityItem } from '@records/time-cards/service-type-unit-of-measure-quantity-item';
import type { TimeCardPreApproval } from '@records/time-cards/time-card-pre-approval';
import { DEFAULT_TOLLS_PAID_QUANTITY } from '@records/units/service-type-unit-of-measure-quantity';

/** Fills in the pre-approval of a shift that ends now. Fails if the server cannot estimate the down minutes. */
export function* setTimeCardPreApprovalDefaults(preApproval: TimeCardPreApproval): Flow {
  const now = preApproval.use(Clock).now();
  const startAt = preApproval.explicitStartAt;
  if (startAt && startAt <= now && now <= addHours(startAt, MAX_WORK_HOURS)) preApproval.explicitEndAt = now;

  const estimate = yield* saveValues(
    preApproval.use(Store).create('down-minutes-estimate', {
      tenderJobScheduleShiftId: preApproval.tenderJobScheduleShiftId,
      timeCardStartAt: startAt,
      timeCardEndAt: preApproval.explicitEndAt,
    }),
  );
  preApproval.explicitDownMinutes = estimate.minutes;

  for (const item of preApproval.maximumQuantitiesAttributes) {
    const unit = yield* unitOf(item);
    if (unit?.isTransportation && unit.unitOfMeasureName === 'Tolls paid')
      item.quantity = DEFAULT_TOLLS_PAID_QUANTITY;
    if (isPresent(item.quantity)) item.defaultSet = true;
  }
}

/** Returns an item's unit, with its service type and its unit of measure loaded. */
export function* unitOf(
  item: ServiceTypeUnitOfMeasureQuantityItem,
): Flow<RecordOf<'service-type-unit-of-measure'> | undefined> {
  const unit = yield* item.unitTask.wait();
  if (unit) yield* all([unit.load('serviceType'), unit.load('unitOfMeasure')]);

  return unit;
}
