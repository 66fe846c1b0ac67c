import { useViewState } from '@core/views/use-view-state';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { FileAttachmentItem } from '@features/record-controls/attachments/file-attachment-item';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { RejectionNote } from '@features/record-controls/status-changes/rejection-note';
import { isSameInstant } from '@lib/dates/compare-dates';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { endAfterMove } from '@lib/dates/time-ranges';
import { MISSING } from '@lib/values/presence';
import { useFormatInPlace, useFormatRange } from '@platform/time/use-format-date-time';
import type { TimeCard } from '@records/time-cards/time-card';
import { Btn } from '@ui/buttons/btn';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { List } from '@ui/lists/list';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CardEntry } from './card-entry';
import { QuantityField } from './quantity-field';

interface Props {
  /** A saved card, or the new one from `shift.newTimeCardTask`. If the user does not save it, the page has to roll it back. */
  timeCard: TimeCard;
  /** Called once the card and all its files are saved. If a file fails, the form stays open for another try. */
  afterSave: (timeCard: TimeCard) => void;
  onCancel?: () => void;
}

export const TimeCardForm = observer(function TimeCardForm({ timeCard, ...callbacks }: Props) {
  const entry = useViewState(CardEntry, { timeCard });

  return (
    <Loaded from={entry.prepared}>
      {(card) => <CardFields timeCard={card} entry={entry} {...callbacks} />}
    </Loaded>
  );
});

const CardFields = observer(function CardFields({
  timeCard: card,
  entry,
  afterSave,
  onCancel,
}: Props & { entry: CardEntry }) {
  const formatInPlace = useFormatInPlace();
  const formatRange = useFormatRange();
  const uploads = useUploads();
  const form = useForm({
    model: card,
    relationLabels: { serviceTypeUnitOfMeasureQuantities: 'Quantities' },
    submit: () => uploads.attachOnceSaved(entry.save()),
    afterSubmit: (_, isAttached) => (isAttached ? afterSave(card) : undefined),
  });

  const [isSettingManual, setIsSettingManual] = useState(false);
  const { timeZoneId } = entry;

  function setManualTime() {
    setIsSettingManual(true);
    card.startAt = null;
  }

  function setStartAt(at: Date | null) {
    card.endAt = endAfterMove(card, at, timeZoneId);
    card.startAt = at;
  }

  const { startAt: shiftStartAt, impliedStartAt } = card.tenderJobScheduleShift ?? {};
  const minutes = card.truckerTotalMinutes;
  const lines = entry.lines.filter(
    (line) => !line.isShortfall && (line.isNew || line.showOnTimeCard || line.userCanMutate),
  );
  const isDoubted = form.problems.some(({ message }) => message?.includes('very large number'));

  return (
    <Form form={form} label="Time card" onCancel={onCancel}>
      <RejectionNote of={card} />
      <FormSection title="Time" columns={2}>
        <div className="grid min-w-0 grid-cols-1 content-start gap-2">
          <DateTimeInput
            {...form.field('startAt', { label: 'Start' })}
            timeZoneId={timeZoneId}
            near={shiftStartAt}
            // A driver who checks in too late corrects 5:30 PM to "7", which is in the morning.
            isProposed={isSameInstant(card.startAt, impliedStartAt)}
            isClearable
            onChange={setStartAt}
            hint={
              impliedStartAt &&
              `The shift's events put it at ${formatInPlace(impliedStartAt, 'LT', timeZoneId)}.`
            }
          />
          {!isSettingManual && isSameInstant(card.startAt, impliedStartAt) && (
            <Btn size="sm" className="justify-self-start" onClick={setManualTime}>
              Enter Another Start
            </Btn>
          )}
        </div>
        <DateTimeInput
          {...form.field('endAt', { label: 'End' })}
          timeZoneId={timeZoneId}
          startAt={card.startAt ?? shiftStartAt}
          isClearable
        />
        <NumberInput
          {...form.field('downMinutes')}
          hint="Breaks and breakdowns between the start and the end."
        />
        <TextInput {...form.field('ticketNumber', { blankAsNull: true })} />
        {/* Always shown. A total that appears late would move the button away from the click. */}
        <p className="col-span-full font-medium tabular-nums">
          Total:{' '}
          {minutes === null
            ? MISSING
            : `${formatHoursMinutes(minutes)} · ${formatRange(card.startAt, card.endAtDate, { timeZone: timeZoneId, asEntered: true })}`}
        </p>
      </FormSection>

      {lines.length > 0 && (
        <FormSection title="Quantities" columns={2}>
          {lines.map((line) => (
            <QuantityField key={line.clientId} form={form} line={line} />
          ))}
          {(isDoubted || !card.isSTUOMQValidationRequired) && (
            <Checkbox
              label="These large quantities are right"
              className="col-span-full"
              value={!card.isSTUOMQValidationRequired}
              onChange={(isConfirmed) => (card.isSTUOMQValidationRequired = !isConfirmed)}
            />
          )}
        </FormSection>
      )}

      <FormSection title="Attachments">
        {card.fileAttachments.length > 0 && (
          <List aria-label="Attachments">
            {card.fileAttachments.map((attachment) => (
              <FileAttachmentItem key={attachment.clientId} attachment={attachment} />
            ))}
          </List>
        )}
        <AttachmentField uploads={uploads} label="Add Photos or Files" />
      </FormSection>
    </Form>
  );
});
