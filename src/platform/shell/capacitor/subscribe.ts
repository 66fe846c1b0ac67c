import type { PluginListenerHandle } from '@capacitor/core';
import type { Unsubscribe } from '@platform/events/listeners';

/** Returns a function that removes the listeners. Capacitor adds and removes them asynchronously, and callers need not wait. */
export function subscribe(...handles: Promise<PluginListenerHandle>[]): Unsubscribe {
  return () => {
    for (const handle of handles) handle.then((listener) => listener.remove()).catch(() => {});
  };
}
