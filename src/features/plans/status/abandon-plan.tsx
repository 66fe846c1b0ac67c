import { useViewState } from '@core/views/use-view-state';
import { AlertBox } from '@ui/alerts/alert-box';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { Abandonment, type AbandonmentProps, dayOfJob } from './abandonment';
import { useTimeCardsWarning } from './use-time-cards-warning';

export const AbandonPlan = observer(function AbandonPlan(props: AbandonmentProps) {
  const form = useForm({ model: useViewState(Abandonment, props) });
  const timeCardsWarning = useTimeCardsWarning([props.plan.id], 'abandoned');

  return (
    <FormDialog
      form={form}
      title="Abandon Plan"
      description={`${dayOfJob(props.plan)}. Its tenders and shifts are cancelled where possible.`}
      submitLabel="Abandon Plan"
      cancelLabel="Keep Plan"
      isDestructive
      onClose={() => props.onCancel?.()}
    >
      {timeCardsWarning && <AlertBox tone="yellow">{timeCardsWarning}</AlertBox>}
      <TextArea {...form.field('statusChangeComment', { label: 'Comment' })} takesFocus />
      <Checkbox {...form.field('suppressStatusChangeNotifications', { label: 'Do not notify anyone' })} />
    </FormDialog>
  );
});
