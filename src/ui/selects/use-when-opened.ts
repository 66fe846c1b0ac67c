import type { Loadable } from '@core/tasks/loadable';
import { useState } from 'react';
import { loadingProps } from './loading-props';

/** Loads the options of a select when the user opens it, such as the people of a company. Pass `loading` to `loadingProps`. */
export function useWhenOpened<Choice>(from: Loadable<readonly Choice[]>) {
  const [wasOpened, setOpened] = useState(false);
  if (!wasOpened) return { choices: [], loading: { onOpen: () => setOpened(true) } };

  return { choices: from.value ?? [], loading: loadingProps(from) };
}
