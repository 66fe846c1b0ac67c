import { saveValues } from '@data/persistence/save-values';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { uniq } from '@lib/lists/uniq';
import { isBlank } from '@lib/values/presence';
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
  const [value, setValue] = useState<string | null>(null);

  const attribute = attributes.find(({ name }) => name === changeAttribute);
  const customerIds = uniq(plans.map(({ customerId }) => customerId));
  const isMissing = !attribute || (isBlank(value) && !attribute.allowNull);

  function* change(plan: CrewPlan) {
    if (attribute) yield* saveValues(plan, attribute.valuesOf(value), { force: true });
  }

  return (
    <BulkDialog
      title={title}
      plans={attribute ? plans : []}
      missing={isMissing && (attribute ? 'Enter the new value' : 'Choose what to set')}
      change={change}
      onClose={onClose}
    >
      <Select<string>
        label="Set"
        options={attributes.map(({ name, label }) => ({ value: name, label }))}
        value={changeAttribute}
        onChange={(name: string) => {
          setChangeAttribute(name);
          setValue(null);
        }}
      />
      {attribute && (
        <div key={attribute.name}>
          {attribute.input(
            { label: attribute.label, value, onChange: setValue },
            customerIds.length === 1 ? (customerIds[0] ?? null) : null,
          )}
        </div>
      )}
    </BulkDialog>
  );
});
