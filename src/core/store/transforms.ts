import type { App } from '@core/services/app';

/** Converts an attribute between the server's form and the record's. */
export interface Transform<Value = unknown> {
  /** Called with every value that arrives, also with null. */
  deserialize(wire: unknown, app: App): Value;
  /** Never called with null or undefined. If it returns undefined, the save leaves the attribute out. */
  serialize(value: NonNullable<Value>): unknown;
}

function bothWays(convert: (value: unknown) => unknown): Transform {
  return { deserialize: convert, serialize: convert };
}

function toDate(value: unknown): Date | null {
  if (typeof value !== 'string' && typeof value !== 'number' && !(value instanceof Date)) return null;
  const date = new Date(value);
  return Number.isNaN(date.getTime()) ? null : date;
}

export const unchanged = bothWays((value) => value);

export const asText = bothWays((value) =>
  typeof value === 'number' || typeof value === 'boolean' ? String(value) : value,
);

/** The server sends decimals as text. */
export const asNumber = bothWays((value) => {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return Number.isFinite(number) ? number : null;
});

export const asBoolean = bothWays((value) => {
  if (value === null || typeof value === 'boolean') return value;
  return typeof value === 'string' ? /^(true|t|1)$/i.test(value) : value === 1;
});

export const asInstant: Transform = {
  deserialize: toDate,
  serialize: (value) => toDate(value)?.toISOString() ?? null,
};
