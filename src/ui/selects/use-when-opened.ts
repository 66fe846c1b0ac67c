import type { Loadable } from '@core/tasks/loadable';
import { useState } from 'react';
import { loadingProps } from './loading-props';

/**
 * Loads the options of a select when the user opens it, such as the people of a company. Spread `loading` into the select. If the
 * select already has a value, pass `hasValue`: the options then load at once, because the select shows the name of that value.
 */
export function useWhenOpened<Choice>(from: Loadable<readonly Choice[]>, { hasValue = false } = {}) {
  const [wasOpened, setOpened] = useState(false);
  if (!wasOpened && !hasValue) return { choices: [], loading: { onOpen: () => setOpened(true) } };

  return { choices: from.value ?? [], loading: loadingProps(from) };
}
