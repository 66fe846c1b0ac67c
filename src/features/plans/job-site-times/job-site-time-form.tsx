import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import type { Zone } from '@lib/dates/zone';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { type JobSiteTimeSource, JobSiteTimeValues } from './job-site-time-values';

interface Props extends JobSiteTimeSource {
  timeZoneId: Zone;
  afterSave?: (time: RecordOf<'job-site-time'>) => void;
  /** Called after the save, and when the user cancels. */
  onClose: () => void;
}

export const JobSiteTimeForm = observer(function JobSiteTimeForm(props: Props) {
  const { timeZoneId, afterSave, onClose, ...source } = props;
  const values = useViewState(JobSiteTimeValues, source);

  const form = useForm({
    model: values,
    submit: () => values.save(),
    afterSubmit(_values, time) {
      afterSave?.(time);
      onClose();
    },
  });

  return (
    <FormDialog
      form={form}
      title={values.isNew ? 'Add Job Site Time' : 'Edit Job Site Time'}
      description={source.jobSiteTime?.user?.name}
      onClose={onClose}
    >
      {values.isNew && !source.userId && (
        <RecordPicker
          {...form.field('userId', { label: 'Person' })}
          model="user"
          from={values.users}
          labelOf="name"
        />
      )}
      <DateTimeInput
        {...form.field('startAt', { label: 'Start' })}
        timeZoneId={timeZoneId}
        // At night work, a time after midnight is in the same night as the proposed one.
        near={values.startAt}
      />
      <DateTimeInput
        {...form.field('endAt', { label: 'End' })}
        timeZoneId={timeZoneId}
        startAt={values.startAt}
      />
      <TextArea {...form.field('description')} />
    </FormDialog>
  );
});
