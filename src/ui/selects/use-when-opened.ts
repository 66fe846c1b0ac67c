import type { Loadable } from '@core/tasks/loadable';
import { useState } from 'react';
import { loadingProps } from './loading-props';

/** Choices that are asked for once somebody opens their select, such as a company's people. Spread `loading` as `loadingProps`. */
export function useWhenOpened<Choice>(from: Loadable<readonly Choice[]>) {
  const [wasOpened, setOpened] = useState(false);
  if (!wasOpened) return { choices: [], loading: { onOpen: () => setOpened(true) } };

  return { choices: from.value ?? [], loading: loadingProps(from) };
}
