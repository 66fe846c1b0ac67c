import { useService } from '@core/services/use-service';
import { QueryAll } from '@data/loading/query-all';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { FileAttachmentItem } from '@features/record-controls/attachments/file-attachment-item';
import { type Uploads, useUploads } from '@features/record-controls/attachments/uploads';
import { FastMenu } from '@features/shell/fast-menu/fast-menu';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { CardBody } from '@ui/cards/card';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { TextArea } from '@ui/inputs/text-area';
import { List } from '@ui/lists/list';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { JobSiteTimeSplit } from './job-site-time-split';
import { LineItemsEditor, type LineItemsProps } from './line-items-editor';
import { MarkAsNoShow, NoShows } from './no-show';
import { canBeNoShow } from './no-show-rules';
import { stillDeletable } from './still-deletable';
import type { TimeSheetForm } from './time-sheet-form';
import { TimeSheetStatusActions } from './time-sheet-status';

const HOW_TO_USE = 'Hey Brivo, I am a driver. Explain to me how the time sheet and line items works.';

export interface TimeSheetEditorProps {
  /** Also called when the sheet's status has changed. */
  afterSave?: (timeSheet: TimeSheet) => void;
  afterDestroy?: () => void;
}

type Props = TimeSheetEditorProps &
  LineItemsProps & {
    sheet: TimeSheetForm;
    /** For a host that also saves the sheet itself. */
    uploads?: Uploads;
    /** Shown above the lines. */
    children?: ReactNode;
  };

/** A sheet's status, line items, notes and files, as rows of a card. Once it is submitted, only files can be added. */
export const TimeSheetEditor = observer(function TimeSheetEditor({
  sheet,
  afterSave,
  afterDestroy,
  uploads: hostUploads,
  children,
  ...lineItems
}: Props) {
  const { timeSheet, subject, isEditable } = sheet;
  const fastMenu = useService(FastMenu);
  const flashMessages = useService(FlashMessages);
  const queryAll = useService(QueryAll);
  const ownUploads = useUploads();
  const uploads = hostUploads ?? ownUploads;
  const hasUploads = uploads.list.length > 0;
  const driverId = subject?.isA('trucker-shift-set') && subject.driverId;
  const isUnsaved = isEditable && sheet.hasChanges;

  const form = useForm({
    model: sheet,
    shouldValidateModel: isEditable,
    relationLabels: { keptLineItems: 'Line items' },
    submit: () => sheet.save(uploads),
    afterSubmit: (_sheet, saved) => afterSave?.(saved),
  });

  function forgetSheet() {
    for (const item of sheet.lineItems) item.timeSheetLineItem?.unloadRecord();
    flashMessages.success('Time Sheet has been destroyed.');
    afterDestroy?.();
  }

  return (
    <>
      {(timeSheet || canBeNoShow(sheet)) && (
        <CardBody className="flex flex-wrap items-center gap-x-3 gap-y-2">
          {timeSheet && <StatusBadge status={timeSheet.status} />}
          <span className="flex-1 text-sm text-ink-muted">{timeSheet && isUnsaved && 'Unsaved changes'}</span>
          <MarkAsNoShow sheet={sheet} isDisabled={form.isSubmitting} afterSave={afterSave} />
          {timeSheet && (
            <TimeSheetStatusActions
              timeSheet={timeSheet}
              form={sheet}
              isDisabled={isUnsaved}
              isBesidePrimary={isEditable || !!hostUploads}
              afterSave={() => afterSave?.(timeSheet)}
            />
          )}
        </CardBody>
      )}
      <NoShows sheet={sheet} />
      <CardBody>
        <Form
          form={form}
          submitLabel="Save"
          label="Time sheet"
          footer={isEditable || hasUploads ? undefined : null}
          deletion={
            isEditable &&
            timeSheet && (
              <DeleteBtn
                model={timeSheet}
                label="Delete Time Sheet"
                size="base"
                recheck={(sheets) => stillDeletable(queryAll, sheets)}
                afterDestroy={forgetSheet}
              />
            )
          }
        >
          {children}
          <LineItemsEditor form={form} {...lineItems} />
          {isEditable && driverId && lineItems.plans.length > 0 && (
            <JobSiteTimeSplit
              sheet={sheet}
              driverId={driverId}
              planIds={lineItems.plans.map(({ id }) => id)}
              isDisabled={form.isSubmitting}
            />
          )}
          {isEditable ? (
            <TextArea {...form.field('notes')} />
          ) : (
            sheet.notes && <p className="wrap-anywhere whitespace-pre-line">{sheet.notes}</p>
          )}
          {timeSheet && timeSheet.fileAttachments.length > 0 && (
            <List aria-label="Attachments">
              {timeSheet.fileAttachments.map((attachment) => (
                <FileAttachmentItem
                  key={attachment.clientId}
                  attachment={attachment}
                  isReadOnly={!isEditable}
                />
              ))}
            </List>
          )}
          <AttachmentField uploads={uploads} />
          {driverId && fastMenu.isAvailable && (
            <Btn variant="ghost" size="sm" onClick={() => fastMenu.open(HOW_TO_USE)}>
              How do I use this?
            </Btn>
          )}
        </Form>
      </CardBody>
    </>
  );
});
