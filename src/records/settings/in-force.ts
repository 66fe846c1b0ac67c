import type { Attribute } from '@core/store/fields';

/**
 * An organization shows each setting as it is in force, its own or inherited, under the setting's name.
 * The server works these out; a change goes to the organization's setting record.
 */
export function inForce<Fields extends Record<string, Attribute>>(settings: Fields): Fields {
  const readOnly = Object.entries(settings).map(([name, field]) => [name, { ...field, readOnly: true }]);
  return Object.fromEntries(readOnly) as Fields;
}
