import { changedValues } from '@data/records/changed-values';
import type { Maybe } from '@lib/values/presence';
import { observable } from 'mobx';
import { useState } from 'react';

const initialValues = new WeakMap<object, object>();

/**
 * A form's own copy of some values, for a form that is about no record or must leave its record alone until it is
 * saved. `initial` is read once. A form with logic of its own is better served by a `ViewState` class as its model.
 */
export function useFormValues<Values extends object>(initial: Values): Values {
  const [values] = useState(() => {
    const copy = observable({ ...initial }, undefined, { deep: false });
    initialValues.set(copy, initial);
    return copy;
  });

  return values;
}

/** Whether a form's model is such a copy, which keeps nothing of what an earlier submit has saved. */
export function isFormValues(model: object): boolean {
  return initialValues.has(model);
}

/**
 * What to save of a `useFormValues` copy: all of it while there is no record to edit, else only what was changed in the
 * form, so that a field which somebody else has changed meanwhile is not written back.
 */
export function editsOf<Values extends object>(values: Values, edited: Maybe<object>): Partial<Values> {
  const initial = initialValues.get(values) as Values | undefined;
  return edited && initial ? changedValues(initial, values) : { ...values };
}
