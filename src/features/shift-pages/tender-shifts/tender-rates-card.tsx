import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { Fetch } from '@data/persistence/fetch';
import { resourcePath } from '@data/server/server';
import {
  constraintName,
  describeConstraint,
  describeUnits,
} from '@features/billing/rate-agreements/constraints/constraint-label';
import type { Day } from '@lib/dates/day';
import { sortBy } from '@lib/lists/sort-by';
import { formatPrice } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';
import { loadAdjustments } from '@records/rates/load-adjustments';
import { Badge } from '@ui/badges/badge';
import { Card, CardSubheading } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { type Constraint, getSimilarConstraint, loadConstraints } from './rate-constraints';

const INCLUDES = [
  'rates',
  'rates.service-type-unit-of-measure',
  'rates.material-types',
  'rates.rated',
  'rates.parent-rate',
  'rates.parent-rate.rated',
  'rates.trailer-classifications',
].join(',');

/** Shows a tender's rates, with the daily minimums and maximums, and whether the tender was invoiced. */
export const TenderRatesCard = observer(function TenderRatesCard({ tender }: { tender: RecordOf<'tender'> }) {
  const terms = useComputedTask(tender.id, function* () {
    yield* tender.reload({ include: INCLUDES });
    yield* loadAdjustments(tender.app, tender.rates);

    return { rates: tender.rates, constraints: yield* loadConstraints(tender.app, tender.rates) };
  });

  const isInvoiced = useComputedTask(tender.id, function* (id) {
    const query = { filter: { tender: id }, fields: { invoices: 'id' }, page: { limit: 1 } };
    const found = yield* orIfFailed(tender.use(Fetch).get(resourcePath('invoices'), query), undefined);

    return Array.isArray(found?.data) && found.data.length > 0;
  });

  return (
    <Card title="Rates" actions={isInvoiced.value && <Badge tone="blue">Invoiced</Badge>}>
      <Loaded from={terms}>
        {(loaded) => <Terms {...loaded} day={tender.job?.jobProductionPlan?.startOn} />}
      </Loaded>
    </Card>
  );
});

interface TermsProps {
  /** The day of the work. */
  day: Maybe<Day>;
  rates: readonly RecordOf<'rate'>[];
  constraints: readonly Constraint[];
}

const Terms = observer(function Terms({ day, rates, constraints }: TermsProps) {
  if (rates.length === 0)
    return (
      <EmptyState
        isCompact
        title="This tender has no rates"
        description="Prices come from the rate agreements with the customer and the trucker."
      />
    );

  const rows = sortBy(rates, (rate) => rate.serviceTypeUnitOfMeasure?.serviceType?.name).map((rate) => ({
    rate,
    constraint: getSimilarConstraint(rate.serviceTypeUnitOfMeasure?.serverLabel, constraints),
  }));
  const others = constraints.filter((each) => rows.every(({ constraint }) => constraint !== each));

  return (
    <>
      <List aria-label="Rates">
        {rows.map(({ rate, constraint }) => (
          <ListItem
            key={rate.id}
            title={rate.serviceTypeUnitOfMeasure?.name}
            subtitle={
              <Facts
                of={[
                  ...[...rate.trailerClassifications, ...rate.materialTypes].map(({ name }) => name),
                  constraint && `${describeConstraint(constraint)} for a driver's day`,
                ]}
              />
            }
            aside={formatPrice(rate.priceOn(day))}
          />
        ))}
      </List>
      {others.length > 0 && (
        <>
          <CardSubheading title="For a driver's whole day" />
          <List aria-label="For a driver's whole day">
            {others.map((constraint) => (
              <ListItem
                key={constraint.id}
                title={constraintName(constraint)}
                subtitle={describeUnits(constraint)}
                aside={describeConstraint(constraint)}
              />
            ))}
          </List>
        </>
      )}
    </>
  );
});
