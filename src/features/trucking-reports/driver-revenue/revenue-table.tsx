import { useService } from '@core/services/use-service';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { formatCurrency } from '@lib/numbers/format-number';
import { UiStorage } from '@platform/storage/ui-storage';
import { Switch } from '@ui/inputs/switch';
import { NearRows } from '@ui/scrolling/near-rows';
import { MultiSelect } from '@ui/selects/multi-select';
import { nextSort } from '@ui/tables/column';
import { Table } from '@ui/tables/table';
import { Cell, HeaderCell, PINNED, Row, RowCell, TableFooter, TableHeader } from '@ui/tables/table-parts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { type DriverRevenue, driverNameOf, firstDriverOf, type TimeCard } from './driver-revenue';
import { isPinned, type RevenueColumn, revenueColumns } from './revenue-columns';
import { DriverDayRows, ShiftRow } from './revenue-rows';

const HIDDEN_COLUMNS = ['driverRevenueHiddenColumns'];

export const RevenueTable = observer(function RevenueTable({ revenue }: { revenue: DriverRevenue }) {
  const storage = useService(UiStorage);
  const { perspective, isByApprovalDate } = revenue.props;
  const { seesPrices } = revenue;
  const hiddenColumns = storage.get<string[]>(HIDDEN_COLUMNS);

  const tableColumns = useMemo(() => revenueColumns({ perspective, seesPrices }), [perspective, seesPrices]);
  const columns = useMemo(
    () => tableColumns.filter(({ name }) => !hiddenColumns?.includes(name)),
    [tableColumns, hiddenColumns],
  );
  const colSpan = columns.length + 1;
  const sortColumns = perspective === 'driver' ? revenue.sortColumns : [];

  return (
    <Table
      title={perspective === 'driver' ? 'Driver Days' : 'Shifts'}
      size="sm"
      isExportable
      hasPinnedColumn
      isIncomplete={revenue.loadTask.isRunning}
      actions={<Options {...{ revenue, tableColumns }} />}
    >
      <TableHeader>
        <tr>
          <HeaderCell ignoreInDocExport className="w-px">
            <span className="sr-only">Tickets</span>
          </HeaderCell>
          {columns.map((column) => {
            const { name, label, figure, isWideOnly } = column;
            const sortColumn = sortColumns.find(({ key }) => key === name);

            return (
              <HeaderCell
                key={name}
                align={figure ? 'right' : 'left'}
                className={cn(isWideOnly && 'max-sm:hidden', isPinned(column, columns) && PINNED)}
                sortDirection={sortColumn && revenue.sort.by === name ? revenue.sort.direction : undefined}
                onSort={sortColumn && (() => (revenue.sort = nextSort(sortColumn, revenue.sort)))}
              >
                {label}
              </HeaderCell>
            );
          })}
        </tr>
      </TableHeader>
      <tbody>
        {perspective === 'driver' ? (
          <DriverDays {...{ revenue, columns }} />
        ) : (
          <NearRows colSpan={colSpan}>
            {isByApprovalDate
              ? revenue.approvedTimeCards.map(
                  (card) =>
                    card.tenderJobScheduleShift && (
                      <ShiftRow
                        key={card.id}
                        shift={card.tenderJobScheduleShift}
                        onlyCard={card}
                        {...{ revenue, columns }}
                      />
                    ),
                )
              : revenue.filteredTenderJobScheduleShifts.map((shift) => (
                  <ShiftRow key={shift.id} {...{ shift, revenue, columns }} />
                ))}
          </NearRows>
        )}
        {revenue.isNothingShown && (
          <RowCell colSpan={colSpan} className="py-8 text-center text-ink-subtle">
            {perspective === 'driver' ? 'No matches' : 'These shifts have no trailer'}
          </RowCell>
        )}
      </tbody>
      <TableFooter>
        <TotalRow
          label={revenue.isWhole ? 'Total' : 'So far'}
          cards={revenue.shownTimeCards}
          columns={columns}
        />
      </TableFooter>
    </Table>
  );
});

