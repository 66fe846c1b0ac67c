import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { BusinessUnitPicker } from '@features/record-controls/pickers/organization-pickers';
import { productionOf, shortfallTone } from '@features/reports/daily-performance/production';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { formatNumber } from '@lib/numbers/format-number';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { CardCell } from '@ui/cards/card-cells';
import { DateStepper } from '@ui/dates/date-stepper';
import { SearchInput } from '@ui/inputs/search-input';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { MultiSelect } from '@ui/selects/multi-select';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { cn } from '@ui/theme/cn';
import { useState } from 'react';
import { PlanProgress } from '../plan-progress';
import { PRODUCTION_RATES, PROGRESS_OPTIONS } from '../progress';
import { ProgressTable } from '../progress-table';
import { PlanProgressRoute } from './plan-progress.route';

const WHOLE = { precision: 0 };
const asWritten = (name: string) => name;

export const PlanProgressView = routeView(PlanProgressRoute, ({ screen }) => {
  const { branchId } = useService(NavHierarchy);
  const board = useViewState(PlanProgress, {
    date: screen.day,
    organization: monitoredFilter(screen.params),
    branchId,
  });
  const [isExpanded, setIsExpanded] = useState(false);
  useRefreshWhileShown(board.day);

  return (
    <ReportPage
      title="Plan Progress"
      icon="gauge"
      width="full"
      toolbar={
        <>
          <DateStepper value={screen.day} onChange={(day) => (screen.date = day)} />
          <div className="w-56 max-sm:w-full">
            <SearchInput
              label="Job name or number"
              placeholder="Job name or number"
              value={board.jobNameOrNumberQuery}
              onSearch={(text) => (board.jobNameOrNumberQuery = text)}
            />
          </div>
          <Btn
            icon="filter"
            aria-expanded={isExpanded}
            className="sm:hidden"
            onClick={() => setIsExpanded(!isExpanded)}
          >
            Filters
          </Btn>
          <div className={cn('flex flex-wrap gap-2', !isExpanded && 'max-sm:hidden')}>
            <Select
              label="Planner"
              isLabelHidden
              isClearable
              blankLabel="Planner"
              value={board.planner}
              selectedLabel={board.planner}
              options={keyOptions(board.namesOf('planner'), asWritten)}
              onChange={(name) => (board.planner = name)}
            />
            <Select
              label="Customer"
              isLabelHidden
              isClearable
              blankLabel="Customer"
              value={board.customer}
              selectedLabel={board.customer}
              options={keyOptions(board.namesOf('customer'), asWritten)}
              onChange={(name) => (board.customer = name)}
            />
            <MultiSelect
              label="Materials"
              isLabelHidden
              blankLabel="Materials"
              value={board.materials}
              options={keyOptions(board.materialNames, asWritten)}
              onChange={(names) => (board.materials = names)}
            />
            <BusinessUnitPicker
              label="Business Units"
              isLabelHidden
              isMultiple
              blankLabel="Business units"
              value={board.businessUnits}
              onChange={(ids) => (board.businessUnits = ids)}
            />
            <Select<(typeof PRODUCTION_RATES)[number]>
              label="Production Rate"
              isLabelHidden
              isClearable
              blankLabel="Production rate"
              value={board.productionRate}
              options={keyOptions(PRODUCTION_RATES)}
              onChange={(rate) => (board.productionRate = rate)}
            />
            <Select<(typeof PROGRESS_OPTIONS)[number]>
              label="Progress"
              isLabelHidden
              isClearable
              blankLabel="Progress"
              value={board.progress}
              options={keyOptions(PROGRESS_OPTIONS)}
              onChange={(progress) => (board.progress = progress)}
            />
          </div>
        </>
      }
      from={board.day}
      isEmpty={(rows) => rows.length === 0}
      empty={{ title: 'No plans on this day', description: 'Approved and complete plans show here.' }}
    >
      {() => {
        const day = productionOf(board.shown.map(({ row }) => row));

        return (
          <>
            <Figures>
              <CardCell label="Plans">{board.shown.length}</CardCell>
              <CardCell
                label="Tons"
                hint={day.goalTons > 0 && `of ${formatNumber(day.goalTons, WHOLE)} planned`}
              >
                {formatNumber(day.tons, WHOLE)}
              </CardCell>
              <CardCell label="Progress" tone={shortfallTone(day.goalShare)}>
                {formatNumber(day.goalShare, { format: '0%' })}
              </CardCell>
              <CardCell
                label="Production Hours"
                hint={day.goalHours > 0 && `of ${formatNumber(day.goalHours, { precision: 1 })} planned`}
              >
                {formatNumber(day.hours, { precision: 1 })}
              </CardCell>
            </Figures>
            <ProgressTable {...{ board, screen }} />
          </>
        );
      }}
    </ReportPage>
  );
});
