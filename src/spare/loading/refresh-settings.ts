import { namedStorage } from '@platform/storage/named-storage';

/** Whether a screen reloads by itself in this browser, and after how many milliseconds. */
export class RefreshSettings extends namedStorage('refresh-settings', {
  isEnabled: false,
  interval: 300_000,
}) {}
