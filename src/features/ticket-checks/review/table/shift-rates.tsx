import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { formatPrice } from '@lib/numbers/format-number';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

/** Lists the agreed rates of a shift: what the branch pays its trucker, or what the customer pays the branch. */
export const ShiftRates = observer(function ShiftRates({ shiftId }: { shiftId: string }) {
  const store = useService(Store);
  const rates = useComputedTask(shiftId, function* (id) {
    const query = { include: 'tender.rates.service-type-unit-of-measure', reload: true };
    return (yield* store.find('tender-job-schedule-shift', id, query)).tender?.rates;
  });

  return (
    <LoadedList
      aria-label="Rates"
      from={rates}
      empty={{ title: 'No rates have been agreed', isCompact: true }}
    >
      {(rate) => (
        <ListItem title={rate.serviceTypeUnitOfMeasure?.name} aside={formatPrice(rate.pricePerUnit)} />
      )}
    </LoadedList>
  );
});
