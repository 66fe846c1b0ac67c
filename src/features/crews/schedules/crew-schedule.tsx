import { useService } from '@core/services/use-service';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { addDays } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { setbackOf } from '@records/plans/status/setback-of';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { Card, CardBody } from '@ui/cards/card';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { Switch } from '@ui/inputs/switch';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AssigneeSelect } from './assignee-select';
import { loadSchedule, startingOn } from './load-schedule';
import { PlanLink } from './plan-link';

/** Shows a customer's crews: a card for each day, with the people and machines of each plan. */
export const CrewSchedule = observer(function CrewSchedule({ customerId }: { customerId: string }) {
  const queryAll = useService(QueryAll);
  const today = useService(NavHierarchy).today;

  const [range, setRange] = useState({ startOn: today, endOn: addDays(today, 6) });
  const [isAssigning, setIsAssigning] = useState(false);

  const loading = useComputedTask({ ...range, customerId }, function* () {
    const query = { filter: { ...startingOn(range), customer: customerId } };

    return (yield* all([
      loadSchedule(queryAll, 'labor', query),
      loadSchedule(queryAll, 'equipment', query),
    ])).flat();
  });
  useRefreshWhileShown(loading, { every: 5 * 60_000 });

  return (
    <div className="grid grid-cols-1 gap-4">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <DateRangeFilter
          label="Days"
          isLabelHidden
          className="w-full sm:w-72"
          value={range}
          onChange={setRange}
        />
        <Switch label="Assignment options" value={isAssigning} onChange={setIsAssigning} />
      </div>

      <LoadedItems
        from={loading.current}
        empty={{
          icon: 'crew',
          title: 'No crews on these days',
          description: 'Add labor and equipment to a plan, and they show here.',
        }}
      >
        {(requirements) => (
          <div className="grid grid-cols-1 gap-4">
            {sortBy([...groupToMap(requirements, (each) => each.startOnEffective)], ([day]) => day).map(
              ([day, ofDay]) => (
                <Card
                  key={day}
                  title={formatDay(day, 'dddd, MMM D')}
                  actions={<OpenCount requirements={ofDay} />}
                >
                  {[...groupToMap(sortBy(ofDay, 'startAtEffective'), (each) => each.jobProductionPlanId)].map(
                    ([planId, crew]) => (
                      <Crew key={planId} {...{ crew, isAssigning }} />
                    ),
                  )}
                </Card>
              ),
            )}
          </div>
        )}
      </LoadedItems>
    </div>
  );
});

const OpenCount = observer(function OpenCount({
  requirements,
}: {
  requirements: readonly AssignableRequirement[];
}) {
  const count = requirements.filter((each) => !each.isAssigned).length;

  return count > 0 && <Badge tone="yellow">{count} open</Badge>;
});

/** Shows a plan's crew, the earliest first. A person or machine that starts later than the first shows its own time. */
const Crew = observer(function Crew(props: {
  crew: [AssignableRequirement, ...AssignableRequirement[]];
  isAssigning: boolean;
}) {
  const formatInPlace = useFormatInPlace();
  const [first] = props.crew;
  const startOf = (each: AssignableRequirement) => formatInPlace(each.startAtEffective, 'LT', zoneOf(first));

  return (
    <CardBody className="grid grid-cols-1 gap-3 lg:grid-cols-[15rem_1fr]">
      <div className="min-w-0 wrap-break-word">
        <p className="font-medium">
          <PlanLink plan={first.jobProductionPlan} />
        </p>
        <p className="text-xs text-ink-muted">
          {joinPresent(
            [
              setbackOf(first.jobProductionPlan),
              first.startAtEffective ? `Crew at ${startOf(first)}` : 'No start time',
            ],
            ' · ',
          )}
        </p>
      </div>

      <div className="grid grid-cols-2 gap-x-4 gap-y-2 sm:grid-cols-4">
        {props.crew.map((requirement) => (
          <div key={requirement.clientId} className="min-w-0">
            {props.isAssigning ? (
              <AssigneeSelect requirement={requirement} />
            ) : (
              <>
                <p className="truncate text-xs text-ink-muted">{requirement.resourceClassification?.name}</p>
                <p className="truncate">
                  {requirement.isAssigned ? (
                    requirement.resource?.nickname
                  ) : (
                    <Badge tone="yellow">Open</Badge>
                  )}
                </p>
              </>
            )}
            {startOf(requirement) !== startOf(first) && (
              <p className="text-xs font-medium">{`At ${startOf(requirement)}`}</p>
            )}
          </div>
        ))}
      </div>
    </CardBody>
  );
});
