import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { LocalSettings } from '@platform/storage/local-settings';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import type { FormController } from '@ui/forms/form-controller';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AS_DURATION_SETTING, type LineItemChoices, LineItemFields } from './line-item-fields';
import type { TimeSheetLineItemForm } from './line-item-form';
import { LineItemSummary } from './line-item-summary';
import type { TimeSheetForm } from './time-sheet-form';

export interface LineItemsProps extends LineItemChoices {
  actuals?: readonly RecordOf<'project-phase-cost-item-actual'>[];
}

type Props = LineItemsProps & { form: FormController<TimeSheetForm, TimeSheet> };

export const LineItemsEditor = observer(function LineItemsEditor(props: Props) {
  const { model: sheet, isSubmitting } = props.form;
  const settings = useService(LocalSettings);

  return (
    <>
      <ul aria-label="Line items" className="divide-y rounded-card border">
        {sheet.keptLineItems.map((item, index) => (
          <LineItemRow key={item.key} {...props} item={item} number={index + 1} />
        ))}
        <li className="flex justify-between gap-3 p-3 font-medium tabular-nums">
          <span>Total</span>
          <span>{formatHoursMinutes(Math.max(0, sheet.minutes))}</span>
        </li>
      </ul>
      {sheet.isEditable && sheet.lacksMachine && (
        <AlertBox title="The laborer's machine could not be loaded">New line items name none.</AlertBox>
      )}
      {sheet.isEditable && props.lacksCostItems && (
        <AlertBox title="The project's cost items could not be loaded">
          Save the hours without them, and charge them to a cost item later.
        </AlertBox>
      )}
      {sheet.isEditable && (
        <div className="flex flex-wrap items-center gap-2">
          <Btn icon="plus" size="sm" isDisabled={isSubmitting} onClick={() => sheet.addLineItem(1)}>
            Add Line Item
          </Btn>
          {sheet.keptLineItems.length > 0 && (
            <Btn variant="ghost" size="sm" isDisabled={isSubmitting} onClick={() => sheet.addLineItem(1, 0)}>
              Add at the Top
            </Btn>
          )}
          <BtnToggle
            size="sm"
            icon="clock"
            className="sm:ml-auto"
            isActive={settings.isOn(null, AS_DURATION_SETTING)}
            onClick={() => settings.toggleSetting(null, AS_DURATION_SETTING)}
          >
            Enter Durations
          </BtnToggle>
        </div>
      )}
    </>
  );
});

const LineItemRow = observer(function LineItemRow({
  number,
  actuals,
  ...props
}: Props & { item: TimeSheetLineItemForm; number: number }) {
  const { form, item } = props;
  const sheet = form.model;
  const [isOpened, setIsOpened] = useState(false);
  const needsAttention = item.serverErrors.length > 0 || (form.isValidated && !item.validations.isValid);
  const isEditing = sheet.isEditable && (isOpened || item.isNew || needsAttention);

  return (
    <li aria-label={`Line item ${number}`} className="grid grid-cols-1 gap-3 p-3">
      <div className="flex items-center gap-1">
        <LineItemSummary {...{ sheet, item, actuals }} />
        {sheet.isEditable && !item.isNew && (
          <Btn
            variant="ghost"
            size="sm"
            icon="edit"
            aria-label={`Edit line item ${number}`}
            aria-expanded={isEditing}
            onClick={() => setIsOpened(!isOpened)}
          />
        )}
        {sheet.isEditable && (
          <Btn
            variant="ghost"
            size="sm"
            icon="trash-alt"
            aria-label={`Remove line item ${number}`}
            isDisabled={form.isSubmitting}
            onClick={() => sheet.removeLineItem(item)}
          />
        )}
      </div>
      {isEditing && <LineItemFields {...props} />}
      {item.serverErrors.length > 0 && item.hasDirtyAttributes && (
        <p className="text-sm text-danger-ink">
          {item.isSaved
            ? "These hours are saved, but not on the machine's time sheet."
            : 'This line item was not saved.'}
        </p>
      )}
    </li>
  );
});
