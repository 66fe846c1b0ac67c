import { useUploads } from '@features/record-controls/attachments/uploads';
import { TimeSheetEditor } from '@features/time-sheets/sheet-form/time-sheet-editor';
import { countOf } from '@lib/text/pluralize';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { useNow } from '@ui/motion/use-now';
import { ApplyBtn } from '@ui/overlays/apply-btn';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { useEffect } from 'react';
import type { OpenSheets, OpenSheet } from './open-sheets';

interface Props {
  sheets: OpenSheets;
  canApprove: boolean;
  /** What the user should know before they approve the hours. */
  warning?: ReactNode;
  /** More ways to enter the hours of all of the sheets. They are shown above the list. */
  children?: ReactNode;
}

/** The sheets that are entered or reviewed together. Those that were handed in can only be read, approved or sent back. */
export const BulkEditor = observer(function BulkEditor({ sheets, canApprove, warning, children }: Props) {
  const { list, saveTimeSheetsTask } = sheets;
  const isSaving = saveTimeSheetsTask.isRunning;
  const close = () => (sheets.list = []);
  useNow();
  const aheadCount = list.filter(({ form }) => !form.isWorked).length;
  const planned = list.filter(({ form }) => form.holdsPlannedHours);
  const isEntering = list.some(({ form }) => form.isEditable);
  const offersApproval = canApprove && aheadCount < list.length;

  if (list.length === 0) return null;

  return (
    <Dialog
      size="xl"
      title={`${isEntering ? 'Edit' : 'Review'} ${countOf(list.length, 'Time Sheet')}`}
      staysOpen={isSaving}
      onClose={close}
      actions={
        <>
          <Btn isDisabled={isSaving} onClick={close}>
            Cancel
          </Btn>
          {isEntering && (
            <ApplyBtn
              variant={offersApproval ? 'secondary' : 'primary'}
              isPending={isSaving}
              onClick={() => saveTimeSheetsTask.start(false)}
            >
              Save All
            </ApplyBtn>
          )}
          {offersApproval && (
            <ApplyBtn
              variant="primary"
              isDisabled={isSaving}
              isPending={isSaving && !isEntering}
              onClick={() => saveTimeSheetsTask.start(true)}
            >
              {isEntering ? 'Save and Approve' : 'Approve All'}
            </ApplyBtn>
          )}
        </>
      }
    >
      <div className="grid grid-cols-1 gap-4">
        {isEntering && children}
        {warning}
        {canApprove && aheadCount > 0 && (
          <p className="text-ink-muted">
            {aheadCount} of {countOf(list.length, 'time sheet')} can be saved but not approved yet: the work
            has not ended.
          </p>
        )}
        {planned.length > 0 && (
          <AlertBox title="No time card says that these planned hours were worked">
            {planned.map(({ title }) => title).join(', ')}
          </AlertBox>
        )}
        {list.map((sheet) => (
          <SheetCard key={sheet.subjectId} {...{ sheets, sheet }} />
        ))}
      </div>
    </Dialog>
  );
});

const SheetCard = observer(function SheetCard({ sheets, sheet }: { sheets: OpenSheets; sheet: OpenSheet }) {
  const uploads = useUploads();

  useEffect(() => {
    sheet.uploads = uploads;
  }, [sheet, uploads]);

  function finish(isDone: boolean) {
    if (isDone) sheets.close(sheet);
    sheets.props.afterChange([sheet.subjectId]);
  }

  return (
    <Card
      title={sheet.title}
      shouldAnimate={false}
      actions={
        <Btn
          variant="ghost"
          isDisabled={sheets.saveTimeSheetsTask.isRunning}
          onClick={() => sheets.close(sheet)}
        >
          Leave Out
        </Btn>
      }
    >
      {sheet.errors.length > 0 && (
        <CardBody>
          <ServerErrors errors={sheet.errors} />
        </CardBody>
      )}
      <TimeSheetEditor
        sheet={sheet.form}
        uploads={uploads}
        {...sheet.choices}
        afterSave={() => finish(!sheet.isEditedSinceSave)}
        afterDestroy={() => finish(true)}
      />
    </Card>
  );
});
