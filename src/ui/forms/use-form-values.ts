import { observable } from 'mobx';
import { useState } from 'react';

/**
 * A form's own copy of some values, for a form that is about no record or must leave its record alone until it is
 * saved. `initial` is read once. A form with logic of its own is better served by a `ViewState` class as its model.
 */
export function useFormValues<Values extends object>(initial: Values): Values {
  const [values] = useState(() => observable({ ...initial }, undefined, { deep: false }));
  return values;
}
