import type { PluginListenerHandle } from '@capacitor/core';
import type { Unsubscribe } from '@platform/events/listeners';

/** Capacitor adds and removes listeners asynchronously; our callers do neither. */
export function subscribe(...handles: Promise<PluginListenerHandle>[]): Unsubscribe {
  return () => {
    for (const handle of handles) handle.then((listener) => listener.remove()).catch(() => {});
  };
}
