import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { FlashMessages } from '@platform/flash/flash-messages';
import { tellOfTrucksLeftOut } from '@records/plans/status/change-status';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { WITH_BROADCASTS } from './put-on-hold-form';

interface Props {
  plan: RecordOf<'job-production-plan' | 'job-production-plan-monitoring.job-production-plan'>;
}

export const HoldNotice = observer(function HoldNotice({ plan }: Props) {
  const flashMessages = useService(FlashMessages);

  const removeHoldTask = useTask({ policy: 'drop' }, () =>
    toTheEnd(plan, function* () {
      yield* saveValues(plan, { isOnHold: false }, WITH_BROADCASTS);
      flashMessages.success('The job production plan is no longer on hold.');
      yield* tellOfTrucksLeftOut(plan, [plan.id]);
    }),
  );

  if (!plan.isOnHold && !removeHoldTask.isRunning) return null;

  return (
    <AlertBox
      tone="yellow"
      icon="pause"
      title="This plan is on hold"
      actions={
        plan.meta.current_user_can_update && (
          <Btn isPending={removeHoldTask.isRunning} onClick={() => removeHoldTask.start()}>
            Remove Hold
          </Btn>
        )
      }
    >
      {plan.onHoldComment}
    </AlertBox>
  );
});
