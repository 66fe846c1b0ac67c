import type { RecordOf } from '@core/store/record-types';

export function withoutDeleted(items: readonly RecordOf<'action-item'>[]): RecordOf<'action-item'>[] {
  return items.filter((item) => !item.isActionItemDeleted);
}
