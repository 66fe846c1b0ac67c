import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useNameShift } from '../frame/use-name-shift';
import { startSiteKey, startSiteOptions } from './start-site-key';

interface Props {
  shift: RecordOf<'job-schedule-shift'>;
  /** The sites at which the trucks of the job may start. */
  sites: readonly Maybe<RecordOf<'job-site' | 'material-site'>>[];
  afterSave: () => void;
  onClose: () => void;
}

/** Changes the site at which a shift's truck starts. */
export const StartSiteDialog = observer(function StartSiteDialog({
  shift,
  sites,
  afterSave,
  onClose,
}: Props) {
  const store = useService(Store);
  const nameShift = useNameShift();
  const flashMessages = useService(FlashMessages);
  const current = startSiteKey(shift.startSite);

  const form = useForm({
    model: useFormValues({ site: current }),
    rules: ({ site }) => ({
      site: validates.inline(() => (site !== null && site !== current) || 'Choose another site.'),
    }),
    *submit({ site }) {
      const newStartSite = compact(sites).find((each) => startSiteKey(each) === site);
      yield* saveValues(
        store.create('job-schedule-shift-start-site-change', { jobScheduleShift: shift, newStartSite }),
      );
      afterSave();
      flashMessages.success('The start site was changed.');
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Change Start Site"
      description={nameShift(shift)}
      submitLabel="Change"
      onClose={onClose}
    >
      <Select
        {...form.field('site', { label: 'New start site' })}
        options={startSiteOptions([shift.startSite, ...sites])}
      />
    </FormDialog>
  );
});
