import type { RecordOf } from '@core/store/record-types';
import { settled } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { Fetch } from '@data/persistence/fetch';
import { resourcePath } from '@data/server/server';
import { sortBy } from '@lib/lists/sort-by';
import { formatPrice } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';

const INCLUDES = [
  'rates',
  'rates.service-type-unit-of-measure',
  'rates.material-types',
  'rates.rated',
  'rates.parent-rate',
  'rates.parent-rate.rated',
  'rates.trailer-classifications',
].join(',');

/** The prices of a tender, and whether an invoice rests on them already. */
export const TenderRatesCard = observer(function TenderRatesCard({ tender }: { tender: RecordOf<'tender'> }) {
  const rates = useComputedTask(tender.id, function* () {
    yield* tender.reload({ include: INCLUDES });

    return tender.rates;
  });

  const isInvoiced = useComputedTask(tender.id, function* (id) {
    const query = { filter: { tender: id }, fields: { invoices: 'id' }, page: { limit: 1 } };
    const outcome = yield* settled(tender.use(Fetch).get(resourcePath('invoices'), query));

    return (
      outcome.state === 'succeeded' && Array.isArray(outcome.value.data) && outcome.value.data.length > 0
    );
  });

  return (
    <Card title="Rates" actions={isInvoiced.value && <Badge tone="blue">Invoiced</Badge>}>
      <LoadedItems from={rates} empty={{ title: 'This tender has no rates', isCompact: true }}>
        {(loaded) => (
          <List aria-label="Rates">
            {sortBy(loaded, (rate) => rate.serviceTypeUnitOfMeasure?.serviceType?.name).map((rate) => (
              <ListItem
                key={rate.id}
                title={rate.serviceTypeUnitOfMeasure?.name}
                subtitle={joinPresent(
                  [...rate.trailerClassifications, ...rate.materialTypes].map(({ name }) => name),
                  ' · ',
                )}
                aside={formatPrice(rate.pricePerUnit)}
              />
            ))}
          </List>
        )}
      </LoadedItems>
    </Card>
  );
});
