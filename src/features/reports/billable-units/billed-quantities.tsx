import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { DayRange } from '@lib/dates/day-ranges';
import { formatCurrency, formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { UnitOptions } from '@records/option-lists/unit-options';
import { zoneOf } from '@records/zones/zone-of';
import { CardCell } from '@ui/cards/card-cells';
import type { FilteredScreen } from '@ui/filters/filtered-screen';
import { ListFilters } from '@ui/filters/list-filters';
import type { IconSource } from '@ui/icons/icon';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { MultiSelect } from '@ui/selects/multi-select';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const CUSTOMIZABLE_COLUMNS = ['Unit Of Measure', 'Revenue', 'Cost', 'Rate Adjustment'];
const LEAST_QUANTITY = 0.01;

interface Props {
  title: string;
  icon: IconSource;
  screen: FilteredScreen & { readonly period: DayRange };
  /** The id of the billable unit. Without it, nothing is loaded. */
  stuom: string;
  isShowingFuelSurchargeSpent?: boolean;
}

/** Lists what each time card billed and paid for one billable unit. */
export const BilledQuantities = observer(function BilledQuantities({
  title,
  icon,
  screen,
  stuom,
  isShowingFuelSurchargeSpent = true,
}: Props) {
  const queryAll = useService(QueryAll);
  const units = useService(UnitOptions).billableUnits;
  const formatInPlace = useFormatInPlace();
  const [hiddenColumns, setHiddenColumns] = useState<readonly string[]>([]);
  const isHidden = (column: string) => hiddenColumns.includes(column);
  const { startOn, endOn } = screen.period;

  const stuomqs = useComputedTask([screen.params.branch_id, stuom, startOn, endOn], function* ([broker]) {
    if (!stuom) return [];

    return yield* queryAll.perform(
      'service-type-unit-of-measure-report.service-type-unit-of-measure-quantity',
      {
        filter: {
          broker,
          quantifies_start_on_min: startOn,
          quantifies_start_on_max: endOn,
          service_type_unit_of_measure: stuom,
          'quantity-min': LEAST_QUANTITY,
        },
        include: 'quantifies',
      },
    );
  });
  const unit = units.value?.find(({ id }) => id === stuom)?.label;

  return (
    <ReportPage
      title={title}
      subtitle="What the period's time cards hold of this unit"
      icon={icon}
      toolbar={
        <ListFilters screen={screen}>
          <MultiSelect
            label="Hidden columns"
            isLabelHidden
            className="w-44 max-sm:hidden"
            blankLabel="Hide columns"
            options={CUSTOMIZABLE_COLUMNS.map((value) => ({ value, label: value }))}
            value={hiddenColumns}
            onChange={setHiddenColumns}
          />
        </ListFilters>
      }
      // `current` is empty while another unit loads. Otherwise the quantities of the former unit would show under the new name.
      from={stuomqs.current}
      isEmpty={(lines) => lines.length === 0}
      empty={
        stuom
          ? { title: 'Nothing was billed', description: 'Choose other dates or another unit.' }
          : {
              title: 'Choose a unit',
              description: 'Its quantities on all time cards of the period show here.',
            }
      }
    >
      {(lines) => {
        const adjustments = sumBy(lines, adjustmentOf);

        return (
          <>
            <Figures>
              <CardCell label="Quantity" hint={unit}>
                {formatNumber(sumBy(lines, 'quantityBroker'), { type: 'default' })}
              </CardCell>
              <CardCell label="Revenue">{formatCurrency(sumBy(lines, 'amountCustomer'))}</CardCell>
              <CardCell label="Cost">{formatCurrency(sumBy(lines, 'amountBroker'))}</CardCell>
              <CardCell label="Rate Adjustments">{formatCurrency(adjustments)}</CardCell>
            </Figures>
            <DataTable
              title="Time Cards"
              isExportable
              rows={lines}
              defaultSort={{ by: 'Date', direction: 'ascending' }}
              columns={[
                {
                  header: 'Date',
                  value: (line) => line.quantifies?.startAt,
                  cell: ({ quantifies: card }) => card && formatInPlace(card.startAt, 'll', zoneOf(card)),
                },
                { header: 'Time Card', value: (line) => line.quantifiesId, isWideOnly: true },
                {
                  header: 'Unit Of Measure',
                  value: () => unit,
                  hidden: isHidden('Unit Of Measure'),
                  isWideOnly: true,
                },
                {
                  header: 'Quantity',
                  type: 'number',
                  format: { type: 'default' },
                  value: (line) => line.quantityBroker,
                  total: 'sum',
                },
                {
                  header: 'Revenue',
                  type: 'number',
                  format: { type: 'currency' },
                  value: (line) => line.amountCustomer,
                  total: 'sum',
                  hidden: isHidden('Revenue'),
                },
                {
                  header: 'Cost',
                  type: 'number',
                  format: { type: 'currency' },
                  value: (line) => line.amountBroker,
                  total: 'sum',
                  hidden: isHidden('Cost'),
                  isWideOnly: true,
                },
                {
                  header: 'Rate Adjustment',
                  type: 'number',
                  format: { format: '$0,0.00[00]' },
                  value: (line) => line.rateAdjustmentsAmountBroker,
                  hidden: isHidden('Rate Adjustment'),
                  isWideOnly: true,
                },
                {
                  header: 'Fuel Surcharge',
                  type: 'number',
                  format: { type: 'currency' },
                  value: adjustmentOf,
                  total: 'sum',
                  hidden: !isShowingFuelSurchargeSpent,
                  isWideOnly: true,
                },
              ]}
            />
          </>
        );
      }}
    </ReportPage>
  );
});

interface AdjustedLine {
  rateAdjustmentsAmountBroker?: number | null;
  quantityBroker?: number | null;
}

/** Returns the whole amount of a line's rate adjustment. The adjustment is per unit: $2 on a quantity of 10 is $20. */
function adjustmentOf({ rateAdjustmentsAmountBroker, quantityBroker }: AdjustedLine): number {
  return (rateAdjustmentsAmountBroker ?? 0) * (quantityBroker ?? 0);
}
