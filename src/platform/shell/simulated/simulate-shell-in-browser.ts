import type { BrowserStorage } from '@platform/storage/browser-storage';
import { parseJsonObject } from '@platform/storage/json';
import type { DeviceDescription } from '../phone-shell';
import { SimulatedShell } from './simulated-shell';

declare global {
  interface Window {
    /** Lets a browser test or the console control the simulated phone. */
    simulatedShell?: SimulatedShell;
  }
}

const PREFERENCES_KEY = 'simulated-shell-preferences';

/** A simulated phone for the browser. It uses the browser's dialogs and connection, and keeps its preferences after a reload. */
export function simulateShellInBrowser(
  platform: DeviceDescription['platform'],
  storage: BrowserStorage,
): SimulatedShell {
  class ShellInBrowser extends SimulatedShell {
    protected override keepPreferences(preferences: Record<string, string>): void {
      super.keepPreferences(preferences);
      storage.setItem(PREFERENCES_KEY, JSON.stringify(preferences));
    }
  }

  const shell = new ShellInBrowser(platform);
  shell.storedPreferences = { ...parseJsonObject(storage.getItem(PREFERENCES_KEY)) } as Record<
    string,
    string
  >;
  shell.isInFront = () => !document.hidden;
  shell.askUser = (question, [first, second = first]) =>
    window.confirm(`${question}\n\nOK: ${first}\nCancel: ${second}`) ? first : second;

  window.addEventListener('online', () => shell.setConnected(true));
  window.addEventListener('offline', () => shell.setConnected(false));

  return (window.simulatedShell = shell);
}