interface RowsProps {
  revenue: DriverRevenue;
  columns: readonly RevenueColumn[];
}

const DriverDays = observer(function DriverDays({ revenue, columns }: RowsProps) {
  const days = revenue.filteredDriverDays;
  const rowsOf = (shown: typeof days) =>
    shown.map((day) => <DriverDayRows key={day.id} {...{ day, revenue, columns }} />);

  const colSpan = columns.length + 1;

  if (!revenue.groupByDrivers) return <NearRows colSpan={colSpan}>{rowsOf(days)}</NearRows>;

  const ordered = revenue.sort.by === 'vehicle_driver' ? days : sortBy(days, driverNameOf);

  // Two drivers may have the same name, and are paid separately. So this groups by the driver's record.
  const rows = [...groupToMap(ordered, firstDriverOf)].flatMap(([driver, own]) => [
    ...rowsOf(own),
    <TotalRow
      key={`total-${driver?.id ?? ''}`}
      label={driver?.name || 'No driver'}
      cards={own.flatMap((day) => revenue.shiftsOf(day)).flatMap((shift) => revenue.cardsOf(shift))}
      columns={columns}
    />,
  ]);

  return <NearRows colSpan={colSpan}>{rows}</NearRows>;
});

interface TotalRowProps {
  label: string;
  cards: readonly TimeCard[];
  columns: readonly RevenueColumn[];
}

const TotalRow = observer(function TotalRow({ label, cards, columns }: TotalRowProps) {
  return (
    <Row isSummary>
      <Cell />
      {columns.map((column, index) => {
        const total = column.total?.(cards);

        return (
          <Cell
            key={column.name}
            {...(total === undefined ? { type: undefined } : { type: 'number', value: total })}
            className={cn(
              column.isWideOnly && 'max-sm:hidden',
              isPinned(column, columns) && [PINNED, 'bg-inherit'],
            )}
          >
            {index === 0 ? label : total !== undefined && formatCurrency(total)}
          </Cell>
        );
      })}
    </Row>
  );
});

interface OptionsProps {
  revenue: DriverRevenue;
  tableColumns: readonly RevenueColumn[];
}

const Options = observer(function Options({ revenue, tableColumns }: OptionsProps) {
  const storage = useService(UiStorage);
  const hidden = storage.get<string[]>(HIDDEN_COLUMNS) ?? [];
  const names = tableColumns.map(({ name }) => name);
  const { groupByDrivers, hideUninvoicedTimeCards, showZeroAmountLineItems, areAllRowsExpanded } = revenue;

  return (
    <>
      {/* Only the report by driver loads the invoices of the time cards. */}
      {revenue.props.perspective === 'driver' && (
        <>
          <Switch
            label="Group by Driver"
            value={groupByDrivers}
            onChange={(isOn) => (revenue.groupByDrivers = isOn)}
          />
          <Switch
            label="Invoiced Only"
            value={hideUninvoicedTimeCards}
            onChange={(isOn) => (revenue.hideUninvoicedTimeCards = isOn)}
          />
        </>
      )}
      <Switch
        label="Hide Zero Amounts"
        value={!showZeroAmountLineItems}
        onChange={(isOn) => (revenue.showZeroAmountLineItems = !isOn)}
      />
      <Switch
        label="Expand All"
        value={areAllRowsExpanded}
        onChange={(isOn) => (revenue.areAllRowsExpanded = isOn)}
      />
      <MultiSelect
        label="Hidden columns"
        isLabelHidden
        size="sm"
        className="w-40 max-sm:hidden"
        blankLabel="Hide columns"
        options={tableColumns.map(({ name, label }) => ({ value: name, label }))}
        value={hidden.filter((name) => names.includes(name))}
        onChange={(chosen) =>
          storage.set(HIDDEN_COLUMNS, [...hidden.filter((name) => !names.includes(name)), ...chosen])
        }
      />
    </>
  );
});
