import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { MemberPicker } from '@features/record-controls/pickers/people-pickers';
import { SessionUser } from '@session/user/session-user';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import type { SettingViewProps } from '@ui/settings/setting-option';
import { observer } from 'mobx-react-lite';
import type { RowParts } from '../tables/setting-row';
import { LoadedValue } from './loaded-value';
import { useAll } from './use-loaded';

const TYPE = 'shift-acknowledgement-subscription';

/** Lists who is told about acknowledged shifts. Each subscription is a record of its own, so the setting needs no editor. */
export const ACKNOWLEDGEMENT_SUBSCRIPTIONS: RowParts = {
  customShowComponent: observer(function ShiftAcknowledgementSubscriptions({ model }: SettingViewProps) {
    const store = useService(Store);
    const { isManagerOfTrucker } = useService(SessionUser);

    const loaded = useAll(TYPE, { filter: { trucker: model.id }, include: 'trucker,user' });
    const subscriptions = store
      .peekAll(TYPE)
      .filter(({ truckerId, isNew }) => truckerId === model.id && !isNew);

    const subscribeTask = useTask(function* (userId: string) {
      yield* saveValues(store.create(TYPE), { truckerId: model.id, userId }, { include: 'trucker,user' });
    });

    return (
      <div className="grid grid-cols-1 gap-2">
        <LoadedValue from={loaded} blank="Nobody">
          {subscriptions.length > 0 && (
            <ul className="grid gap-1">
              {subscriptions.map((subscription) => (
                <li key={subscription.id} className="flex items-center justify-between gap-3">
                  <span className="min-w-0">{subscription.user?.name}</span>
                  {isManagerOfTrucker && <DeleteBtn model={subscription} confirmationLabel="Unsubscribe" />}
                </li>
              ))}
            </ul>
          )}
        </LoadedValue>

        {isManagerOfTrucker && (
          <MemberPicker
            label="Add a subscriber"
            blankLabel="Add a subscriber"
            isLabelHidden
            size="sm"
            className="max-w-64"
            organization={{ type: 'trucker', id: model.id }}
            only={(user) => subscriptions.every(({ userId }) => userId !== user.id)}
            isDisabled={subscribeTask.isRunning}
            value={null}
            onChange={subscribeTask.start}
          />
        )}
      </div>
    );
  }),
};
