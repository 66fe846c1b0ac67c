import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatKey } from '@lib/labels/key-labels';
import { sortBy } from '@lib/lists/sort-by';
import { formatPrice } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import type { Rate } from '@records/rates/rate';
import { RATE_AGREEMENT_STATUSES, type RateAgreement } from '@records/rates/rate-agreement';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { MenuItem } from '@ui/overlays/menu';
import { Printing } from '@ui/print/printing';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { NoIndexValue } from '../adjustments/no-index-value';
import { RateBuilderDialog } from '../builder/rate-builder-dialog';
import { AgreementRoute } from '../screens/agreement.route';
import { NarrowingRows, describeNarrowing } from './narrowing';
import { PricePerUnit } from './price';
import { heldRatesOf, loadRatesOf } from './rate-records';

export const AgreementRates = observer(function AgreementRates({ agreement }: { agreement: RateAgreement }) {
  const [isBuilding, setIsBuilding] = useState(false);
  const today = useService(NavHierarchy).today;
  const { screen } = useRoute(AgreementRoute);
  const status = RATE_AGREEMENT_STATUSES.find((each) => each === screen.rateStatus);
  const loaded = useComputedTask([agreement.id, status], function* () {
    return yield* loadRatesOf(agreement, status);
  });
  useRefreshWhileShown(loaded);

  const rates = sortBy(
    heldRatesOf(agreement).filter((rate) => !status || rate.status === status),
    (rate) => rate.serviceTypeUnitOfMeasure?.label,
    (rate) => Number(rate.id),
  );

  return (
    <>
      <Card
        title="Rates"
        subtitle={`Prices include the adjustments of ${formatDay(today, 'll')}`}
        actions={
          <>
            <Select<string>
              label="Status of the rates"
              isLabelHidden
              size="sm"
              className="w-32"
              blankLabel="All rates"
              isClearable
              options={keyOptions(RATE_AGREEMENT_STATUSES)}
              value={status ?? null}
              onChange={(chosen) => (screen.rateStatus = chosen ?? '')}
            />
            {agreement.canEditRates && (
              <Btn size="sm" variant="primary" icon="plus" onClick={() => setIsBuilding(true)}>
                Add Rates
              </Btn>
            )}
          </>
        }
      >
        <LoadedItems
          from={loaded.current}
          items={rates}
          empty={
            status
              ? { isCompact: true, icon: 'rate', title: 'No rates have this status' }
              : {
                  isCompact: true,
                  icon: 'rate',
                  title: 'No rates yet',
                  description: 'Add a price for each unit that is billed.',
                }
          }
        >
          {() => (
            <List aria-label="Rates">
              {rates.map((rate) => (
                <RateRow key={rate.id} rate={rate} isEditable={agreement.canEditRates} />
              ))}
            </List>
          )}
        </LoadedItems>
      </Card>
      {isBuilding && <RateBuilderDialog agreement={agreement} onClose={() => setIsBuilding(false)} />}
    </>
  );
});

const RateRow = observer(function RateRow({ rate, isEditable }: { rate: Rate; isEditable: boolean }) {
  const [isExpanded, setIsExpanded] = useState(false);
  const { isPrinting } = useService(Printing);
  const narrowing = describeNarrowing(rate);
  const isActive = rate.status === 'active';
  const params = { rate_id: rate.id };

  const toggleTask = useTask({ policy: 'drop' }, function* (): Flow {
    yield* trySave(rate, { status: isActive ? 'inactive' : 'active' });
  });

  return (
    <ListItem
      link={{ to: '~rate-agreements.show.rates.show', params }}
      title={rate.label}
      subtitle={joinPresent(
        [
          rate.label !== rate.serviceTypeUnitOfMeasure?.label && rate.serviceTypeUnitOfMeasure?.label,
          narrowing || 'All shifts',
          rate.importance !== 'default' && rate.importance && `${formatKey(rate.importance)} importance`,
          rate.adjustments.length > 0 && `Base ${formatPrice(rate.pricePerUnit)}`,
        ],
        ' · ',
      )}
      aside={
        <>
          {!isActive && <StatusBadge status={rate.status} />}
          {rate.adjustments.some(({ hasValueToday }) => !hasValueToday) && <NoIndexValue />}
          <PricePerUnit amount={rate.adjustedPricePerUnit} rate={rate} />
        </>
      }
      actions={
        <Btn
          size="sm"
          variant="ghost"
          icon={isExpanded ? 'chevron-up' : 'chevron-down'}
          aria-label={`Details of ${rate.label}`}
          aria-expanded={isExpanded}
          onClick={() => setIsExpanded(!isExpanded)}
        />
      }
      menu={
        isEditable && (
          <>
            <MenuItem icon="edit" link={{ to: '~rate-agreements.show.rates.show.edit', params }}>
              Edit
            </MenuItem>
            <MenuItem icon={isActive ? 'pause' : 'play'} onClick={() => toggleTask.start()}>
              {isActive ? 'Deactivate' : 'Activate'}
            </MenuItem>
          </>
        )
      }
    >
      {(isExpanded || (isPrinting && narrowing)) && (
        <div className="relative mt-2 divide-y rounded-control border bg-surface">
          <NarrowingRows of={rate} />
          {rate.adjustments.map((adjustment) => (
            <CardRow key={adjustment.clientId} label={adjustment.costIndex?.name}>
              {formatPrice(adjustment.currentAmount)} today
            </CardRow>
          ))}
        </div>
      )}
    </ListItem>
  );
});
