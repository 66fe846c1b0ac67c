import { routeView } from '@core/router/route-view';
import { AlsoWaiting } from '@features/record-controls/also-waiting/also-waiting';
import { readersZone } from '@lib/dates/zone';
import { humanize } from '@lib/text/casing';
import { Clock } from '@platform/clock/clock';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import type { QuickFilter } from '../triage/triage-filters';
import { TriageList } from '../triage/triage-list';
import { TriageRoute } from './triage.route';

export const TriageView = routeView(TriageRoute, ({ route, screen, modelTask }) => {
  const { questions, period, selectedFilter, assignedTo, q } = screen;

  return (
    <PageLayout
      title="Question Triage"
      subtitle="What people asked the assistant, until somebody has looked at it"
      icon="question-circle"
      toolbar={<ListFilters screen={screen} />}
    >
      <BtnGrp
        aria-label="Filter"
        size="sm"
        options={screen.quickFilters.map((value, index) => ({
          value,
          label: index === 0 ? 'All' : humanize(value),
        }))}
        selected={selectedFilter}
        onSelect={(filter: QuickFilter) => (screen.quickFilter = filter)}
      />
      {selectedFilter === 'un-triaged' && !q && (
        <AlsoWaiting
          noun="older question"
          of={['questions', 'created-at']}
          filter={{ 'is-triaged': false, ...(assignedTo && { assigned_to: assignedTo }) }}
          firstDay={period.startOn}
          zone={readersZone(route.use(Clock))}
          onShow={(earliestDay) => (screen.startOn = earliestDay)}
        />
      )}
      <Loaded from={modelTask}>
        {() => (
          <TriageList
            questions={questions}
            narrowedBy={[selectedFilter, assignedTo, q, period.startOn, period.endOn].join()}
          />
        )}
      </Loaded>
    </PageLayout>
  );
});
