import type { RecordOf } from '@core/store/record-types';
import { formatDay } from '@lib/dates/format-in-zone';
import { isOpenAndOnHold } from '@records/plans/status/setback-of';
import { Card, CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { Switch } from '@ui/inputs/switch';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useNotifyCrewTask } from './use-notify-crew-task';

type Plan = RecordOf<'crew-assignment-only.job-production-plan'>;

/** Lets the user choose whether the crews of these plans are told of their assignments. */
export const NotifyCrew = observer(function NotifyCrew({ plans }: { plans: readonly Plan[] }) {
  return (
    <div className="grid grid-cols-1 gap-4">
      <PlanList title="Day Jobs" plans={plans.filter((plan) => !plan.isNightJob)} />
      <PlanList title="Night Jobs" plans={plans.filter((plan) => plan.isNightJob)} />
    </div>
  );
});

function staffingOf(plans: readonly Plan[]): string[] {
  return (['labor', 'equipment'] as const).map((kind) => {
    const requirements = plans.flatMap(
      (plan): readonly { isAssigned: boolean }[] => plan[`${kind}Requirements`],
    );

    return `${requirements.filter((each) => each.isAssigned).length} of ${requirements.length} ${kind}`;
  });
}

const PlanList = observer(function PlanList({ title, plans }: { title: string; plans: readonly Plan[] }) {
  const toggleIsNotifyingCrewTask = useNotifyCrewTask();

  const switchFor = (toggled: readonly Plan[], label: string) => (
    <Switch
      label={label}
      isLabelHidden
      value={toggled.every((plan) => plan.isNotifyingCrew)}
      onChange={(isOn) => toggleIsNotifyingCrewTask.start(toggled, isOn)}
    />
  );

  return (
    <Card
      title={title}
      subtitle={plans.length > 0 && <Facts of={staffingOf(plans)} />}
      actions={plans.length > 0 && switchFor(plans, `Notify the crews of all ${title.toLowerCase()}`)}
    >
      <ServerErrors errors={toggleIsNotifyingCrewTask.serverErrors} className="m-gutter" />

      {plans.length === 0 ? (
        <CardBody className="text-ink-muted">No {title.toLowerCase()} on these days.</CardBody>
      ) : (
        <List size="sm" aria-label={title}>
          {plans.map((plan) => (
            <ListItem
              key={plan.id}
              title={plan.label}
              subtitle={
                <Facts
                  of={[
                    isOpenAndOnHold(plan) && 'On hold',
                    formatDay(plan.startOn, 'ddd, MMM D'),
                    ...staffingOf([plan]),
                  ]}
                />
              }
              aside={<StatusBadge status={plan.status} />}
              actions={switchFor([plan], `Notify the crew of ${plan.label}`)}
            />
          ))}
        </List>
      )}
    </Card>
  );
});
