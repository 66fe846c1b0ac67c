import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { Fetch } from '@data/persistence/fetch';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Confirm } from '@ui/overlays/confirm';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

interface Subscribers {
  matching_subscriptions?: readonly { id: string | number; user_id: string | number; user_name?: string }[];
  subscriber_options?: readonly {
    user_id: string | number;
    user_name: string;
    membership_organization_types: readonly string[];
    is_admin: boolean;
  }[];
}

interface Props {
  id: string;
  /** The incident's record type, or the type of its light copy. */
  modelName: string;
}

/** Lists the people who are told about an incident. The user can add others. */
export const IncidentSubscribers = observer(function IncidentSubscribers({ id, modelName }: Props) {
  const store = useService(Store);
  const fetch = useService(Fetch);
  const confirm = useService(Confirm);
  const incidentType = modelName.replace(/.*\./, '');

  const loading = useComputedTask(id, function* (incidentId): Flow<Subscribers> {
    const keys = 'matching_subscriptions,subscriber_options';
    return (yield* fetch.severalMeta(incidentType, incidentId, keys)) ?? {};
  });

  const subscribeTask = useTask(function* (userId: string) {
    const subscription = store.create('incident-subscription', { userId, incidentType, incidentId: id });
    if (yield* trySave(subscription)) loading.retry();
  });

  const unsubscribeTask = useTask({ policy: 'drop' }, function* (subscriptionId: string, name: string) {
    store.push({ data: { type: 'incident-subscriptions', id: subscriptionId } });
    const subscription = store.peek('incident-subscription', subscriptionId);
    if (!subscription) return;

    yield* orIfFailed(subscription.reload({ include: 'incident' }), undefined);
    const isForThisOnly = Boolean(subscription.incidentId);
    const isConfirmed =
      isForThisOnly ||
      (yield* confirm.ask({
        title: `Unsubscribe ${name}?`,
        message:
          'A subscription to all incidents of an organization, or to all of one kind, ends as a whole, not only for this incident.',
        confirmLabel: 'Unsubscribe',
        isDestructive: true,
      }));
    if (!isConfirmed) return;

    if (yield* tryDelete(subscription, { failureMessage: 'Problem deleting incident subscription.' }))
      loading.retry();
  });

  return (
    <Card title="Subscribers">
      <Loaded from={loading}>
        {({ matching_subscriptions: subscriptions = [], subscriber_options: people = [] }) => {
          const options = people.map((person) => ({
            value: String(person.user_id),
            label: person.user_name,
            description: [
              ...person.membership_organization_types,
              ...(person.is_admin ? ['admin'] : []),
            ].join(', '),
          }));

          return (
            <>
              {subscriptions.length > 0 && (
                <List aria-label="Subscribers" size="sm">
                  {subscriptions.map((each) => {
                    const name =
                      each.user_name ??
                      options.find(({ value }) => value === String(each.user_id))?.label ??
                      'Unnamed';

                    return (
                      <ListItem
                        key={each.id}
                        title={name}
                        actions={
                          <Btn
                            size="sm"
                            variant="ghost"
                            onClick={() => unsubscribeTask.start(String(each.id), name)}
                          >
                            Unsubscribe
                          </Btn>
                        }
                      />
                    );
                  })}
                </List>
              )}
              <CardBody>
                <Select<string>
                  label="Subscribe somebody"
                  isLabelHidden
                  blankLabel="Subscribe somebody"
                  isDisabled={subscribeTask.isRunning}
                  options={options.filter(({ value }) =>
                    subscriptions.every((each) => String(each.user_id) !== value),
                  )}
                  value={null}
                  onChange={(userId: string) => subscribeTask.start(userId)}
                />
              </CardBody>
            </>
          );
        }}
      </Loaded>
    </Card>
  );
});
