import { saveValidValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import type { Query } from '@data/server/query';
import type { BoundField, FieldName } from '@ui/forms/bound-field';
import { fieldLabel } from '@ui/forms/field-label';
import { type AutosaveOptions, useAutosave } from './use-autosave';

interface Options extends Pick<AutosaveOptions<unknown>, 'typingPause'> {
  label?: string;
  /** Sent with the save, for what the response should include. */
  query?: Query;
  /** Called after each successful save, even when the editor has gone by then. */
  afterSave?: () => void;
}

/**
 * Binds an input to a field that is saved at once: `<Switch {...useAutosaveField(plan, 'requiresTrucking')} />`.
 * A new record only takes the value, since creating it is its form's decision.
 */
export function useAutosaveField<Model extends BaseModel, Name extends FieldName<Model>>(
  record: Model,
  name: Name,
  { label = fieldLabel(name), query, afterSave, typingPause }: Options = {},
): BoundField<Model[Name]> {
  const valuesWith = (value: Model[Name]) => {
    const values: Partial<Model> = {};
    values[name] = value;
    return values;
  };

  const field = useAutosave<Model[Name]>({
    label,
    subject: record,
    typingPause,
    value: record[name],
    *save(value) {
      yield* saveValidValues(record, valuesWith(value), query);
      afterSave?.();
    },
  });

  if (!record.isNew) return { ...field, name };
  return { name, label, value: record[name], onChange: (value) => Object.assign(record, valuesWith(value)) };
}
