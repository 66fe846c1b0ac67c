import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { Store } from '@data/store/store';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { AlertBox } from '@ui/alerts/alert-box';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { JobScheduleShiftForm } from './job-schedule-shift-form';
import { LineupFields } from './lineup/lineup-fields';
import { LineupPlacement } from './lineup/lineup-placement';
import { loadShiftForm, type ShiftFormData } from './load-shift-form';
import { ShiftExpectationFields, ShiftStartFields } from './shift-fields';

type Shift = RecordOf<'job-schedule-shift'>;

interface Props {
  planId: string;
  /** The shift to edit. With `isCreating`, the shift from which the new ones are copied. */
  jobScheduleShiftId?: string;
  isCreating: boolean;
  startAt?: Date;
  /** Also called when the user gives up after a refusal, if some shifts were already created. */
  afterSave: (shifts: readonly Shift[], lineupShifts: readonly { id: string }[]) => void;
  onClose: () => void;
}

const titleOf = ({ isCreating }: Props) => (isCreating ? 'Add Shifts' : 'Edit Shift');

/** Creates shifts for a plan, or edits one. If the user chooses a trucker, the shifts are also lined up. */
export const ShiftFormDialog = observer(function ShiftFormDialog(props: Props) {
  const store = useService(Store);
  const data = useComputedTask([props.planId, props.jobScheduleShiftId], ([planId, shiftId]) =>
    loadShiftForm(store, planId, shiftId),
  );

  if (data.value && (data.value.plan.zombieJobId || !props.isCreating))
    return <ShiftForm {...props} data={data.value} />;

  return (
    <Dialog title={titleOf(props)} size="lg" onClose={props.onClose}>
      <Loaded from={data}>{() => <AlertBox>Shifts cannot be added to this plan yet.</AlertBox>}</Loaded>
    </Dialog>
  );
});

const ShiftForm = observer(function ShiftForm({ data, ...props }: Props & { data: ShiftFormData }) {
  const { isCreating, startAt, afterSave, onClose } = props;
  const flashMessages = useService(FlashMessages);
  const model = useViewState(JobScheduleShiftForm, { ...data, isCreating, startAt });
  const placement = useViewState(LineupPlacement, { ...data, isCreating });
  const uploads = useUploads();
  const announceAttachment = () => flashMessages.success('Attachment successfully saved');

  function* saveAll(): Flow {
    const shifts = yield* model.save();
    const [first] = shifts;
    if (first && uploads.list.length > 0 && (yield* uploads.attachTo(first))) announceAttachment();

    afterSave(shifts, yield* placement.place(shifts));
    const done = isCreating ? `${countOf(shifts.length, 'shift')} added` : 'Shift saved';
    if (placement.isIncomplete) flashMessages.warning(`${done}, but not the trucker and lineup settings.`);
    else flashMessages.success(`${done}.`);
  }

  /** A user who has left the form cannot see there which shifts are missing. So a notice says it. */
  function* saveAndReport(): Flow {
    const wanted = model.startAts.length;

    try {
      yield* saveAll();
    } catch (failure) {
      const { created, isDestroyed } = model;
      if (isDestroyed && created.length > 0) {
        afterSave(created, []);
        flashMessages.warning(`Added ${created.length} of ${countOf(wanted, 'shift')}.`);
      }
      throw failure;
    }
  }

  const form = useForm({
    model,
    relationLabels: { shiftBuilder: 'The numbers of shifts and groups' },
    submit: saveAndReport,
    afterSubmit: onClose,
  });

  function giveUp() {
    if (model.created.length > 0) afterSave(model.created, []);
    onClose();
  }

  const count = model.startAts.length;

  return (
    <FormDialog
      form={form}
      title={titleOf(props)}
      size="lg"
      submitLabel={isCreating ? `Add ${count ? countOf(count, 'Shift') : 'Shifts'}` : 'Update'}
      onClose={giveUp}
    >
      {model.created.length > 0 && !form.isSubmitting && (
        <AlertBox>
          Added so far: {countOf(model.created.length, 'shift')}. Trying again adds only the rest.
        </AlertBox>
      )}

      <ShiftStartFields form={form} />
      {!data.plan.isTemplateOnly && <LineupFields form={form} placement={placement} />}
      <ShiftExpectationFields form={form} />

      {!isCreating && data.shift ? (
        <FileAttachments of={data.shift} onAttached={announceAttachment} />
      ) : (
        <AttachmentField
          uploads={uploads}
          label={count > 1 ? 'Attach Files to the First Shift' : undefined}
        />
      )}
    </FormDialog>
  );
});
