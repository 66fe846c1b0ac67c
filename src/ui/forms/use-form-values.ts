import type { Maybe } from '@lib/values/presence';
import { observable } from 'mobx';
import { useState } from 'react';
import { Changes } from './changes';

const changesByModel = new WeakMap<object, Changes<object>>();

/**
 * Returns a form's own copy of some values, so that the record stays as it is until the save. `proposed` values replace the
 * first ones and count as changed. Both are read once. If the form has logic of its own, use a `ViewState` class as its model.
 */
export function useFormValues<Values extends object>(initial: Values, proposed?: Partial<Values>): Values {
  const [values] = useState(() => {
    const copy = observable({ ...initial }, undefined, { deep: false });
    changesByModel.set(copy, new Changes(() => ({ ...copy })));
    return Object.assign(copy, proposed);
  });

  return values;
}

/** Returns undefined if the model was not made by `useFormValues`. */
export function changesIn(model: object): Changes<object> | undefined {
  return changesByModel.get(model);
}

/** Returns the values to save: the changed ones, or all values for a new record. */
export function editsOf<Values extends object>(
  values: Values,
  edited: Maybe<{ readonly isNew: boolean }>,
): Partial<Values> {
  return (changesIn(values) as Changes<Values> | undefined)?.to(edited) ?? { ...values };
}
