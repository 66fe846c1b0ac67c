import type { App } from '@core/services/app';
import { Configuration } from '../configuration/configuration';
import { BrowserStorage } from '../storage/browser-storage';
import type { PhoneShell } from './phone-shell';

declare global {
  interface Window {
    /** The phone shell sets this before the page runs. */
    Capacitor?: { isNativePlatform(): boolean };
  }
}

/** Returns the phone shell, or null in a browser. In development, `?shell=ios` or `?shell=android` simulates one. */
export async function findShell(app: App): Promise<PhoneShell | null> {
  if (window.Capacitor?.isNativePlatform()) {
    const { connectCapacitorShell } = await import('./capacitor/connect-capacitor-shell');
    return connectCapacitorShell();
  }

  const platform = new URLSearchParams(location.search).get('shell');
  const maySimulate = ['development', 'test'].includes(app.use(Configuration).environment);
  if (!maySimulate || (platform !== 'ios' && platform !== 'android')) return null;

  const { simulateShellInBrowser } = await import('./simulated/simulate-shell-in-browser');
  return simulateShellInBrowser(platform, app.use(BrowserStorage));
}
