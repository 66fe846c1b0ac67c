import { sleep } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { canWork } from '@lib/hauling/who-can-work';
import { presence } from '@lib/values/presence';
import { followUp } from '@ui/forms/follow-up';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import { PAUSE_BEFORE_SAVE_MS } from './board-lineups';

/** If the customer has a day lineup on that day already, the new one is for the night. */
export const NewLineupForm = observer(function NewLineupForm({
  day,
  onClose,
}: {
  day: Day;
  onClose: () => void;
}) {
  const { screen, owner, lineups } = useBoard();
  const { organizationModelName, organizationId } = owner;
  const isBranch = organizationModelName === 'broker';

  const values = useFormValues({
    customerId: isBranch ? screen.selectedCustomerId : organizationId,
    lineupName: '',
  });

  const hasDayLineup = lineups.lineupsByDay
    .get(day)
    ?.some(
      (lineup) => lineup.customerId === values.customerId && lineups.valuesOf(lineup).timeLabel === 'day',
    );
  const timeLabel = hasDayLineup ? 'night' : 'day';

  const form = useForm({
    model: values,
    isNew: true,
    rules: () => ({ customerId: validates.presence({ description: 'Customer' }) }),
    *submit({ customerId, lineupName }) {
      yield* sleep(PAUSE_BEFORE_SAVE_MS);

      const name = presence(lineupName);
      const lineup = lineups.build({
        customerId,
        name,
        date: day,
        timeLabel,
      });

      yield* saveValues(lineup);
      yield* followUp(lineups, () => lineups.loadByIds([lineup.id]));
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      {...{ form, onClose }}
      size="sm"
      title={timeLabel === 'day' ? 'New Day Lineup' : 'New Night Lineup'}
      description={formatDay(day, 'dddd, MMM D')}
    >
      {isBranch && <CustomerPicker {...form.field('customerId', { label: 'Customer' })} only={canWork} />}
      <TextInput {...form.field('lineupName', { label: 'Name' })} takesFocus={!isBranch} />
    </FormDialog>
  );
});
