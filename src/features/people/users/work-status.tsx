import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { yesNo } from '@lib/labels/value-labels';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

const META = 'is_driver,is_laborer,is_driver_on_active_driver_day,is_laborer_on_active_labor_requirement';

/** Shows whether the user's phone should be sending its position now, for a driver or a laborer. */
export const WorkStatus = observer(function WorkStatus({ userId }: { userId: string }) {
  const queryAll = useService(QueryAll);

  const user = useComputedTask(userId, function* (id) {
    return (yield* queryAll.perform('user', { filter: { id }, meta: { user: META } }))[0];
  });

  return (
    <Card title="Work">
      <Loaded from={user}>
        {({ meta }) => (
          <>
            <CardRow label="Driver">{yesNo(meta.is_driver)}</CardRow>
            {meta.is_driver && (
              <CardRow label="On a driver day now">{yesNo(meta.is_driver_on_active_driver_day)}</CardRow>
            )}
            <CardRow label="Laborer">{yesNo(meta.is_laborer)}</CardRow>
            {meta.is_laborer && (
              <CardRow label="On a crew now">{yesNo(meta.is_laborer_on_active_labor_requirement)}</CardRow>
            )}
          </>
        )}
      </Loaded>
    </Card>
  );
});
