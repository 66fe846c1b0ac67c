import { isValidDate, toDate } from '@lib/dates/instant';

/** Returns the time of a position, which may be text such as "2024-05-01 13:05:00 UTC". */
export function coerceDate(value: unknown): Date | null {
  const instant = typeof value === 'string' ? value.replace(/^(\S+) (\S+) UTC$/, '$1T$2Z') : value;
  const isInstant = instant instanceof Date || typeof instant === 'string' || typeof instant === 'number';
  if (isInstant && isValidDate(instant)) return toDate(instant);

  console.warn(`Invalid date input: ${String(value)}`);
  return null;
}
