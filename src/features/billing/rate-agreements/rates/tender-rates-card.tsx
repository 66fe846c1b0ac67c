import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { tenderLink } from '@features/shifts/tenders/tender-link';
import { formatPrice } from '@lib/numbers/format-number';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

/** The rates that the server made from this one for tenders. */
export const TenderRatesCard = observer(function TenderRatesCard({ rateId }: { rateId: string }) {
  const queryAll = useService(QueryAll);
  const childRates = useComputedTask(rateId, function* (id) {
    return yield* queryAll.perform('rate', { filter: { 'parent-rate': id }, include: 'rated' });
  });

  return (
    <Card title="Tenders With This Rate">
      <LoadedList
        aria-label="Tenders with this rate"
        from={childRates}
        empty={{ isCompact: true, title: 'No tender has taken this rate yet' }}
      >
        {({ rated, ratedId, pricePerUnit }) => (
          <ListItem
            link={rated?.isA('tender') ? tenderLink(rated) : undefined}
            title={`Tender #${ratedId}`}
            aside={formatPrice(pricePerUnit)}
          />
        )}
      </LoadedList>
    </Card>
  );
});
