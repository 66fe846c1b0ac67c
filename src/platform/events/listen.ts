import type { Owner } from '@core/services/owner';

type PageEvents = WindowEventMap & DocumentEventMap;

/** Listens to an event of the window until `owner` is destroyed. */
export function listen<Type extends keyof PageEvents>(
  owner: Owner,
  type: Type,
  listener: (event: PageEvents[Type]) => void,
  options: AddEventListenerOptions = {},
): void {
  window.addEventListener(type, listener as EventListener, options);
  owner.onDestroy(() => window.removeEventListener(type, listener as EventListener, options));
}
