import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { useTask } from '@core/views/use-task';
import { saveAction } from '@data/persistence/save-action';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { joinPresent } from '@lib/text/join';
import { Btn } from '@ui/buttons/btn';
import { Form } from '@ui/forms/form';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import type { KeyResult } from '../tree/objective-tree';

interface Props {
  keyResult: KeyResult;
  /** Called after a save, because it also changes the objective's progress. */
  afterUpdate: () => void;
}

/** Edits how far a key result has come. The user can also give it up. */
export const KeyResultProgress = observer(function KeyResultProgress({ keyResult, afterUpdate }: Props) {
  const store = useService(Store);
  const isScrapped = keyResult.status === 'scrapped';

  const form = useForm({
    model: useFormValues<{ percentage: number | null }>({
      percentage: Math.round((keyResult.completionPercentageCalculated ?? 0) * 100),
    }),
    rules: () => ({ percentage: [validates.presence(), validates.number({ gte: 0, lte: 100 })] }),
    submit(values, action) {
      const { percentage = action === 'done' ? 100 : null } = editsOf(values, keyResult);
      return saveValues(keyResult, percentage === null ? {} : { completionPercentage: percentage / 100 });
    },
    afterSubmit: afterUpdate,
  });

  const changeStatusTask = useTask({ policy: 'drop' }, function* () {
    const action = store.create(isScrapped ? 'key-result-unscrappage' : 'key-result-scrappage', {
      keyResult,
    });

    yield* saveAction(action, () => keyResult.reload());
    afterUpdate();
  });

  const markAsDone = () => {
    form.model.percentage = 100;
    form.submit('done');
  };

  return (
    <Form
      form={form}
      label={joinPresent(['Progress of', keyResult.title])}
      footer={
        <div className="flex flex-wrap gap-2">
          {!isScrapped && (
            <>
              <SubmitButton form={form} size="sm" submitLabel="Save" />
              <Btn size="sm" icon="check" onClick={markAsDone}>
                Mark as Done
              </Btn>
            </>
          )}
          <Btn size="sm" isPending={changeStatusTask.isRunning} onClick={changeStatusTask.start}>
            {isScrapped ? 'Unscrap' : 'Scrap'}
          </Btn>
        </div>
      }
    >
      {!isScrapped && (
        <NumberInput {...form.field('percentage', { label: 'Done (%)' })} className="max-w-32" />
      )}
    </Form>
  );
});
