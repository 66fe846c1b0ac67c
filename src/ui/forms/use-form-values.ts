import type { Maybe } from '@lib/values/presence';
import { observable } from 'mobx';
import { useState } from 'react';
import { Changes } from './changes';

const changesByModel = new WeakMap<object, Changes<object>>();

/**
 * A form's own copy of some values, for a form that is about no record or must leave its record alone until it is
 * saved. Both are read once; what is `proposed` in place of a value counts as changed. A form with logic of its own is better
 * served by a `ViewState` class as its model.
 */
export function useFormValues<Values extends object>(initial: Values, proposed?: Partial<Values>): Values {
  const [values] = useState(() => {
    const copy = observable({ ...initial }, undefined, { deep: false });
    changesByModel.set(copy, new Changes(() => ({ ...copy })));
    return Object.assign(copy, proposed);
  });

  return values;
}

/** None where a form's model is no such copy. */
export function changesIn(model: object): Changes<object> | undefined {
  return changesByModel.get(model);
}

/** What to save of a `useFormValues` copy in the record that it was made from, or in a new one: see `Changes`. */
export function editsOf<Values extends object>(
  values: Values,
  edited: Maybe<{ readonly isNew: boolean }>,
): Partial<Values> {
  return (changesIn(values) as Changes<Values> | undefined)?.to(edited) ?? { ...values };
}
