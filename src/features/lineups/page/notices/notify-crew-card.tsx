import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { useNotifyCrewTask } from '@features/plans/notify-crew/use-notify-crew-task';
import { formatJobName } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { FoldButton } from '@ui/cards/fold-button';
import { ServerErrors } from '@ui/errors/server-errors';
import { Switch } from '@ui/inputs/switch';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { TimeWindow } from '../lineup-show';
import { plansOfWindow } from '../plans-of-window';

const FIELDS = {
  'job-production-plans': 'job-name,job-number,start-at,start-time,is-notifying-crew,is-on-hold,customer',
  customers: 'company-name,broker',
  brokers: 'company-name',
};

interface Props {
  organization: { type: 'broker' | 'customer'; id: string };
  window: TimeWindow;
}

/** Shows how many crews of the window's approved plans are notified of their assignments. The user can notify the others. */
export const NotifyCrewCard = observer(function NotifyCrewCard({ organization, window }: Props) {
  const notifyTask = useNotifyCrewTask({ fields: FIELDS });
  const [isShowingTable, setShowingTable] = useState(false);
  const { filter: days, has } = plansOfWindow(window, useService(NavHierarchy).branchTimeZoneId);

  const load = useQueryAll('lineup.notify-crew.job-production-plan', {
    filter: {
      status: 'approved',
      'has-labor-requirements': true,
      ...days,
      [organization.type]: organization.id,
    },
    include: 'customer,customer.broker',
    fields: FIELDS,
  });

  useRefreshWhileShown(load);

  const plans = (load.value ?? []).filter(has);
  const silent = plans.filter((plan) => !plan.isNotifyingCrew);
  const heldCount = plans.filter((plan) => plan.isOnHold).length;
  const isMultipleCustomers = uniq(plans.map((plan) => plan.customerId)).length > 1;

  return (
    <Card
      title="Crews"
      subtitle={
        plans.length > 0 &&
        joinPresent(
          [
            `${plans.length - silent.length} of ${countOf(plans.length, 'crew')} notified`,
            heldCount > 0 && `${heldCount} on hold`,
          ],
          ' · ',
        )
      }
      actions={
        plans.length > 0 && (
          <>
            <FoldButton
              isOpen={isShowingTable}
              label="Show the crews"
              onClick={() => setShowingTable(!isShowingTable)}
            />
            {silent.length > 0 && <Btn onClick={() => notifyTask.start(silent, true)}>Notify All</Btn>}
          </>
        )
      }
    >
      <ServerErrors errors={notifyTask.serverErrors} className="m-gutter" />

      {(isShowingTable || plans.length === 0) && (
        <LoadedList
          aria-label="Crews"
          size="sm"
          from={load}
          items={plans}
          empty={{ icon: 'hard-hat', title: 'No approved plan has a crew' }}
        >
          {(plan) => (
            <ListItem
              title={formatJobName(plan)}
              subtitle={joinPresent(
                [plan.isOnHold && 'On hold', isMultipleCustomers && plan.customer?.companyName],
                ' · ',
              )}
              actions={
                <Switch
                  label={`Notify the crew of ${formatJobName(plan)}`}
                  isLabelHidden
                  value={plan.isNotifyingCrew}
                  onChange={(isOn) => notifyTask.start([plan], isOn)}
                />
              }
            />
          )}
        </LoadedList>
      )}
    </Card>
  );
});
