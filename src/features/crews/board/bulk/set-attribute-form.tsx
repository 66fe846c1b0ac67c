import { saveValues } from '@data/persistence/save-values';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { takeMachineMovesAlong } from '@features/plans/machine-moves/take-machine-moves-along';
import { clockSecondsBetween } from '@lib/dates/time-of-day';
import { isBlank } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';
import { Checkbox } from '@ui/inputs/checkbox';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { BulkAttribute } from './bulk-attributes';
import { BulkDialog } from './bulk-dialog';

interface Props {
  title: string;
  attributes: readonly BulkAttribute[];
  plans: readonly CrewPlan[];
  onClose: () => void;
}

/** Sets one thing to one value on all of the plans. */
export const SetAttributeForm = observer(function SetAttributeForm({
  title,
  attributes,
  plans,
  onClose,
}: Props) {
  const [changeAttribute, setChangeAttribute] = useState<string | null>(null);
  /** Undefined until the user has chosen a value. Null removes the value from the plans. */
  const [value, setValue] = useState<string | null>();

  const attribute = attributes.find(({ name }) => name === changeAttribute);
  const isMissing = isBlank(value) && !(attribute?.allowNull && value === null);

  function* change(plan: CrewPlan) {
    if (!attribute) return;

    const { jobSiteStartAt: before } = plan;
    yield* saveValues(plan, attribute.valuesOf(value ?? null, plan));
    const { jobSiteStartAt: after } = plan;
    // The crew needs its machines when it comes.
    if (before && after) yield* takeMachineMovesAlong(plan, clockSecondsBetween(before, after, zoneOf(plan)));
  }

  return (
    <BulkDialog
      title={title}
      selected={plans}
      plans={attribute ? plans : []}
      missing={isMissing && (attribute ? 'Enter the new value' : 'Choose what to set')}
      subject={changeAttribute}
      change={change}
      onClose={onClose}
    >
      <Select<string>
        label="Set"
        options={attributes.map(({ name, label }) => ({ value: name, label }))}
        value={changeAttribute}
        onChange={(name: string) => {
          setChangeAttribute(name);
          setValue(undefined);
        }}
      />
      {attribute && (
        <div key={attribute.name} className="grid grid-cols-1 gap-3">
          {attribute.input({ label: attribute.label, value: value ?? null, onChange: setValue }, plans)}
          {attribute.allowNull && (
            <Checkbox
              label={`No ${attribute.label.toLowerCase()}`}
              value={value === null}
              onChange={(isOn) => setValue(isOn ? null : undefined)}
            />
          )}
        </div>
      )}
    </BulkDialog>
  );
});
