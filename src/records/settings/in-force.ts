import type { Attribute } from '@core/store/fields';

/**
 * Declares an organization's settings as read-only fields. They have the values in force, which may be inherited. To change a
 * setting, save the organization's setting record.
 */
export function inForce<Fields extends Record<string, Attribute>>(settings: Fields): Fields {
  const readOnly = Object.entries(settings).map(([name, field]) => [name, { ...field, readOnly: true }]);
  return Object.fromEntries(readOnly) as Fields;
}
