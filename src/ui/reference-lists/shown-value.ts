import type { BaseModel } from '@data/records/base-model';
import { yesNo } from '@lib/labels/value-labels';
import { formatNumber } from '@lib/numbers/format-number';
import type { ReactNode } from 'react';
import { type NamedField, valueOf } from './reference-list';

export function plainValue(record: BaseModel, field: NamedField): string | number | boolean | undefined {
  const value = valueOf(record, field);

  return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean'
    ? value
    : undefined;
}

export function shownValue(record: BaseModel, field: NamedField): ReactNode {
  if (field.show) return field.show(valueOf(record, field), record);

  const value = plainValue(record, field);
  if (typeof value === 'boolean') return yesNo(value);

  return typeof value === 'number' ? formatNumber(value) : value;
}
