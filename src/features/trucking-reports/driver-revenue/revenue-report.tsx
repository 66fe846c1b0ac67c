import type { Loadable } from '@core/tasks/loadable';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { formatCurrency, formatNumber } from '@lib/numbers/format-number';
import { compact } from '@lib/values/presence';
import { CardCell } from '@ui/cards/card-cells';
import type { FilteredScreen } from '@ui/filters/filtered-screen';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { MultiSelect } from '@ui/selects/multi-select';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { observer } from 'mobx-react-lite';
import { ALL_DRIVERS, type DriverRevenue, driverNameOf } from './driver-revenue';
import { amountOf, shortfallOf, totalOf } from './revenue-amounts';
import { RevenueTable } from './revenue-table';

interface Props {
  screen: FilteredScreen;
  revenue: DriverRevenue;
}

export const RevenueReport = observer(function RevenueReport({ screen, revenue }: Props) {
  const { loadTask, props } = revenue;
  const isByDriver = props.perspective === 'driver';
  const isEmpty = !revenue.hasRows;

  const from: Loadable<DriverRevenue> = {
    value: isEmpty && (loadTask.isRunning || loadTask.serverErrors.length > 0) ? undefined : revenue,
    isLoading: isEmpty && loadTask.isRunning,
    errors: loadTask.serverErrors,
    retry: () => loadTask.start(),
  };

  return (
    <ReportPage
      title={isByDriver ? 'Driver Revenue' : 'Vehicle Revenue'}
      subtitle={isByDriver ? "What each driver's days brought in" : 'What each truck brought in'}
      icon="dollar-sign"
      width="full"
      isLoading={loadTask.isRunning}
      toolbar={
        <ListFilters screen={screen}>
          {isByDriver && <DriverSelect screen={screen} revenue={revenue} />}
        </ListFilters>
      }
      from={from}
      isEmpty={() => isEmpty}
      empty={{ title: 'Nothing was hauled', description: 'Choose other dates, or clear a filter.' }}
    >
      {() => (
        <>
          <Totals revenue={revenue} />
          {isByDriver && <LoadedRowFilters revenue={revenue} />}
          <RevenueTable revenue={revenue} />
        </>
      )}
    </ReportPage>
  );
});

/** Loads the drivers when the user opens the list, because a whole branch needs a request for each of its truckers. */
const DriverSelect = observer(function DriverSelect({ screen, revenue }: Props) {
  const { driverId = ALL_DRIVERS } = revenue.props;
  const chosenId = driverId === ALL_DRIVERS ? null : driverId;
  const { choices, loading } = useWhenOpened(revenue.drivers, { hasValue: chosenId !== null });

  return (
    <Select
      label="Driver"
      isLabelHidden
      isClearable
      blankLabel="All drivers"
      {...loading}
      options={idOptions(choices, 'name')}
      value={chosenId}
      onChange={(id) => screen.changeParam('driverId', id)}
    />
  );
});

const Totals = observer(function Totals({ revenue }: { revenue: DriverRevenue }) {
  const cards = revenue.shownTimeCards;

  return (
    <Figures>
      <CardCell label="Time Cards">{formatNumber(cards.length)}</CardCell>
      {revenue.seesPrices && <CardCell label="Amount">{formatCurrency(amountOf(cards))}</CardCell>}
      <CardCell label="Shortfall">{formatCurrency(shortfallOf(cards))}</CardCell>
      <CardCell label={revenue.isWhole ? 'Total' : 'Total so far'}>{formatCurrency(totalOf(cards))}</CardCell>
    </Figures>
  );
});

/** Filters that hide loaded rows, and send no request. */
const LoadedRowFilters = observer(function LoadedRowFilters({ revenue }: { revenue: DriverRevenue }) {
  const { driverDays } = revenue;
  const choices = {
    dateFilters: {
      label: 'Date',
      values: driverDays.map((day) => day.formattedEarliestStartAt),
      labelOf: (day: string) => formatDay(day, 'ddd, MMM D'),
    },
    driverFilters: { label: 'Driver', values: driverDays.map(driverNameOf), labelOf: String },
    jobNameFilters: {
      label: 'Job',
      values: driverDays.flatMap((day) => day.tenderJobScheduleShifts.map((shift) => shift.formattedJobName)),
      labelOf: String,
    },
  } as const;

  return (
    <div className="grid grid-cols-3 gap-2 sm:max-w-2xl">
      {(Object.keys(choices) as (keyof typeof choices)[]).map((name) => {
        const { label, values, labelOf } = choices[name];

        return (
          <MultiSelect
            key={name}
            label={`Shown: ${label.toLowerCase()}`}
            isLabelHidden
            blankLabel={`Any ${label.toLowerCase()}`}
            options={sortBy(uniq(compact(values)), String).map((value) => ({ value, label: labelOf(value) }))}
            value={revenue[name]}
            onChange={(chosen) => (revenue[name] = chosen)}
          />
        );
      })}
    </div>
  );
});
