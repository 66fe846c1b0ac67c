import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { AdminOptions } from '@features/communications/assistant/admin-options';
import { humanize } from '@lib/text/casing';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { useToday } from '@ui/dates/use-today';
import { SearchInput } from '@ui/inputs/search-input';
import { PageLayout } from '@ui/page/page-layout';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { dateRangeOptions } from '../date-range-options';
import type { QuickFilter } from '../triage/triage-filters';
import { TriageList } from '../triage/triage-list';
import { TriageRoute } from './triage.route';

const STATES = [
  { value: false, label: 'Un-triaged' },
  { value: true, label: 'Triaged' },
];

export const TriageView = routeView(TriageRoute, ({ screen, modelTask }) => {
  const today = useToday();
  const admins = useService(AdminOptions).all;
  const { questions, range, selectedFilter, assignedTo, isTriaged, q } = screen;

  return (
    <PageLayout
      title="Question Triage"
      icon="question-circle"
      toolbar={
        <div className="grid w-full grid-cols-1 items-end gap-3 sm:grid-cols-2 lg:grid-cols-4">
          <BtnGrp
            aria-label="State"
            options={STATES}
            selected={isTriaged}
            onSelect={(value: boolean) => (screen.isTriaged = value)}
          />
          <SearchInput label="Search" value={q} onSearch={(text) => (screen.q = text)} />
          <Select
            label="Assigned to"
            isLabelHidden
            isClearable
            blankLabel="Assigned to anybody"
            {...loadingProps(admins)}
            options={idOptions(admins.value ?? [], 'name')}
            value={assignedTo || null}
            onChange={(id: string | null) => (screen.assignedTo = id ?? '')}
          />
          <DateRangeFilter
            label="Dates"
            isLabelHidden
            dateRangeOptions={dateRangeOptions(today)}
            value={range}
            onChange={(days) => (screen.range = days)}
          />
        </div>
      }
    >
      <BtnGrp
        aria-label="Filter"
        size="sm"
        options={screen.filters.map((value, index) => ({
          value,
          label: index === 0 ? 'All' : humanize(value),
        }))}
        selected={selectedFilter}
        onSelect={(filter: QuickFilter) => (screen.quickFilter = filter)}
      />
      <Loaded from={modelTask}>
        {() => (
          <TriageList
            questions={questions}
            narrowedBy={[selectedFilter, assignedTo, q, range.startOn, range.endOn].join()}
          />
        )}
      </Loaded>
    </PageLayout>
  );
});
