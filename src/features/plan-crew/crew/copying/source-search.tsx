import { useService } from '@core/services/use-service';
import { sleep } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { TeamMemberSelect } from '@features/plan-crew/people/team-member-select';
import type { Plan } from '@features/plans/editor/plan-editor';
import { dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { readersZone } from '@lib/dates/zone';
import { sortBy } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';
import { Clock } from '@platform/clock/clock';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { SearchInput } from '@ui/inputs/search-input';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { findSourcePlans, sourceSummary, sourceTitle } from './source-plans';

const PLANS_OFFERED = 5;
const SEARCH_PAUSE_MS = 100;

const VIEWS = [
  { value: 'current-plan-date', label: 'Same Day' },
  { value: 'latest', label: 'Latest' },
  { value: 'search', label: 'Search' },
  { value: 'template', label: 'Templates' },
] as const;

interface Search {
  view: (typeof VIEWS)[number]['value'];
  text: string;
  plannerId: string | null;
}

/** Returns null if there is nothing to search for. */
function filterFor({ view, text, plannerId }: Search, { startOn }: Plan, clock: Clock): object | null {
  const zone = readersZone(clock);
  const until = (day: string) => ({ 'start-at-max': endOfDay(day, zone).toISOString() });

  if (view === 'latest') return {};
  if (view === 'template') return { 'is-template': true };
  if (view === 'current-plan-date')
    return startOn ? { 'start-at-min': startOfDay(startOn, zone).toISOString(), ...until(startOn) } : null;

  if (!text && !plannerId) return null;
  return { ...(text ? { q: text } : { planner: plannerId }), ...until(dayOf(clock.now(), zone)) };
}

export const SourceSearch = observer(function SourceSearch({
  plan,
  targets,
  onSelect,
}: {
  plan: Plan;
  /**
   * The plans that get the crew, which are not offered as sources. If there are several, the search has no day to begin with.
   */
  targets: readonly Plan[];
  onSelect: (source: Plan) => void;
}) {
  const clock = useService(Clock);
  const hasDay = !!plan.startOn && targets.length === 1;
  const [search, setSearch] = useState<Search>({
    view: hasDay ? 'current-plan-date' : 'template',
    text: '',
    plannerId: null,
  });
  const filter = filterFor(search, plan, clock);
  const isTemplates = search.view === 'template';

  const planResults = useComputedTask(filter, function* (asked) {
    if (!asked) return [];

    yield* sleep(SEARCH_PAUSE_MS);
    return yield* findSourcePlans(
      plan,
      {
        'not-id': targets.map(({ id }) => id).join(','),
        customer: plan.customerId,
        has_crew_requirements: true,
        ...asked,
      },
      // A template has no day, so none is later than another. All are offered.
      'is-template' in asked ? undefined : PLANS_OFFERED,
    );
  }).current;

  const templates = () =>
    sortBy(
      (planResults.value ?? []).filter((each) => containsText(sourceTitle(each), search.text)),
      sourceTitle,
    );

  return (
    <div className="flex flex-col gap-3">
      <BtnGrp
        aria-label="Where to look"
        options={hasDay ? VIEWS : VIEWS.slice(1)}
        selected={search.view}
        onSelect={(view: Search['view']) => setSearch({ ...search, view })}
      />

      {isTemplates && (
        <SearchInput
          placeholder="Template name"
          value={search.text}
          onSearch={(text) => setSearch({ ...search, text: text.trim() })}
        />
      )}
      {search.view === 'search' && (
        <div className="grid gap-3 sm:grid-cols-2">
          <SearchInput
            placeholder="Job name or number"
            takesFocus
            value={search.text}
            onSearch={(text) => setSearch({ ...search, text: text.trim() })}
          />
          <TeamMemberSelect
            label="Planner"
            isLabelHidden
            isClearable
            blankLabel="Or choose a planner"
            customerId={plan.customerId}
            isDisabled={Boolean(search.text)}
            value={search.plannerId}
            onChange={(plannerId) => setSearch({ ...search, plannerId })}
          />
        </div>
      )}

      <LoadedList
        aria-label="Plans with a crew"
        from={planResults}
        items={isTemplates ? templates() : undefined}
        empty={{
          icon: 'search',
          title: filter ? 'No such plan has a crew' : 'Search for a plan',
          isCompact: true,
        }}
      >
        {(source) => (
          <ListItem
            title={sourceTitle(source)}
            subtitle={sourceSummary(source)}
            onClick={() => onSelect(source)}
          />
        )}
      </LoadedList>
    </div>
  );
});
