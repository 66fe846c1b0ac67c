import { useService } from '@core/services/use-service';
import { joinPresent } from '@lib/text/join';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { CardBody } from '@ui/cards/card';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { TimeSheetForm } from './time-sheet-form';

interface Props {
  sheet: TimeSheetForm;
  isDisabled?: boolean;
  afterSave?: (timeSheet: TimeSheet) => void;
}

/** Says that the person or machine of a sheet did not come, or lets the office say so. Nobody marks themselves. */
export const NoShow = observer(function NoShow({ sheet, isDisabled, afterSave }: Props) {
  const { userId } = useService(SessionUser);
  const [isMarking, setIsMarking] = useState(false);
  const { timeSheet, isEditable, noShows } = sheet;
  const canMark = isEditable && sheet.hasWorker && sheet.workerId !== userId;

  return (
    <>
      {noShows.map((noShow) => (
        <CardBody key={noShow.clientId} className="flex flex-wrap items-center gap-x-3 gap-y-1">
          <Badge tone="red">No-show</Badge>
          <span className="flex-1 wrap-anywhere">
            {joinPresent([noShow.noShowReason, noShow.changedBy?.name], ' · ')}
          </span>
          {canMark && <DeleteBtn model={noShow} afterDestroy={() => timeSheet && afterSave?.(timeSheet)} />}
        </CardBody>
      ))}
      {canMark && noShows.length === 0 && (
        <CardBody>
          <Btn size="sm" isDisabled={isDisabled} onClick={() => setIsMarking(true)}>
            Mark as No-Show
          </Btn>
        </CardBody>
      )}
      {isMarking && (
        <NoShowDialog
          sheet={sheet}
          onClose={() => setIsMarking(false)}
          afterSave={(saved) => {
            setIsMarking(false);
            afterSave?.(saved);
          }}
        />
      )}
    </>
  );
});

const NoShowDialog = observer(function NoShowDialog({
  sheet,
  onClose,
  afterSave,
}: {
  sheet: TimeSheetForm;
  onClose: () => void;
  afterSave: (timeSheet: TimeSheet) => void;
}) {
  const form = useForm({
    model: useFormValues<{ reason: string | null }>({ reason: null }),
    submit: ({ reason }) => sheet.markAsNoShow(reason?.trim() || null),
    afterSubmit: (_values, timeSheet) => afterSave(timeSheet),
  });

  return (
    <FormDialog
      form={form}
      title="Mark as No-Show"
      description="The hours on this time sheet are removed."
      submitLabel="Mark as No-Show"
      submittingLabel="Saving"
      onClose={onClose}
    >
      <TextArea {...form.field('reason')} takesFocus />
    </FormDialog>
  );
});
