import { useService } from '@core/services/use-service';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { PendingUnmanagedPlan } from './pending-unmanaged-plan';
import { type UnmanagedPlan, UnmanagedJobsCreator } from './unmanaged-jobs-creator';

/** Lists the plans of the last run. The user checks them before they are saved. */
export const UnmanagedPlans = observer(function UnmanagedPlans({ onCancel }: { onCancel: () => void }) {
  const creator = useService(UnmanagedJobsCreator);
  const { plans, currentStatus, workTask } = creator;
  const hasPending = plans.some((plan) => plan instanceof PendingUnmanagedPlan);
  if (!currentStatus) return null;

  return (
    <Card
      title="Plans"
      icon="job-production-plan"
      actions={
        <>
          <Btn size="sm" isDisabled={workTask.isRunning} onClick={onCancel}>
            {hasPending ? 'Cancel' : 'Done'}
          </Btn>
          {hasPending && (
            <Btn size="sm" variant="primary" isPending={workTask.isRunning} onClick={creator.savePlans}>
              Save All
            </Btn>
          )}
        </>
      }
    >
      <output className="px-gutter py-2 text-ink-muted">{currentStatus}</output>
      <ServerErrors errors={workTask.serverErrors} />
      <List aria-label="Plans" isInset>
        {plans.map((plan) => (
          <PlanItem key={plan.rawJobNumber ?? plan.jobName} plan={plan} />
        ))}
      </List>
    </Card>
  );
});

const PlanItem = observer(function PlanItem({ plan }: { plan: UnmanagedPlan }) {
  const formatWhen = useFormatWhen();
  const { createSinglePlan, workTask } = useService(UnmanagedJobsCreator);
  const place = [plan.customer?.companyName, formatWhen(plan.startOn)];

  if (!(plan instanceof PendingUnmanagedPlan))
    return (
      <ListItem
        title={plan.jobName}
        subtitle={<Facts of={place} />}
        aside={<Badge tone="green">Saved</Badge>}
        link={{
          to: 'browse.jump-to',
          query: { toResource: 'job-production-plan', toResourceId: plan.id },
        }}
      />
    );

  const { existing } = plan;
  const { tickets, materials } = plan.group;
  const units = formatNumber(sumBy(materials, 'quantity'), { precision: 2 });

  return (
    <ListItem
      title={plan.jobName}
      subtitle={<Facts of={[...place, countOf(tickets.length, 'ticket'), `${units} units sold`]} />}
      aside={existing && <Badge>Has a plan</Badge>}
      actions={
        <Btn size="sm" isDisabled={workTask.isRunning} onClick={() => createSinglePlan(plan)}>
          {existing ? 'Add Tickets' : 'Create Plan'}
        </Btn>
      }
    />
  );
});
