import { without } from '@lib/lists/membership';
import { Btn } from '@ui/buttons/btn';
import { FormGrid, FormSection } from '@ui/forms/form-section';
import { FieldSet } from '@ui/inputs/field-set';
import { observer } from 'mobx-react-lite';
import { CHANGE_EDITORS, type DraftFormProps } from './change-editors';
import { CHANGE_KINDS, CHANGE_NAMES } from './change-kinds';

export const ChangeFields = observer(function ChangeFields(props: DraftFormProps) {
  const field = props.form.field('kinds', { label: 'Add a change' });
  const { kinds } = props.form.model;
  const others = CHANGE_NAMES.filter((name) => !kinds.includes(name));

  return (
    <FormSection title="What changes">
      {kinds.map((name) => (
        <fieldset
          key={name}
          aria-label={CHANGE_KINDS[name].label}
          className="min-w-0 rounded-control border p-3"
        >
          <div className="-mt-1 -mr-1 mb-2 flex items-center justify-between gap-2 font-semibold">
            {CHANGE_KINDS[name].label}
            <Btn
              size="sm"
              variant="ghost"
              icon="times"
              aria-label={`Leave the ${CHANGE_KINDS[name].label.toLowerCase()} alone`}
              isDisabled={field.isDisabled}
              onClick={() => field.onChange(without(kinds, name))}
            />
          </div>
          <FormGrid columns={2}>{CHANGE_EDITORS[name](props)}</FormGrid>
        </fieldset>
      ))}

      {others.length > 0 && (
        <FieldSet {...field}>
          {others.map((name) => (
            <Btn key={name} size="sm" icon="plus" onClick={() => field.onChange([...kinds, name])}>
              {CHANGE_KINDS[name].label}
            </Btn>
          ))}
        </FieldSet>
      )}
    </FormSection>
  );
});
