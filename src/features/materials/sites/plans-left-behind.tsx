import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { PlanJumpLink } from '@features/plans/navigation/plan-jump-link';
import { formatJobName } from '@lib/labels/job-labels';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';

/** Lists the coming plans whose trucks would still go to a location that no longer produces. Shows nothing if there are none. */
export const PlansLeftBehind = observer(function PlansLeftBehind({
  at,
  title,
}: {
  at: readonly { id: string }[];
  title: string;
}) {
  const formatWhen = useFormatWhen();
  const queryAll = useService(QueryAll);
  const { today } = useService(NavHierarchy);

  const plans = useComputedTask([at.map(({ id }) => id).join(','), today], function* ([sites]) {
    if (!sites) return [];

    const load = queryAll.perform('job-production-plan', {
      filter: {
        'material-site': sites,
        'start-on-min': today,
        'is-template': false,
        status: OPEN_STATUSES.text,
      },
      sort: 'start-on',
    });
    return yield* orIfRefused(load, []);
  });
  const { value = [] } = plans.current;

  return (
    <>
      <FailedPart heading="The coming plans could not be loaded" from={plans} />
      {value.length > 0 && (
        <Card title={title}>
          <List aria-label="Coming plans">
            {value.map((plan) => (
              <ListItem
                key={plan.id}
                title={<PlanJumpLink plan={plan}>{formatJobName(plan)}</PlanJumpLink>}
                subtitle={formatWhen(plan.startOn)}
              />
            ))}
          </List>
        </Card>
      )}
    </>
  );
});
