import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import { DEFAULT_EXPECTING_MATERIAL_TRANSACTIONS_MESSAGE } from '@records/shifts/tender-job-schedule-shift';
import { CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { followUp } from '@ui/forms/follow-up';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { AttributeField } from '@ui/settings/attribute-field';
import type { SettingOption, SettingValues } from '@ui/settings/setting-option';
import { observer } from 'mobx-react-lite';
import type { ShiftProps } from '../frame/shift';
import { ticketExpectation } from './ticket-expectation';

const TYPING_PAUSE = 500;
const SWITCH = { model: 'tenderJobScheduleShift', attributeType: 'boolean' } as const;

const OPTIONS: SettingOption[] = [
  { ...SWITCH, attribute: 'isAutomatedJobSiteTimeCreationDisabled', label: 'No automatic job site times' },
  {
    ...SWITCH,
    attribute: 'isTimeCardPayrollCertificationRequired',
    explicitAttribute: 'isTimeCardPayrollCertificationRequiredExplicit',
    isInheritable: true,
    label: 'Payroll certification required',
  },
  { ...SWITCH, attribute: 'truckerCanCreateMaterialTransactions', label: 'Trucker may enter tickets' },
  { ...SWITCH, attribute: 'isExpectingMaterialTransactions', label: 'Tickets expected' },
];

/** Edits a working shift's own settings, and saves each at once. Put this in a card. */
export const ShiftSettings = observer(function ShiftSettings({ shift }: ShiftProps) {
  const message = useAutosaveField(shift, 'expectingMaterialTransactionsMessage', {
    label: 'Message to the driver about tickets',
    typingPause: TYPING_PAUSE,
  });

  return (
    <>
      {OPTIONS.map((setting) => (
        <AttributeField
          key={setting.attribute}
          setting={setting}
          model={shift}
          onChange={(values) => saveValues<BaseModel>(shift, valuesFor(shift, values))}
        />
      ))}

      {shift.isExpectingMaterialTransactions && (
        <CardBody>
          <TextArea {...message} placeholder={DEFAULT_EXPECTING_MATERIAL_TRANSACTIONS_MESSAGE} />
        </CardBody>
      )}
    </>
  );
});

/** Adds the message to the driver if the shift begins to expect tickets. */
function valuesFor(shift: ShiftProps['shift'], values: SettingValues): SettingValues {
  return values.isExpectingMaterialTransactions === true
    ? { ...values, ...ticketExpectation(shift, true) }
    : values;
}

export const MaxTonsRow = observer(function MaxTonsRow({
  shift,
  afterSave,
}: ShiftProps & { afterSave: () => void }) {
  return (
    <CardRow label="Most tons on a ticket">
      <InlineEditor
        label="Most tons on a ticket"
        value={shift.materialTransactionTonsMax ?? null}
        rules={validates.number({ gt: 0, allowBlank: true })}
        save={function* (materialTransactionTonsMax) {
          yield* saveValues(shift, { materialTransactionTonsMax });
          yield* followUp(shift, () => shift.reload());
          afterSave();
        }}
      >
        {(field) => <NumberInput {...field} />}
      </InlineEditor>
    </CardRow>
  );
});
