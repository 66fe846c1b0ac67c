import { saveValidValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import type { Query } from '@data/server/query';
import type { BoundField, FieldName } from '@ui/forms/bound-field';
import { fieldLabel } from '@ui/forms/field-label';
import { type AutosaveOptions, useAutosave } from './use-autosave';

interface Options extends Pick<AutosaveOptions<unknown>, 'typingPause'> {
  label?: string;
  /** The query of the save, for example with records that the response should include. */
  query?: Query;
  /** Called after each successful save, even if the editor has closed. */
  afterSave?: () => void;
}

/**
 * Binds an input to a field that is saved at once: `<Switch {...useAutosaveField(plan, 'requiresTrucking')} />`. In a new record,
 * the value is only set, because its form decides when to create it.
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
