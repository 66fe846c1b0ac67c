import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { uniq } from '@lib/lists/uniq';
import { formatCurrency, formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { containsText } from '@lib/text/search';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { FinancialRights } from '@session/rights/financial-rights';
import { CardCell } from '@ui/cards/card-cells';
import type { FilteredScreen } from '@ui/filters/filtered-screen';
import { ListFilters } from '@ui/filters/list-filters';
import { SearchInput } from '@ui/inputs/search-input';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { OnceNearView } from '@ui/scrolling/once-near-view';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { daysOf } from './daily-cost-filters';
import { type JobProductionPlanRow, loadDailyCost, planRowsOf } from './daily-cost-summary';
import { PlanRow } from './plan-row';

interface Props {
  screen: FilteredScreen &
    Record<'startOn' | 'endOn' | 'isHidingShiftsWithoutTimecard' | 'filterPlansByPrevailingWage', string>;
  broker?: string;
  customer?: string;
}

const ROW_HEIGHT = 320;
const COST_CODE = 'daily-cost-summary-only.cost-code';

/** Shows what the shifts of some days cost, plan by plan. */
export const DailyCostReport = observer(function DailyCostReport({ screen, broker, customer }: Props) {
  const formatter = useService(DateTimeFormatter);
  const store = useService(Store);
  const { canUserViewTruckerFinancials } = useService(FinancialRights);
  const [searchQuery, setSearchQuery] = useState('');
  const hidesCosts = !canUserViewTruckerFinancials;
  const request = { ...daysOf(screen, formatter.readersToday()), broker, customer, hidesCosts };

  const shifts = useComputedTask(request, (asked) => loadDailyCost(formatter, asked));

  const shown = (shifts.value ?? []).filter(
    ({ timeCard, job }) =>
      (screen.isHidingShiftsWithoutTimecard !== 'true' || timeCard) &&
      (screen.filterPlansByPrevailingWage !== 'true' || job?.jobProductionPlan?.isPrevailingWage),
  );
  const rows = planRowsOf(shown).filter((row) => matchesSearch(row, searchQuery));

  // The plans bring their own cost codes. A time card may also be booked to other codes of the customer.
  const costCodes = useComputedTask(
    uniq(rows.flatMap((row) => row.costCodeRows.map(({ id }) => id))),
    (ids) =>
      store.use(QueryAll).byIds(
        COST_CODE,
        ids.filter((id) => !store.peek(COST_CODE, id)),
      ),
  );

  return (
    <ReportPage
      title="Daily Cost Summary"
      subtitle="What each plan's trucks cost, and what is billed for them"
      icon="dollar-sign"
      width="full"
      toolbar={
        <ListFilters screen={screen}>
          <SearchInput
            label="Search by job or planner"
            placeholder="Job or planner"
            value={searchQuery}
            onSearch={(text) => setSearchQuery(text ?? '')}
          />
        </ListFilters>
      }
      from={shifts}
      isEmpty={(loaded) => loaded.length === 0}
      empty={{
        title: 'No managed shifts',
        description: 'Shifts that a trucker has accepted show here on the day that they start.',
      }}
    >
      {() => (
        <>
          <Totals rows={rows} />
          <FailedPart heading="Some cost codes could not be loaded" from={costCodes} />
          {rows.length === 0 && (
            <EmptyState icon="search" title="No matches" description="Clear the search or a filter." />
          )}
          {rows.map((row, index) =>
            index < 3 ? (
              <PlanRow key={row.key} row={row} />
            ) : (
              <OnceNearView key={row.key} height={ROW_HEIGHT}>
                <PlanRow row={row} />
              </OnceNearView>
            ),
          )}
        </>
      )}
    </ReportPage>
  );
});

/** A plan without name and number always matches, because nobody could search for it. */
function matchesSearch(
  { jobProductionPlan: plan, foremanName }: JobProductionPlanRow,
  query: string,
): boolean {
  const names = [plan?.jobName, plan?.jobNumber];

  return names.every((name) => !name) || [...names, foremanName].some((name) => containsText(name, query));
}

const Totals = observer(function Totals({ rows }: { rows: readonly JobProductionPlanRow[] }) {
  const { canUserViewCustomerFinancials, canUserViewTruckerFinancials } = useService(FinancialRights);
  const shifts = rows.flatMap((row) => row.shifts);

  return (
    <Figures>
      <CardCell label="Shifts">{formatNumber(shifts.length)}</CardCell>
      <CardCell label="Hours">
        {formatNumber(
          sumBy(shifts, (shift) => shift.timeCard?.totalHours),
          { type: 'default' },
        )}
      </CardCell>
      {canUserViewCustomerFinancials && (
        <CardCell label="Customer Amount">
          {formatCurrency(sumBy(shifts, (shift) => shift.timeCard?.revenueAmount))}
        </CardCell>
      )}
      {canUserViewTruckerFinancials && (
        <CardCell label="Trucker Amount">
          {formatCurrency(sumBy(shifts, (shift) => shift.timeCard?.costAmount))}
        </CardCell>
      )}
    </Figures>
  );
});
