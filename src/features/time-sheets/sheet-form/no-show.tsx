import { joinPresent } from '@lib/text/join';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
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
import { canBeNoShow, canChangeNoShow, markAsNoShow, noShowsOf } from './no-show-rules';
import type { TimeSheetForm } from './time-sheet-form';

/** Says that the person or machine of a sheet did not come. If the user takes that back, the form stays open for the hours. */
export const NoShows = observer(function NoShows({ sheet }: { sheet: TimeSheetForm }) {
  return noShowsOf(sheet).map((noShow) => (
    <CardBody key={noShow.clientId} className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <Badge tone="red">No-show</Badge>
      <span className="flex-1 wrap-anywhere">
        {joinPresent([noShow.noShowReason, noShow.changedBy?.name], ' · ')}
      </span>
      {canChangeNoShow(sheet) && <DeleteBtn model={noShow} />}
    </CardBody>
  ));
});

/** Lets the office say that nobody came. It stays mounted after the button is gone, because the dialog still has to finish. */
export const MarkAsNoShow = observer(function MarkAsNoShow({
  sheet,
  isDisabled,
  afterSave,
}: {
  sheet: TimeSheetForm;
  isDisabled: boolean;
  afterSave?: (timeSheet: TimeSheet) => void;
}) {
  const [isOpen, setIsOpen] = useState(false);

  return (
    <>
      {canBeNoShow(sheet) && (
        <Btn size="sm" variant="ghost" isDisabled={isDisabled} onClick={() => setIsOpen(true)}>
          Mark as No-Show
        </Btn>
      )}
      {isOpen && (
        <NoShowDialog
          sheet={sheet}
          onClose={() => setIsOpen(false)}
          afterSave={(saved) => {
            setIsOpen(false);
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
    submit: ({ reason }) => markAsNoShow(sheet, reason?.trim() || null),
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
