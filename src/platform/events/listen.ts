import type { Owner } from '@core/services/owner';

/** Listens to an event of the window for as long as `owner` lives. */
export function listen<Type extends keyof WindowEventMap>(
  owner: Owner,
  type: Type,
  listener: (event: WindowEventMap[Type]) => void,
  options: AddEventListenerOptions = {},
): void {
  window.addEventListener(type, listener, options);
  owner.onDestroy(() => window.removeEventListener(type, listener, options));
}
