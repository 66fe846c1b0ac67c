import { compact, type Maybe } from '../values/presence';

type Device = Partial<Record<'name' | 'manufacturer' | 'model' | 'platform' | 'version', Maybe<string>>>;

/** With `showInherits`, a setting without a value reads "Inherits". */
export function yesNo(value: unknown, { showInherits = false } = {}): 'Yes' | 'No' | 'Inherits' {
  if (value === true) return 'Yes';
  return showInherits && value !== false ? 'Inherits' : 'No';
}

export function deviceDescription(device: Maybe<Device>): string {
  if (!device) return '';

  const { name, manufacturer, model, platform, version } = device;
  return compact([name, manufacturer, model, 'running', platform, version]).join(' ');
}

/** Returns which leg of a round trip this is. */
export function directionLabel(index: number): 'to' | 'from' | undefined {
  return (['to', 'from'] as const)[index];
}
