import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { dayOf } from '@lib/dates/day';
import { formatPrice } from '@lib/numbers/format-number';
import { loadAdjustments } from '@records/rates/load-adjustments';
import { zoneOf } from '@records/zones/zone-of';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

/** Lists the agreed rates of a shift: what the branch pays its trucker, or what the customer pays the branch. */
export const ShiftRates = observer(function ShiftRates({ shiftId }: { shiftId: string }) {
  const store = useService(Store);
  const rates = useComputedTask(shiftId, function* (id) {
    const query = { include: 'tender.rates.service-type-unit-of-measure', reload: true };
    const shift = yield* store.find('tender-job-schedule-shift', id, query);
    const rates = shift.tender?.rates ?? [];
    yield* loadAdjustments(store.app, rates);

    const day = shift.startAt && dayOf(shift.startAt, zoneOf(shift));
    return rates.map((rate) => ({
      id: rate.id,
      name: rate.serviceTypeUnitOfMeasure?.name,
      price: rate.priceOn(day),
    }));
  });

  return (
    <LoadedList
      aria-label="Rates"
      from={rates}
      empty={{ title: 'No rates have been agreed', isCompact: true }}
    >
      {({ name, price }) => <ListItem title={name} aside={formatPrice(price)} />}
    </LoadedList>
  );
});
